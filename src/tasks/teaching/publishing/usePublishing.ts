/*
 * Runs the publishing switches and the settings button of a teacher's task list. A tap enters
 * through toggle, which picks the tasks that are due and either publishes them, by way of
 * checkPapers and the dialog for missing exam times, or withdraws them; both ways end in send.
 * busyIds is shared by toggle and openSettings and keeps a second action off the same tasks. The
 * class can change during each wait, so the room is noted beforehand and compared afterwards.
 */
import { Dialog, Loading, Notify } from 'quasar'
import { ref } from 'vue'
import { checkTaskHasScore, publishTaskByTask, type TreeTask } from '@/service/api/tasks'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import { unlessDone } from '@/service/http/failures'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { useAssistantPermissions } from '@/service/permissions/useAssistantPermissions'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { wait } from '@/service/timing/wait'
import { lazyDialog } from '@/ui/lazyDialog'
import PublishQuestion from './PublishQuestion.vue'
import { isScheduled, lacksTime } from './taskSettings'

const TaskIntercalate = lazyDialog(() => import('./TaskIntercalate.vue'))

/** True once the dialog's work is done, false when it was left. */
const openDialog = (component: object, componentProps: object) =>
  new Promise<boolean>(resolve =>
    Dialog.create({ component, componentProps })
      .onOk(() => resolve(true))
      .onDismiss(() => resolve(false)),
  )

/** The tasks that can be published, after a question about those that can't, or that give no points. */
async function checkPapers(tasks: TreeTask[]) {
  const papers = tasks.filter(({ taskType }) => taskType === 'work' || taskType === 'exam')
  if (!papers.length) return tasks
  const store = useGlobalStore()
  // Noted before the request, because the store may name another class when the answer arrives.
  const { roomId } = store
  // A failed check becomes undefined and then an empty list, so nothing is published unchecked.
  const answer = await checkTaskHasScore(papers.map(({ id }) => id)).catch(() => undefined)
  if (answer?.status !== 200 || store.roomId !== roomId) return [] // another class is open by now
  // Ids may come as numbers or as text, so both sides of the lookup are turned into strings.
  const checks = new Map(answer.data.map(check => [String(check.taskId), check]))
  const unscored = papers.filter(({ id }) => checks.get(String(id))?.hasScore === false)
  const invalid = papers.filter(({ id }) => checks.get(String(id))?.isInvalid)
  const valid = tasks.filter(task => !invalid.includes(task))
  if (!unscored.length && !invalid.length) return tasks
  // Going on drops the invalid papers but keeps the unscored ones; leaving the question publishes
  // nothing.
  return (await openDialog(PublishQuestion, { unscored, invalid, isAnyValid: valid.length > 0 })) ? valid : []
}

const DOUBLE_TAP_MS = 500

