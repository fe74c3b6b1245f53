import type { Activity } from './activities.ts'
import type { Progress } from './classwork.ts'
import { lookUp } from './findPassage.ts'

/** What somebody has written on the page for code: for a task of a class, in an activity, or just to practise. */
export interface Program {
  userId: number
  taskId?: number
  roomId?: number
  activityId?: number
  sampleId?: string
  code: string
  /** As it was when it was last handed in. */
  handedIn?: string
  runs: number
}

/** Whoever has handed in a program has taken it from the article. */
const readSample = (articleId: number) =>
  lookUp(articleId)
    .blocks.filter(({ html }) => html.startsWith('<pre'))
    .at(-1)?.text ?? ''

export function inventPrograms(
  progress: Progress[],
  isProgram: (taskId: number) => boolean,
  activities: Activity[],
): Program[] {
  const ofTasks = progress
    .filter(({ taskId, runs }) => runs && isProgram(taskId))
    .map(({ taskId, roomId, userId, runs, completeTime }) => {
      const code = readSample(Math.floor(taskId / 100))
      return { userId, taskId, roomId, runs, code, ...(completeTime && { handedIn: code }) }
    })
  const ofActivities = activities
    .filter(({ type }) => type === 'code')
    .flatMap(({ id: activityId, answers }) => {
      const code = readSample(1222)
      return answers.map(({ userId }) => ({
        userId,
        activityId,
        runs: 1 + (userId % 4),
        code,
        handedIn: code,
      }))
    })
  return [...ofTasks, ...ofActivities]
}
