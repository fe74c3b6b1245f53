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
import type { Draft } from './drafts'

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

  const change = ({ id }: ReplyRecord, { body, images }: Draft) => {
    const { activityId } = task
    return updateReply({ id, body, images, ...(activityId && { activityId }) })
  }
  const create = onlyOnce({
    write: (reply: Draft) => createReply({ ...reply, isPrimary, postId, ...place }),
    look: () => getPostReplyList({ postId, page: 1, pageSize: SEARCHED, ...place }),
    find: ({ items }, { body }) =>
      items.find(
        one =>
          one.userId === user.userInfo.id && one.isPrimary === isPrimary && (isPrimary || one.body === body),
      ),
    correct: change,
  })

  async function createNew(reply: Draft) {
    const answer = await create(reply)
    if (answer.status === 200 && isPrimary && task.id)
      bus.emit('taskCompletedEvent', { completed: true, taskId: task.id })
    return answer
  }

  /** On another device, since the reply came onto the screen. */
  let isDeleted = false
  const { know, replace } = replaceKnown({
    async read({ id: replyId }: ReplyRecord) {
      const answer = await getPostReply({ postId, replyId })
      isDeleted = [400, 404].includes(answer.status)
      return answer
    },
    describe: ({ body, files = [] }) => [body, files.map(({ fileKey }) => fileKey)],
    question: '这条回复已在别处修改，继续提交会替换它。',
  })
  if (changed) know(changed)

  return async ({ body, images }: Draft) => {
    const reply = { body: prefix + body, images }
    const { status } = await (changed
      ? replace(() => (isDeleted ? createNew(reply) : change(changed, reply)), changed)
      : createNew(reply))
    return status === 200
  }
}
