import { useGlobalStore } from '../state/globalStore'
import { useUserStore } from '../state/userStore'

/** Whether the user is the teacher to whom the open book belongs, not only somebody who assists or tries it out. */
export function isBookTeacher() {
  const { isTeacher, userInfo } = useUserStore()
  const { teacherId } = useGlobalStore().bookInfo
  return isTeacher && teacherId != null && String(userInfo.id) === String(teacherId)
}
