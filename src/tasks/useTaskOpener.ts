import { Notify } from 'quasar'
import { useRoute } from 'vue-router'
import { previewVideo as playVideo } from '@/media/previewVideo'
import { getFileCdnSecure, type FileOwner } from '@/service/api/files'
import type { TaskDetails } from '@/service/api/taskRecords'
import { beginTask } from '@/service/api/tasks'
import { useFileDownload } from '@/service/files/useFileDownload'
import { checkStudentLearningEnded } from '@/service/guards/checkStudentLearningEnded'
import { isH5Allowed } from '@/service/guards/isH5Allowed'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import type { Id } from '@/service/http/apiTypes'
import { createFailureNotice } from '@/service/http/failures'
import { platformFlags } from '@/service/native/platformFlags'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { isOfficeFile } from '@/service/tables/isOfficeFile'
import { isPast } from '@/service/timing/isPast'
import { syncTime } from '@/service/timing/serverClock'
import { wait } from '@/service/timing/wait'
import { isWebUrl } from '@/service/web/addresses'
import { getFileExt, getFileName } from './fileExt'
import { finishTask } from './opener/finishTask'
import { getResourceId } from './getTaskKey'
import { getTaskUrl } from './getTaskUrl'
import { openCodePractice, type CodePractice } from './openCodePractice'
import { getFileKey, requestOwnFile } from './opener/requestOwnFile'
import { takeOwnPaper } from './opener/takeOwnPaper'
import { useTaskDialog } from './useTaskDialog'
import { useTaskScroll } from './useTaskScroll'

const DOWNLOAD_COUNTS_AFTER_MS = 5000
/** So long the platform may take to hear that a task is done before the page leaves for the task's own. */
const LEAVE_AFTER_MS = 2000

/** An attachment, or a work that was handed in. */
interface Attachment {
  id: Id
  type: FileOwner
  name: string
  taskId?: Id
}

interface OpenerOptions {
  /** The book's author looks at its tasks, outside of any class. */
  isAuthor?: boolean
  /** Tasks open to be looked at: nobody does them, and no start is recorded. Holds for authors anyway. */
  isPreview?: boolean
}

