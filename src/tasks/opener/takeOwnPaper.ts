import { Notify } from 'quasar'
import type { TaskDetails } from '@/service/api/taskRecords'
import { findOwnRoom } from '@/service/book/findOwnRoom'
import type { Id } from '@/service/http/apiTypes'
import { waitForWrites } from '@/service/session/heldWrites'
import { askToSignIn } from '@/service/session/restoreSession'
import { bus } from '@/service/state/bus'
import { useUserStore } from '@/service/state/userStore'
import { getResourceId } from '../getTaskKey'
import { getBookTasksList } from '../panels/bookTasks'

/**
 * A paper of the book may be homework of the user's class by now: it may have been set since the page was loaded, and the
 * student may have joined the class since, by phone. Guests are asked to sign in first. Resolves with what is to open then;
 * with nothing, if they don't, if they turn out to teach, or if that can't be learnt.
 */
export async function takeOwnPaper(record: TaskDetails, bookId: Id): Promise<TaskDetails | undefined> {
  const user = useUserStore()
  if (record.attributes?.type !== 'paper' || (user.isAuth && user.isTeacher)) return record
  await user.waitForUser()
  if (!user.isAuth && !((await askToSignIn()) && (await waitForWrites()))) return
  if (!user.isStudent) return
  const roomId = await findOwnRoom(bookId)
  if (!roomId) return record
  const query = { bookId, from: 'read', taskType: 'work,exam', roomId } as const
  const { groups, failure } = await getBookTasksList(query)
  if (!groups) return void Notify.create({ type: 'negative', message: failure })
  const isSame = (item: TaskDetails) =>
    item.taskType &&
    String(getResourceId(item)) === String(getResourceId(record)) &&
    (item.blockId ?? record.blockId) === (record.blockId ?? item.blockId) // it may be used elsewhere, too
  const task = groups.flatMap(({ items }) => items).find(isSame)
  if (!task) return record
  bus.emit('tasksSetEvent')
  Notify.create({ type: 'info', message: '这份练习已布置为班级任务，请在这里提交' })
  return task
}
