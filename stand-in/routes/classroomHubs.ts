import type { Hubs } from '../attachHubs.ts'
import type { Db } from '../db.ts'
import { findLesson, findOwnLesson, isRunning } from '../model/lessons.ts'

const toGroup = (classroomId: number, side = 'all') => `${classroomId}:${side}`

export const classroomHubs = (db: Db): Hubs => ({
  /** Tells people what happens in their classes. */
  '/signalr/livehub': {
    OnConnected({ user, send }) {
      for (const lesson of db.lessons)
        if (isRunning(lesson) && lesson.studentIds.includes(user.id))
          send('ReceiveClassroomCreate', lesson.id)
    },
    /** Only members hear of what the slides of a lesson begin. */
    JoinClassroom({ groups, user }, classroomId: number) {
      if (findLesson(db, classroomId).studentIds.includes(user.id)) groups.add(toGroup(classroomId))
    },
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
