import type { TeachingActivityItem } from '@/service/api/activityRecords'
import { getTeachingList } from '@/service/api/teaching'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { tellFailure } from '@/service/http/failures'
import { normalizeTeachingStatus } from '@/service/tables/activityKinds'
import { measureClockOffset } from '@/service/timing/serverClock'
import type { FormTerm } from './useFormTerm'

type Answer = ApiResponse<{ teachingActivityId?: number; id?: number } | undefined>

/**
 * Saves a form as a new activity, or as a changed draft. When the answer to a try got lost, the record of activities
 * tells first what has become of it: nobody starts the same one twice. Nothing comes back from a try that failed.
 */
export function createSaving<Form extends { name: string; roomIds: number[]; isPublish: boolean }>(
  { bookId, semesterId }: FormTerm,
  /** As the record names the kind. */
  type: string,
  create: (form: Form & { bookId: number; semesterId: number }) => Promise<Answer>,
  update: (form: Form & { teachingActivityId: number }) => Promise<Answer>,
) {
  /** The last try, while nobody knows what has become of it. */
  let unsure: { name: string; time: number } | undefined

  async function findLost({ name, time }: NonNullable<typeof unsure>, draftId?: number) {
    const answer = await getTeachingList({ bookId, semesterId, type, page: 1, pageSize: 15 })
    if (answer.status !== 200) return tellFailure(answer)
    const since = time + ((await measureClockOffset()) ?? 0) - 2000
    /** Last week's vote may have had the same words. */
    const isLost = (one: TeachingActivityItem) =>
      one.name === name && !(one.startTime && Date.parse(one.startTime) < since)
    return { found: answer.data.items.find(one => (draftId ? one.id === draftId : isLost(one))) }
  }

  return async (form: Form, draftId?: number): Promise<{ id?: Id } | undefined> => {
    let id = draftId
    if (unsure) {
      const record = await findLost(unsure, draftId)
      if (!record) return
      id ??= record.found?.id
      if (record.found && normalizeTeachingStatus(record.found.status) !== 'Draft') return { id }
    }
    unsure = { name: form.name, time: Date.now() }
    const answer = await (id
      ? update({ ...form, teachingActivityId: id })
      : create({ ...form, bookId: Number(bookId), semesterId: Number(semesterId) }))
    if (answer.status < 500) unsure = undefined // the others may come from a gateway that has lost the answer
    if (answer.status === 200) return { id: answer.data?.teachingActivityId ?? answer.data?.id ?? id }
  }
}
