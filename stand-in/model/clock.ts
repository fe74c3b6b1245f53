import type { Surroundings } from '../route.ts'
import { approveBookApplications } from './applications.ts'
import { collectExams } from './examTimes.ts'
import { finishMachineWork } from './grading.ts'
import { endSilentLessons } from './lessons.ts'
import { publishDueNotices } from './notices.ts'

/** What the platform does by the clock. Nobody sees the difference when it does so as soon as anybody calls. */
export function catchUp(surroundings: Surroundings) {
  const { db } = surroundings
  publishDueNotices(db)
  collectExams(db)
  finishMachineWork(db)
  endSilentLessons(surroundings)
  approveBookApplications(db)
}
