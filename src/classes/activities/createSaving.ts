import { getTeachingList } from '@/service/api/teaching'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { normalizeTeachingStatus } from '@/service/tables/activityKinds'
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
  let isUnsure = false

  async function findLost(name: string, draftId?: number) {
    const answer = await getTeachingList({ bookId, semesterId, type, page: 1, pageSize: 15 })
    if (answer.status !== 200) return
    return { found: answer.data.items.find(one => (draftId ? one.id === draftId : one.name === name)) }
  }

  return async (form: Form, draftId?: number): Promise<{ id?: Id } | undefined> => {
    let id = draftId
    if (isUnsure) {
      const record = await findLost(form.name, draftId)
      if (!record) return
      id = record.found?.id
      if (record.found && normalizeTeachingStatus(record.found.status) !== 'Draft') return { id }
    }
    isUnsure = true
    const answer = await (id
      ? update({ ...form, teachingActivityId: id })
      : create({ ...form, bookId: Number(bookId), semesterId: Number(semesterId) }))
    isUnsure = false
    if (answer.status === 200) return { id: answer.data?.teachingActivityId ?? answer.data?.id ?? id }
  }
}
