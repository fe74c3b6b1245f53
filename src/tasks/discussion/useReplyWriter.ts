import {
  createReply,
  getPostReply,
  getPostReplyList,
  updateReply,
  type ReplyRecord,
} from '@/service/api/discussions'
import type { TaskDetails } from '@/service/api/taskRecords'
import { onlyOnce } from '@/service/http/onlyOnce'
import { replaceKnown } from '@/service/http/replaceKnown'
import { bus } from '@/service/state/bus'
import { useUserStore } from '@/service/state/userStore'
import { getReplyPlace } from '../useReplies'

/** What is written in a reply. `images` are file keys. */
export interface ReplyText {
  body: string
  images: string[]
}

/** So many replies are searched for one whose answer got lost. */
const SEARCHED = 100

/**
 * Sends a reply: new words for an own one, else a new one, to the topic or to whom `prefix` names. True once the platform
 * has it.
 */
export function useReplyWriter(task: TaskDetails, prefix = '', changed?: ReplyRecord) {
  const user = useUserStore()
  const place = getReplyPlace(task)
  const postId = task.postId!
  const isPrimary = changed ? changed.isPrimary : !prefix

  const list = () => getPostReplyList({ postId, page: 1, pageSize: SEARCHED, ...place })
  const isAnswer = (one: ReplyRecord) => one.isPrimary && one.userId === user.userInfo.id

  const change = ({ id }: ReplyRecord, { body, images }: ReplyText) => {
    const { activityId } = task
    return updateReply({ id, body, images, ...(activityId && { activityId }) })
  }
  const create = onlyOnce({
    write: (reply: ReplyText) => createReply({ ...reply, isPrimary, postId, ...place }),
    look: list,
    find: ({ items }, { body }) =>
      isPrimary
        ? items.find(isAnswer)
        : items.find(one => !one.isPrimary && one.userId === user.userInfo.id && one.body === body),
    correct: change,
  })

  /** What gets the new words. Another device may have written it since this one began, or deleted it. */
  let present = changed
  const { know, replace } = replaceKnown({
    async read() {
      if (!changed) {
        const answer = await list()
        if (answer.status === 200) present = answer.data.items.find(isAnswer)
        return { ...answer, data: present }
      }
      const answer = await getPostReply({ postId, replyId: changed.id })
      present = [400, 404].includes(answer.status) ? undefined : changed
      return answer
    },
    describe: reply => [reply?.body, reply?.files?.map(({ fileKey }) => fileKey)],
    question: `${changed ? '这条回复已在别处修改' : '您已在别处回复'}，继续提交会替换它。`,
  })
  know(changed)

  return async ({ body, images }: ReplyText) => {
    const reply = { body: prefix + body, images }
    const write = () => (present ? change(present, reply) : create(reply))
    const { status } = await (isPrimary || changed ? replace(write) : write())
    const isEdited = changed && present
    if (status === 200 && isPrimary && !isEdited && task.id)
      bus.emit('taskCompletedEvent', { completed: true, taskId: task.id })
    return status === 200
  }
}
