import type { TaskDetails } from '@/service/api/taskRecords'
import { findOwnRoom } from '@/service/book/findOwnRoom'
import type { Id } from '@/service/http/apiTypes'
import { waitForWrites } from '@/service/session/heldWrites'
import { askToSignIn } from '@/service/session/restoreSession'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { getResourceId } from '../getTaskKey'
import { getBookTasksList } from '../panels/bookTasks'

/**
 * A paper of the book may be homework of the user's class. A page without one has to ask: the student may have joined it
 * since, by phone. Guests are asked to sign in first. Resolves with what is to open then; with nothing, if they don't, or
 * if they turn out to teach.
 */
export async function takeOwnPaper(record: TaskDetails, bookId: Id): Promise<TaskDetails | undefined> {
  const user = useUserStore()
  const isRoomKnown = user.isAuth && (user.isTeacher || useGlobalStore().roomId)
  if (record.attributes?.type !== 'paper' || isRoomKnown) return record
  await user.waitForUser()
  if (!user.isAuth && !((await askToSignIn()) && (await waitForWrites()))) return
  if (!user.isStudent) return
  const roomId = await findOwnRoom(bookId)
  if (!roomId) return record
  const { groups = [] } = await getBookTasksList({ bookId, from: 'read', taskType: 'work,exam', roomId })
  const isSame = (task: TaskDetails) =>
    task.taskType && String(getResourceId(task)) === String(getResourceId(record))
  return groups.flatMap(({ items }) => items).find(isSame) ?? record
}
