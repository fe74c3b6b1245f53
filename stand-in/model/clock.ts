import type { Surroundings } from '../route.ts'
import { tellEnds } from './activities.ts'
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

const LOOK_EVERY_MS = 500

/** What somebody waits for without a call. Returns the way to stop it. */
export function startClock(surroundings: Surroundings) {
  let lookedAt = Date.now()
  const timer = setInterval(() => {
    const since = lookedAt
    lookedAt = Date.now()
    tellEnds(surroundings, since)
  }, LOOK_EVERY_MS)
  return () => clearInterval(timer)
}