/** Opens tasks and resources by their kind, and records a student's work on them. */
export function useTaskOpener({ isAuthor = false, isPreview = false }: OpenerOptions = {}) {
  const isLookedAt = isAuthor || isPreview
  const route = useRoute()
  const globalStore = useGlobalStore()
  const { blockStudentGotoComplete } = useSemesterEndedGuard()
  const { isDownloading, startDownload } = useFileDownload()
  const { openTaskDialog } = useTaskDialog()
  const { markTextTask } = useTaskScroll()

  /** None on screens outside of a book, where a lesson's tasks may open. */
  const getBookId = () => route.params.bookId as string | undefined
  const getPlace = () => ({ bookId: getBookId(), roomId: isAuthor ? undefined : globalStore.roomId })
  /** Whether there is something left to do, and somebody to do it. */
  const isToDo = ({ isCompleted, endTime }: TaskDetails) => !isLookedAt && !isCompleted && !isPast(endTime)

  async function getTaskBegin(id?: Id) {
    if (!id) {
      Notify.create({ type: 'negative', message: '该任务不存在' })
      return false
    }
    const answer = await beginTask(id).catch(() => undefined)
    return answer?.status === 200
  }

  async function save(request: ReturnType<typeof requestOwnFile>, name: string, id?: Id) {
    const answer = await request?.catch(() => undefined)
    if (answer?.status !== 200 || !answer.data) return false
    void startDownload(answer.data, name, id)
    return true
  }
  const downloadFileHandler = ({ id, type, name, taskId }: Attachment) =>
    save(getFileCdnSecure({ ...getPlace(), id, type, taskId }), name, id)

  /** Downloads a record's own file. */
  async function downloadOwnFile(task: TaskDetails) {
    const isSaved = await save(requestOwnFile(task, getPlace()), getFileName(task), getFileKey(task))
    if (isSaved && task.taskType === 'file' && isToDo(task) && !checkStudentLearningEnded())
      setTimeout(finishTask, DOWNLOAD_COUNTS_AFTER_MS, task.id)
  }

  function previewVideo(task: TaskDetails) {
    const { id, taskType, attributes } = task
    return playVideo({
      url: getTaskUrl(task),
      poster: attributes?.cover,
      bookId: getBookId(),
      resourceId: getResourceId(task),
      taskId: taskType && id,
    })
  }

  /** Opens a task's exercise, or the one that `practice` names. */
  async function openCodeHandler(practice: Partial<Omit<CodePractice, 'isTeacher'>>, task: TaskDetails = {}) {
    const { id, fileKey, taskType, taskStatus, endTime } = task
    const sampleId = practice.sampleId ?? fileKey ?? getTaskUrl(task)
    if (!sampleId) return
    await openCodePractice(
      {
        ...(id && { taskId: id, taskStatus, endTime }),
        ...practice,
        sampleId,
        isTeacher: isLookedAt || useUserStore().isTeacher,
      },
      taskType === 'code' && !isLookedAt ? { task, bookId: getBookId() } : undefined,
    )
  }

  /** Opens a simulation in the phone app, if it may run there. */
  async function checkH5Handler(task: TaskDetails) {
    const { id: taskId, resourceId = task.attributes?.resourceid } = task
    const query = taskId ? { taskId } : { resourceId }
    if (await isH5Allowed({ bookId: getBookId(), ...query })) openTaskDialog(task)
  }

  /** The whole window leaves for a page outside. */
  async function followForeignUrl(task: TaskDetails) {
    if (!isWebUrl(task.foreignUrl!)) return
    if (isToDo(task)) await Promise.race([finishTask(task.id!), wait(LEAVE_AFTER_MS)])
    location.assign(task.foreignUrl!)
  }
  function openFile(task: TaskDetails, kind: string) {
    const canPreview = task.attributes?.type === 'reading' || isOfficeFile(getFileExt(task))
    return kind || !canPreview ? downloadOwnFile(task) : openTaskDialog(task)
  }
  function openCode(task: TaskDetails) {
    const { taskSubType, attributes } = task
    const isSimulation = [taskSubType, attributes?.subtype].includes('code_h5')
    if (isSimulation && platformFlags.isNativeMobile && !attributes?.thirdid) return checkH5Handler(task)
    return isSimulation || taskSubType === 'code_artifact' ? openTaskDialog(task) : openCodeHandler({}, task)
  }

  /** Opens the task, after its start was recorded for a student. Any `kind`, such as "down", loads a file's task. */
  async function gotoTaskComplete(task: TaskDetails, kind = '') {
    const isStillHere = rememberScreen()
    const user = useUserStore()
    // the time decides how the task opens, and the user whether what is done there counts
    const isKnown = isLookedAt || user.isAuth || user.waitForUser()
    const [isTold] = await Promise.all([isKnown, syncTime()])
    if (!isTold) return void Notify.create(createFailureNotice())
    if (blockStudentGotoComplete(task)) return
    if (isToDo(task) && !task.isMakeup && !(await getTaskBegin(task.id))) return
    if (task.taskType === 'text') return markTextTask(task, !isToDo(task))
    if (!isStillHere()) return
    switch (task.taskType) {
      case 'video':
        return previewVideo(task)
      case 'file':
        return task.foreignUrl ? followForeignUrl(task) : openFile(task, kind)
      case 'code':
        return task.foreignUrl ? followForeignUrl(task) : openCode(task)
      case 'exam':
      case 'post':
      case 'work':
        return openTaskDialog(task)
    }
  }

  /** Opens a resource that nobody was set as a task, unless `showInText` does. */
  async function openResource(
    record: TaskDetails,
    showInText?: (record: TaskDetails) => Promise<boolean>,
  ): Promise<unknown> {
    const isStillHere = rememberScreen()
    const bookId = getBookId()
    const task = bookId ? await takeOwnPaper(record, bookId) : record
    if (!task) return
    if (task === record && (await showInText?.(task))) return // finds no place for it in another text
    if (!isStillHere()) return
    if (task !== record) return gotoTaskComplete(task)
    const { type, subtype, thirdid } = task.attributes ?? {}
    if (type === 'video') return previewVideo(task)
    if (type === 'code' && !subtype) return openCodeHandler({}, task)
    const isSimulation = subtype === 'code_h5' && !thirdid
    return isSimulation && platformFlags.isNativeMobile ? checkH5Handler(task) : openTaskDialog(task)
  }

  return {
    gotoTaskComplete,
    openResource,
    getTaskBegin,
    getTaskDone: finishTask,
    previewVideo,
    openCodeHandler,
    downloadFileHandler,
    downloadOwnFile,
    isDownloading,
    checkH5Handler,
  }
}
