import { Notify } from 'quasar'
import { getTeachingList } from '@/service/api/teaching'
import { fetchRoomList } from '@/service/book/roomList'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { isJustMade, listSince } from '@/service/http/listSince'
import { onlyOnce } from '@/service/http/onlyOnce'
import { replaceKnown } from '@/service/http/replaceKnown'
import type { FormTerm } from './useFormTerm'

type Answer = ApiResponse<{ teachingActivityId?: number; id?: number } | undefined>
interface Saved {
  /** Without one, only the record of activities knows it. */
  id?: Id
  /** A class that is at work can't be given another activity in its place. */
  hasBegun: boolean
}

interface Work<Form, Stored> {
  /** As the record names the kind. */
  type: string
  /** The form as it opens. An ended page may have sent it, and lost the answer. */
  opened: { name: string; roomIds: number[] }
  create: (form: Form & { bookId: number; semesterId: number }) => Promise<Answer>
  update: (
    form: Form & { bookId?: number; semesterId?: number; teachingActivityId: number },
  ) => Promise<Answer>
  read: (id: number) => Promise<ApiResponse<Stored>>
  /** What a draft holds. */
  describe: (stored: Stored) => unknown
}

/**
 * Saves a form as a new activity, or as a changed draft, and says so in the given words. When the answer to a try got
 * lost, the record of activities tells first what has become of it: nobody starts the same one twice, and what has begun
 * stays as it was sent. Nothing comes back from a try that failed. `know` takes the stored draft that the form shows.
 */
export function createSaving<
  Form extends { name: string; roomIds: number[]; isPublish: boolean },
  Stored extends { status?: string },
>({ bookId, semesterId }: FormTerm, { type, opened, create, update, read, describe }: Work<Form, Stored>) {
  const { know, renew, replace } = replaceKnown({
    read,
    describe: (stored: Stored) => (stored.status === 'Draft' ? describe(stored) : undefined),
    question: '该活动已在别处修改，继续提交会替换它。',
  })
  const record = listSince(() => getTeachingList({ bookId, semesterId, type, page: 1, pageSize: 15 }))
  const { name, roomIds } = opened
  const findBegun = async () =>
    (await record.getEarlier()).find(
      ({ rooms = [], ...one }) =>
        one.name === name &&
        isJustMade(one.startTime) &&
        one.status === 'InProgress' &&
        rooms.length === roomIds.length &&
        roomIds.every(one => rooms.some(({ id }) => id === one)),
    )
  let isAsFirstSent = false
  function keepSent(done: Saved) {
    isAsFirstSent = true
    return { status: 200, data: done } as ApiResponse<Saved>
  }
  async function send(form: Form, draftId?: number): Promise<ApiResponse<Saved>> {
    const begun = draftId ? undefined : await findBegun()
    if (begun?.name === form.name) return keepSent({ id: begun.id, hasBegun: true })
    // a draft that is opened by its link may know its term alone
    const term = {
      ...(bookId && { bookId: Number(bookId) }),
      ...(semesterId && { semesterId: Number(semesterId) }),
    }
    const answer = await (draftId
      ? replace(() => update({ ...form, ...term, teachingActivityId: draftId }), draftId)
      : create({ ...form, bookId: Number(bookId), semesterId: Number(semesterId) }))
    if (answer.status !== 200) return answer as ApiResponse<never>
    const id = answer.data?.teachingActivityId ?? answer.data?.id ?? draftId
    return { ...answer, data: { id, hasBegun: form.isPublish } }
  }

  const saveOnce = onlyOnce({
    write: send,
    look: record.look,
    find(activities, { name, isPublish }, draftId) {
      const one = activities.find(({ id, ...one }) =>
        draftId ? Number(id) === draftId : one.isNew && one.name === name,
      )
      const hasBegun = !!one && one.status !== 'Draft'
      return one && (hasBegun || (!draftId && !isPublish)) ? { id: one.id, hasBegun } : undefined
    },
    correct: async (done, form) => (done.hasBegun ? keepSent(done) : send(form, Number(done.id))),
  })

  return {
    know,
    async save(form: Form, words: string, draftId?: number) {
      const answer = await saveOnce(form, draftId)
      if (answer.status !== 200) return void fetchRoomList({ bookId, semesterId }) // a class may have ended since
      if (!answer.data.hasBegun) void renew(Number(answer.data.id))
      Notify.create(
        isAsFirstSent
          ? { type: 'warning', message: '活动已经开始，内容以第一次提交的为准' }
          : { type: 'positive', message: words },
      )
      return answer.data
    },
  }
}