/** Publishes tasks to the open class, withdraws them, and sets how the class gets them. */
export function usePublishing() {
  const store = useGlobalStore()
  const focusStore = useFocusStore()
  const { checkPermission } = useAssistantPermissions()
  const { blockIfRoomEnded } = useSemesterEndedGuard()

  /** Leaves alone what is so already, or has been scheduled since: here, or by a colleague. */
  async function send(wanted: TreeTask[], isPublished: boolean) {
    const { roomId } = store
    if (blockIfRoomEnded(roomId, '发布任务')) return
    // Dialogs may have been open for a while, so the state is loaded again before deciding. A
    // failed reload doesn't stop the sending: the tasks are then judged by what the store or the
    // caller has.
    await focusStore.getTaskListOfBook()
    const tasks = wanted
      .map(task => focusStore.findTask(task.id) ?? task)
      .filter(task => !!task.isPublished !== isPublished && !isScheduled(task))
    // Ends without a message when the reload shows that there is nothing left to do.
    if (!tasks.length) return
    // Without an open class the list is empty, and the publication counts for the book itself.
    const roomIds = roomId ? [roomId] : []
    const areSent = async () =>
      !(await focusStore.getTaskListOfBook()) &&
      store.roomId === roomId &&
      tasks.every(({ id }) => !!focusStore.findTask(id)?.isPublished === isPublished)
    // A lost answer doesn't prove a failure. areSent reloads the list and requires the same class
    // and the wanted state for every task before the error is passed over.
    const answer = await publishTaskByTask({
      isPublished,
      tasks: tasks.map(({ id: taskId }) => ({ roomIds, taskId })),
    }).catch(unlessDone(areSent))
    if (answer?.status !== 200) return
    Notify.create({ type: 'positive', message: isPublished ? '发布成功！' : '取消发布！' })
    // The message is true for the class it was sent for, but the list in the store now belongs to
    // another one and must not be patched.
    if (store.roomId !== roomId) return
    const toPatch = ({ taskType, answerShow }: TreeTask): Partial<TreeTask> =>
      isPublished
        ? { isPublished, ...(taskType === 'work' && { answerShow: answerShow ?? 2 }) }
        : { isPublished, isTimed: false, publishTime: undefined }
    // Brings the store up to date without another request. Withdrawing also clears the schedule
    // here, or a task could still look timed.
    focusStore.patchTasks(new Map(tasks.map(task => [task.id, toPatch(task)])))
    bus.emit('tasksSetEvent')
    await wait(DOUBLE_TAP_MS) // a second tap withdraws no whole chapter
  }

  async function publish(unpublished: TreeTask[], title: string) {
    const tasks = await checkPapers(unpublished)
    if (!tasks.length) return
    // Homework and practice can go out without a deadline; exams that lack a start or an end have
    // to pass the dialog first.
    const open = tasks.filter(task => task.taskType === 'exam' && lacksTime(task))
    if (open.length && !(await openDialog(TaskIntercalate, { title, list: open, isPublish: true }))) return
    // Sends all checked tasks, not just the exams from the dialog. If one was given a later time
    // there, send finds it scheduled and leaves it out.
    await send(tasks, true)
  }

  const busyIds = ref(new Set<number>())
  const isBusy = (tasks: TreeTask[]) => tasks.some(({ id }) => busyIds.value.has(id))

  /** Publishes those that aren't, else withdraws all, but leaves scheduled ones to their time. `title` names what holds them. */
  async function toggle(tasks: TreeTask[], title: string) {
    // One busy task blocks the whole group, so a chapter and a task within it can't be switched at
    // the same time.
    if (isBusy(tasks)) return
    if (!checkPermission('PublishTask'))
      return void Notify.create({ type: 'warning', message: '您没有操作权限' })
    if (blockIfRoomEnded(store.roomId, '发布任务')) return
    const due = tasks.filter(task => !isScheduled(task))
    if (!due.length)
      return void Notify.create({ type: 'info', message: '这些任务已设为定时发布，到时会自动发布' })
    // With one of three due tasks unpublished, the tap publishes that one; only when all three are
    // out does it withdraw them.
    const unpublished = due.filter(task => !task.isPublished)
    // Marks the scheduled tasks too, so that their settings can't be opened while their chapter is
    // being switched.
    for (const { id } of tasks) busyIds.value.add(id)
    try {
      await (unpublished.length ? publish(unpublished, title) : send(due, false))
    } finally {
      // Runs after errors and cancelled dialogs as well; otherwise the switches would stay
      // blocked.
      for (const { id } of tasks) busyIds.value.delete(id)
    }
  }

  async function openSettings(task: TreeTask, title: string) {
    if (isBusy([task]) || blockIfRoomEnded(store.roomId, '设置任务')) return
    const isStillHere = rememberScreen()
    busyIds.value.add(task.id)
    const endLoading = Loading.show({ group: 'taskSettings', delay: 300 })
    // The form must start from the current settings, so a failed reload ends in a message instead
    // of a form with old values.
    const failure = await focusStore.getTaskListOfBook()
    endLoading()
    busyIds.value.delete(task.id)
    // Checked before the failure, so that neither a message nor a dialog turns up on a screen the
    // teacher has moved on to.
    if (!isStillHere()) return
    if (failure) return void Notify.create({ type: 'negative', message: failure })
    const latest = focusStore.findTask(task.id)
    // A task that is gone after the reload opens nothing. The dialog isn't awaited, and the task
    // is no longer busy while it is open.
    if (latest) void openDialog(TaskIntercalate, { title, list: [latest], isPublish: false })
  }

  return { toggle, isBusy, openSettings }
}
