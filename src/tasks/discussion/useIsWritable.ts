import { computed } from 'vue'
import type { TaskDetails } from '@/service/api/taskRecords'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'

/** Whether a discussion still takes replies. That of a live lesson belongs to the lesson's class, not to the open book's. */
export function useIsWritable(getTask: () => TaskDetails) {
  const { shouldBlockRoomWrite } = useSemesterEndedGuard()
  return computed(() => {
    const { activityId, isEnded } = getTask()
    return !isEnded && (!!activityId || !shouldBlockRoomWrite.value)
  })
}
