import { createReply, getPostReplyList, updateReply, type ReplyRecord } from '@/service/api/discussions'
import type { TaskDetails } from '@/service/api/taskRecords'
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
  const isPrimary = !prefix
  /** Texts that may have arrived although no answer came. */
  const tried = new Set<string>()
  /** What there is to change: an earlier try that did arrive counts like an own reply. */
  let known = changed

  const createOnce = onlyOnce({
    write: createReply,
    look: () => getPostReplyList({ postId, page: 1, pageSize: SEARCHED, ...place }),
    find: ({ items }) =>
      (known = items.find(
        one =>
          one.userId === user.userInfo.id &&
          one.isPrimary === isPrimary &&
          (isPrimary || tried.has(one.body)),
      )),
  })

  return async ({ body: text, images }: Draft) => {
    const body = prefix + text
    if (!known) {
      tried.add(body)
      const { status } = await createOnce({ body, images, isPrimary, postId, ...place })
      if (status !== 200) return false
    }
    if (known) {
      const { activityId } = task
      const { status } = await updateReply({ id: known.id, body, images, ...(activityId && { activityId }) })
      if (status !== 200) return false
    }
    if (!changed && isPrimary && task.id) bus.emit('taskCompletedEvent', { completed: true, taskId: task.id })
    return true
  }
}
