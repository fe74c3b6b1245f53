import { logBookStudy } from '../api/books'
import { checkStudentLearningEnded } from '../guards/checkStudentLearningEnded'
import type { Id } from '../http/apiTypes'
import { useUserStore } from '../state/userStore'

/** Tells the platform how far an article has been read. Guests and students of an ended class leave no trace. */
export function reportStudy(articleId: Id, percent: number) {
  if (!useUserStore().isAuth || checkStudentLearningEnded()) return
  logBookStudy({ articleId, percent: Math.trunc(percent) }).catch(() => {}) // the next report says it all again
}
