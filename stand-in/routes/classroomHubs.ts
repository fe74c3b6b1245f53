import type { Hubs } from '../attachHubs.ts'

const toGroup = (classroomId: number, side = 'all') => `${classroomId}:${side}`

export const classroomHubs: Hubs = {
  /** Tells people what happens in their classes. */
  '/signalr/livehub': {
    JoinClassroom: ({ groups }, classroomId: number) => void groups.add(toGroup(classroomId)),
  },
  /** Lets a teacher's phone ("app") and the screen in front of the class ("web") steer each other. */
  '/signalr/controlhub': {
    Register: ({ groups }, classroomId: number, side: string) => void groups.add(toGroup(classroomId, side)),
    ExitControl: ({ groups }, classroomId: number, side: string) =>
      void groups.delete(toGroup(classroomId, side)),
    SendAction: ({ sendTo }, classroomId: number, side: string, action: string) =>
      sendTo(toGroup(classroomId, side), 'ReceiveAction', action),
  },
}
