import { useFocusStore } from '../state/focusStore'
import { useUserStore } from '../state/userStore'

/** A student whose semester or class has ended may read on, but no more progress is reported. */
export function checkStudentLearningEnded() {
  const { isSemesterEnded, currentRoomEnded } = useFocusStore()
  return useUserStore().isStudent && (isSemesterEnded || currentRoomEnded)
}
