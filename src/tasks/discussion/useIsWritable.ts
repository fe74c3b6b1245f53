import { computed } from 'vue'
import type { TaskDetails } from '@/service/api/taskRecords'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'

/** Whether a discussion still takes replies. */
export function useIsWritable(getTask: () => TaskDetails) {
  const { shouldBlockRoomWrite } = useSemesterEndedGuard()
  return computed(() => !shouldBlockRoomWrite.value && !getTask().isEnded)
}
