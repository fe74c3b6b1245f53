import {
  createReply,
  getPostReply,
  getPostReplyList,
  updateReply,
  type ReplyRecord,
} from '@/service/api/discussions'
import type { TaskDetails } from '@/service/api/taskRecords'
import { useConfirm } from '@/service/forms/useConfirm'
import { tellFailure } from '@/service/http/failures'
import { onlyOnce } from '@/service/http/onlyOnce'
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

  const confirm = useConfirm()
  /** Another device may have changed or deleted the reply since it came onto the screen. */
  async function replace(shown: ReplyRecord, reply: Draft) {
    const present = await getPostReply({ postId, replyId: shown.id })
    if (present.status >= 500) return tellFailure(present)
    if (present.status !== 200) return createNew(reply)
    const question = '这条回复已在别处修改，继续提交会替换它。'
    if (present.data.body === shown.body || (await confirm(question, { label: '继续提交' })))
      return change(shown, reply)
  }

  return async ({ body, images }: Draft) => {
    const reply = { body: prefix + body, images }
    const answer = await (changed ? replace(changed, reply) : createNew(reply))
    return answer?.status === 200
  }
}
