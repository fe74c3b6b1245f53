/*
 * Listens on the bus for tapped cards and for completed tasks, for as long as the component that
 * called it lives. A tap passes through `openOnce` and then goes one of three ways: a download, a
 * task that is fetched first, or a resource. Papers are tried in the text before the general
 * opener gets them. `latest` links the taps: an answer that arrives after another tap is dropped.
 */
import type { TaskDetails } from '@/service/api/taskRecords'
import { getPaperInteractiveMode } from '@/service/book/extendedSettings'
import { useViewer } from '@/service/book/useViewer'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import type { Id } from '@/service/http/apiTypes'
import { useBusEvent } from '@/service/state/useBusEvent'
import { useUserStore } from '@/service/state/userStore'
import { fetchListedTask } from '../fetchTaskToOpen'
import { openOnce } from '../openOnce'
import { useResourceStore } from '../resourceStore'
import { useAnswerCards } from '../useAnswerCards'
import { useTaskOpener } from '../useTaskOpener'
import { updateTaskCardStatus } from './taskCards'
import { useTaskView } from './useTaskView'

/** Opens the tasks and resources whose cards and pictures are tapped in the text, and notes there what is done. */
export function useItemOpener(place: { bookId: Id }) {
  const { isTeacher, getTaskQuery } = useTaskView(place)
  const { isAuthor } = useViewer()
  let latest: TaskDetails | undefined
  // `isPreview` is settled here once, whereas `openInText` asks `isTeacher` again at each tap.
  const opener = useTaskOpener({ isAuthor, isPreview: isTeacher() })
  const { blockStudentGotoComplete } = useSemesterEndedGuard()

  /** Some books answer their papers below the cards. A student's exam has rules to read first, in a dialog. */
  async function openInText(record: TaskDetails) {
    const { taskType, attributes } = record
    const isPaper = taskType
      ? taskType === 'work' || (taskType === 'exam' && isTeacher())
      : attributes?.type === 'paper'
    const isWanted = ['embed', 'noCard'].includes(getPaperInteractiveMode(place.bookId, true) ?? '')
    // False also when the card finds no place in the text, so that the caller can open the paper
    // elsewhere.
    return isPaper && isWanted && useUserStore().isAuth && useAnswerCards().insertAnswerCard(record)
  }

  async function openTask(task: TaskDetails, type: string) {
    if (blockStudentGotoComplete(task)) return
    const details = await fetchListedTask(task, getTaskQuery().from)
    // Compared by identity: if A is tapped, then B, and A's answer comes last, `latest` is B and A
    // stays closed.
    if (!details || latest !== task) return // another one has been tapped since
    if (!(await openInText(details))) await opener.gotoTaskComplete(details, type)
  }

  useBusEvent('gotoComplete', ({ type, taskDetails }) =>
    openOnce(taskDetails, type, async () => {
      // Set inside the callback, so a tap that `openOnce` drops changes nothing. Downloads and
      // resources set it too, and thereby call off a task still being fetched.
      latest = taskDetails
      if (type === 'down') return opener.downloadOwnFile(taskDetails)
      if (taskDetails.taskType) return openTask(taskDetails, type)
      return opener.openResource(taskDetails, openInText)
    }),
  )
  useBusEvent('taskCompletedEvent', ({ taskId, completed }) => {
    // Only a missing `completed` is passed over: false is a report like true.
    if (!taskId || completed === undefined || useUserStore().isTeacher) return
    updateTaskCardStatus(taskId, completed)
    // The card on the page has been told above. The store needs it as well, because cards are
    // mounted from its items.
    useResourceStore().completeItem({ taskId, completed })
  })
}
