import { onBeforeUnmount } from 'vue'
import { activateClassroom } from '@/service/api/classrooms'
import type { Id } from '@/service/http/apiTypes'
import { useMyInterval } from '@/service/timing/useMyInterval'

/** The platform says so. Where it can't tell, a lesson goes on. */
export const isLessonOver = async (id: Id) => [400, 404].includes((await activateClassroom(id)).status)

/** Keeps a lesson running as long as the calling screen is open, or until the platform calls it over. */
export function useClassroomActivate() {
  const { myInterval, clearMyInterval } = useMyInterval()
  let run = 0
  let isGone = false

  function startActivate(id: Id) {
    if (isGone) return
    const own = ++run
    myInterval(async () => {
      const answer = await activateClassroom(id).catch(() => undefined)
      if (answer && answer.status !== 200 && own === run) clearMyInterval()
    }, 60_000)
  }
  onBeforeUnmount(() => {
    isGone = true
    clearMyInterval()
  })
  return { startActivate }
}
