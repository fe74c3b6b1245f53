import { Notify } from 'quasar'
import type { Ref } from 'vue'
import { useRoute } from 'vue-router'
import { previewVideo as playVideo } from '@/media/previewVideo'
import type { TaskDetails } from '@/service/api/taskRecords'
import { beginTask } from '@/service/api/tasks'
import { useFileDownload } from '@/service/files/useFileDownload'
import { checkStudentLearningEnded } from '@/service/guards/checkStudentLearningEnded'
import { isH5Allowed } from '@/service/guards/isH5Allowed'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import type { Id } from '@/service/http/apiTypes'
import { platformFlags } from '@/service/native/platformFlags'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { isOfficeFile } from '@/service/tables/isOfficeFile'
import { isPast } from '@/service/timing/isPast'
import { isWebUrl } from '@/service/web/addresses'
import { getFileExt } from './fileExt'
import { finishTask } from './opener/finishTask'
import { getTaskUrl } from './getTaskUrl'
import { openCodePractice, type CodePractice } from './openCodePractice'
import { getOwnFile, requestFileAddress, type Attachment } from './opener/requestFileAddress'
import { useTaskDialog } from './useTaskDialog'
import { useTaskScroll } from './useTaskScroll'

const DOWNLOAD_COUNTS_AFTER_MS = 5000
/** So long the platform may take to hear that a task is done before the page leaves for the task's own. */
const LEAVE_AFTER_MS = 2000
const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

interface OpenerOptions {
  /** The book's author looks at its tasks, outside of any class. */
  isAuthor?: boolean
  /** Tasks open to be looked at: nobody does them, and no start is recorded. Holds for authors anyway. */
  isPreview?: boolean
}

/**
 * Opens tasks and resources by their kind, and records a student's work on them. `task` may hold another record before
 * each call.
 */
export function useTaskOpener(
  task?: Readonly<Ref<TaskDetails | undefined>>,
  { isAuthor = false, isPreview = false }: OpenerOptions = {},
) {
  const isLookedAt = isAuthor || isPreview
  const route = useRoute()
  const globalStore = useGlobalStore()
  const { blockStudentGotoComplete } = useSemesterEndedGuard()
  const { isDownloading, startDownload } = useFileDownload()
  const { openTaskDialog } = useTaskDialog()
  const { markTextTask } = useTaskScroll()

  const getTask = (): TaskDetails => task?.value ?? {}
  const getBookId = () => String(route.params.bookId)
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

  /** Downloads the record's own file, or one of its attachments. */
  async function downloadFileHandler(attachment?: Attachment) {
    const current = getTask()
    const place = { bookId: getBookId(), roomId: isAuthor ? undefined : globalStore.roomId }
    const answer = await requestFileAddress(current, place, attachment)?.catch(() => undefined)
    if (answer?.status !== 200 || !answer.data) return
    const { name, id } = attachment ?? getOwnFile(current)
    void startDownload(answer.data, name, id)
    if (current.taskType === 'file' && isToDo(current) && !checkStudentLearningEnded())
      setTimeout(finishTask, DOWNLOAD_COUNTS_AFTER_MS, current.id)
  }

  function previewVideo() {
    const current = getTask()
    const { id, taskType, attributes } = current
    return playVideo({
      url: getTaskUrl(current),
      poster: attributes?.cover,
      bookId: getBookId(),
      resourceId: attributes?.resourceid,
      taskId: taskType && id,
    })
  }

  /** Opens the record's exercise, or the one that `practice` names. */
  async function openCodeHandler(practice: Partial<Omit<CodePractice, 'isTeacher'>> = {}) {
    const current = getTask()
    const { id, fileKey, taskType, taskStatus, endTime } = current
    const sampleId = practice.sampleId ?? fileKey ?? getTaskUrl(current)
    if (!sampleId) return
    await openCodePractice(
      {
        ...(id && { taskId: id, taskStatus, endTime }),
        ...practice,
        sampleId,
        isTeacher: isLookedAt || useUserStore().isTeacher,
      },
      taskType === 'code' && !isLookedAt ? { task: current, bookId: getBookId() } : undefined,
    )
  }

  /** Opens a simulation in the phone app, if it may run there. */
  async function checkH5Handler(simulation?: { resourceId?: Id; taskId?: Id }) {
    const current = getTask()
    const { id: taskId, resourceId = current.attributes?.resourceid } = current
    const query = simulation ?? (taskId ? { taskId } : { resourceId })
    if (await isH5Allowed({ bookId: getBookId(), ...query })) openTaskDialog(current)
  }

  /** The whole window leaves for a page outside. */
  async function followForeignUrl(current: TaskDetails) {
    if (!isWebUrl(current.foreignUrl!)) return
    if (isToDo(current)) await Promise.race([finishTask(current.id!), wait(LEAVE_AFTER_MS)])
    location.assign(current.foreignUrl!)
  }
  function openFile(current: TaskDetails, kind: string) {
    const canPreview = current.attributes?.type === 'reading' || isOfficeFile(getFileExt(current))
    return kind || !canPreview ? downloadFileHandler() : openTaskDialog(current)
  }
  function openCode(current: TaskDetails) {
    const { taskSubType, attributes } = current
    const isSimulation = [taskSubType, attributes?.subtype].includes('code_h5')
    if (isSimulation && platformFlags.isNativeMobile && !attributes?.thirdid) return checkH5Handler()
    return isSimulation || taskSubType === 'code_artifact' ? openTaskDialog(current) : openCodeHandler()
  }

  /** Opens the task, after its start was recorded for a student. Any `kind`, such as "down", loads a file's task. */
  async function gotoTaskComplete(kind = '') {
    const current = getTask()
    if (blockStudentGotoComplete(current)) return
    const { path } = route
    if (isToDo(current) && !current.isMakeup && !(await getTaskBegin(current.id))) return
    if (current.taskType === 'text') return markTextTask(current, isLookedAt || current.isCompleted)
    if (route.path !== path) return // nothing opens above another screen
    switch (current.taskType) {
      case 'video':
        return previewVideo()
      case 'file':
        return current.foreignUrl ? followForeignUrl(current) : openFile(current, kind)
      case 'code':
        return current.foreignUrl ? followForeignUrl(current) : openCode(current)
      case 'exam':
      case 'post':
      case 'work':
        return openTaskDialog(current)
    }
  }

  /** Opens a resource that nobody was set as a task. */
  function openResource() {
    const current = getTask()
    const { type, subtype, thirdid } = current.attributes ?? {}
    if (type === 'video') return previewVideo()
    if (type === 'code' && !subtype) return openCodeHandler()
    const isSimulation = subtype === 'code_h5' && !thirdid
    return isSimulation && platformFlags.isNativeMobile ? checkH5Handler() : openTaskDialog(current)
  }

  return {
    gotoTaskComplete,
    openResource,
    getTaskBegin,
    getTaskDone: finishTask,
    previewVideo,
    openCodeHandler,
    downloadFileHandler,
    isDownloading,
    checkH5Handler,
  }
}
