import { Notify } from 'quasar'
import { ref } from 'vue'
import {
  deleteReply,
  getPostReply,
  toggleReplyLock,
  toggleReplyTop,
  type ReplyRecord,
} from '@/service/api/discussions'
import type { TaskDetails } from '@/service/api/taskRecords'
import { useConfirm, type Question } from '@/service/forms/useConfirm'
import type { ApiResponse } from '@/service/http/apiTypes'
import { tellFailure } from '@/service/http/failures'
import { setMark } from '@/service/http/setMark'

const MARKS = {
  isTop: { request: toggleReplyTop, words: ['置顶', '取消置顶'] },
  isLocked: { request: toggleReplyLock, words: ['禁用', '解锁'] },
} as const
export type ReplyMark = keyof typeof MARKS

/** What a tap on a mark's button will do. */
export const getMarkWord = (reply: ReplyRecord, mark: ReplyMark) => MARKS[mark].words[Number(reply[mark])]!

/** What can be done with a reply, one thing at a time. After a refusal `reload` shows how things are. */
export function useReplyActions(getPost: () => TaskDetails, reload: () => Promise<unknown>) {
  const confirm = useConfirm()
  const turn = (reply: ReplyRecord, mark: ReplyMark) =>
    setMark(
      {
        look: () => getPostReply({ postId: getPost().postId!, replyId: reply.id }),
        isSet: now => now[mark],
        toggle: () => MARKS[mark].request(reply.id),
      },
      !reply[mark],
    )
  /** Replies that wait for an answer, and those that are gone. */
  const busy = ref(new Set<number>())

  async function run<T>({ id }: ReplyRecord, word: string, request: () => Promise<ApiResponse<T>>) {
    if (busy.value.has(id)) return
    busy.value.add(id)
    const answer = await request().catch(() => undefined) // the client has told of it
    const isDone = answer?.status === 200
    if (isDone) Notify.create({ type: 'positive', message: `${word}成功` })
    else tellFailure(answer, `${word}失败`)
    if (answer && !isDone) await reload() // it may be gone by now
    if (!isDone || word !== '删除') busy.value.delete(id)
    return isDone ? answer : undefined
  }

  return {
    isBusy: ({ id }: ReplyRecord) => busy.value.has(id),
    /** The platform's answer, once it is deleted. */
    async remove(reply: ReplyRecord, question?: Question) {
      if (await confirm('请确认删除此条回复？', question))
        return run(reply, '删除', () => deleteReply(reply.id))
    },
    /** True once the reply has the mark, or has lost it. */
    async toggle(reply: ReplyRecord, mark: ReplyMark) {
      const answer = await run(reply, getMarkWord(reply, mark), () => turn(reply, mark))
      if (answer) reply[mark] = !reply[mark]
      return !!answer
    },
  }
}
