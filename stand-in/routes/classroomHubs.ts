import type { Hubs } from '../attachHubs.ts'
import type { Db } from '../db.ts'
import { findOwnLesson } from '../model/lessons.ts'

const toGroup = (classroomId: number, side = 'all') => `${classroomId}:${side}`

export const classroomHubs = (db: Db): Hubs => ({
  /** Tells people what happens in their classes. */
  '/signalr/livehub': {
    JoinClassroom: ({ groups }, classroomId: number) => void groups.add(toGroup(classroomId)),
  },
  /** Lets a teacher's phone ("app") and the screen in front of the class ("web") steer each other. */
  '/signalr/controlhub': {
    Register({ groups, user }, classroomId: number, side: string) {
      findOwnLesson(db, user, classroomId)
      groups.add(toGroup(classroomId, side))
    },
    ExitControl: ({ groups }, classroomId: number, side: string) =>
      void groups.delete(toGroup(classroomId, side)),
    SendAction({ groups, sendTo }, classroomId: number, side: string, action: string) {
      const isMember = [...groups].some(group => group.startsWith(`${classroomId}:`))
      if (isMember) sendTo(toGroup(classroomId, side), 'ReceiveAction', action)
    },
  },
})
