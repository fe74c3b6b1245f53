import { Notify } from 'quasar'
import { getTeachingList } from '@/service/api/teaching'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { listSince } from '@/service/http/listSince'
import { onlyOnce } from '@/service/http/onlyOnce'
import { normalizeTeachingStatus } from '@/service/tables/activityKinds'
import type { FormTerm } from './useFormTerm'

type Answer = ApiResponse<{ teachingActivityId?: number; id?: number } | undefined>
interface Saved {
  /** Without one, only the record of activities knows it. */
  id?: Id
  /** A class that is at work can't be given another activity in its place. */
  hasBegun: boolean
}

/**
 * Saves a form as a new activity, or as a changed draft, and says so in the given words. When the answer to a try got
 * lost, the record of activities tells first what has become of it: nobody starts the same one twice, and what has begun
 * stays as it was sent. Nothing comes back from a try that failed.
 */
export function createSaving<Form extends { name: string; roomIds: number[]; isPublish: boolean }>(
  { bookId, semesterId }: FormTerm,
  /** As the record names the kind. */
  type: string,
  create: (form: Form & { bookId: number; semesterId: number }) => Promise<Answer>,
  update: (form: Form & { teachingActivityId: number }) => Promise<Answer>,
) {
  const record = listSince(() => getTeachingList({ bookId, semesterId, type, page: 1, pageSize: 15 }))
  async function send(form: Form, draftId?: number): Promise<ApiResponse<Saved>> {
    if (!draftId) await record.isReady
    const answer = await (draftId
      ? update({ ...form, teachingActivityId: draftId })
      : create({ ...form, bookId: Number(bookId), semesterId: Number(semesterId) }))
    if (answer.status !== 200) return answer as ApiResponse<never>
    const id = answer.data?.teachingActivityId ?? answer.data?.id ?? draftId
    return { ...answer, data: { id, hasBegun: form.isPublish } }
  }

  let isAsFirstSent = false
  const save = onlyOnce({
    write: send,
    look: record.look,
    find(activities, { name, isPublish }, draftId) {
      const one = activities.find(({ id, ...one }) =>
        draftId ? id === draftId : one.isNew && one.name === name,
      )
      const hasBegun = !!one && normalizeTeachingStatus(one.status) !== 'Draft'
      return one && (hasBegun || (!draftId && !isPublish)) ? { id: one.id, hasBegun } : undefined
    },
    async correct(done, form) {
      if (!done.hasBegun) return send(form, Number(done.id))
      isAsFirstSent = true
      return { status: 200, data: done } as ApiResponse<Saved>
    },
  })

  return async (form: Form, words: string, draftId?: number) => {
    const answer = await save(form, draftId)
    if (answer.status !== 200) return
    Notify.create(
      isAsFirstSent
        ? { type: 'warning', message: '活动已经开始，内容以第一次提交的为准' }
        : { type: 'positive', message: words },
    )
    return answer.data
  }
}
