import { computed } from 'vue'
import { useRoute, useRouter, type LocationQueryRaw } from 'vue-router'
import type { Id } from '@/service/http/apiTypes'
import { returnTo } from '@/service/nav/returnTo'
import { withFrom } from '@/service/nav/withFrom'
import { queryText } from '@/service/web/queryText'

/** The address of a screen for quizzes or votes: which draft is written there, or which activity looked at. */
export function useActivityRoute() {
  const route = useRoute()
  const router = useRouter()
  const term = computed(() => ({
    bookId: queryText(route.query.bookId),
    semesterId: queryText(route.query.semesterId),
  }))
  const openRecord = (selectedType?: string, isDone = false) =>
    returnTo(
      router,
      {
        name: 'ActivityRecord',
        query: withFrom(route, { ...(selectedType && { selectedType }), ...term.value }),
      },
      isDone ? 'replace' : 'push',
    )
  const show = (query: LocationQueryRaw) =>
    router.replace({ name: route.name!, params: {}, query: withFrom(route, { ...term.value, ...query }) })
  return {
    term,
    draftId: computed(() => queryText(route.query.editTaskId)),
    activityId: computed(() => queryText(route.query.teachingActivityId)),
    openRecord,
    show,
    /** What was started or kept takes the form's place: Back doesn't lead there. */
    goOn: (field: 'teachingActivityId' | 'editTaskId', id: Id | undefined, label: string, query = {}) =>
      id ? show({ [field]: id, ...query }) : openRecord(label, true),
  }
}
