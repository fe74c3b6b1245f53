import { Notify } from 'quasar'
import type { Ref } from 'vue'
import { useRoute } from 'vue-router'
import { previewVideo as playVideo } from '@/article/previewVideo'
import { getFileCdnSecure, verifyFileCdn, type FileOwner } from '@/service/api/files'
import { beginTask, doneTask } from '@/service/api/tasks'
import { useFileDownload } from '@/service/files/useFileDownload'
import { checkStudentLearningEnded } from '@/service/guards/checkStudentLearningEnded'
import { isH5Allowed } from '@/service/guards/isH5Allowed'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import type { Id } from '@/service/http/apiTypes'
import { platformFlags } from '@/service/native/platformFlags'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { isOfficeFile } from '@/service/tables/isOfficeFile'
import { isPast } from '@/service/timing/isPast'
import { isWebUrl } from '@/service/web/addresses'
import { getFileExt } from './fileExt'
import { openCodePractice, type CodePractice } from './openCodePractice'
import type { TaskDetails } from './taskRecords'
import { useTaskDialog } from './useTaskDialog'
import { useTaskScroll } from './useTaskScroll'

/** An attachment, or a work that was handed in. */
interface Attachment {
  id: Id
  type: FileOwner
  name: string
  taskId?: Id
}

function getOwnFile(task: TaskDetails) {
  const { attributes, fileKey } = task
  const name = attributes?.name ?? task.name ?? ''
  const ext = getFileExt(task)
  return { name: name.toLowerCase().endsWith(ext) ? name : name + ext, id: attributes?.resourceid ?? fileKey }
}

const DOWNLOAD_COUNTS_AFTER_MS = 5000
/** An outside page may wait so long for the platform to hear that the task is done. */
const LEAVE_AFTER_MS = 2000
const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/**
 * Opens tasks and resources by their kind, and records a student's work on them. `task` may hold another record before
 * each call. A book's author and its owner look at their tasks without doing them.
 */
export function useTaskOpener(
  task?: Readonly<Ref<TaskDetails | undefined>>,
  isAuthor = false,
  isOwner = false,
) {
  const isTeacher = isAuthor || isOwner
  const route = useRoute()
  const globalStore = useGlobalStore()
  const { blockStudentGotoComplete } = useSemesterEndedGuard()
  const { isDownloading, startDownload } = useFileDownload()
  const { openTaskDialog } = useTaskDialog()
  const { markTextTask } = useTaskScroll()

  const getTask = (): TaskDetails => task?.value ?? {}
  const getBookId = () => String(route.params.bookId)
  /** Whether there is something left to do, and somebody to do it. */
  const isToDo = ({ isCompleted, endTime }: TaskDetails) => !isTeacher && !isCompleted && !isPast(endTime)

  async function getTaskBegin(id?: Id) {
    if (!id) {
      Notify.create({ type: 'negative', message: '该任务不存在' })
      return false
    }
    const answer = await beginTask(id).catch(() => undefined)
    return answer?.status === 200
  }
  async function getTaskDone(id: Id) {
    const answer = await doneTask(id).catch(() => undefined)
    if (answer?.status === 200) bus.emit('taskCompletedEvent', { taskId: id, completed: true })
  }

  async function followForeignPage(current: TaskDetails) {
    if (!isWebUrl(current.foreignUrl!)) return
    if (isToDo(current)) await Promise.race([getTaskDone(current.id!), wait(LEAVE_AFTER_MS)])
    location.assign(current.foreignUrl!)
  }

  /** An attachment's address needs its id only; the record's own file is looked up by resource or task. */
  function requestAddress(attachment?: Attachment) {
    const { id, taskType, resourceId, attributes } = getTask()
    const place = { bookId: getBookId(), roomId: isAuthor ? undefined : globalStore.roomId }
    const fileTaskId = taskType === 'file' ? id : undefined
    if (attachment) {
      const { id, type, taskId = fileTaskId } = attachment
      return getFileCdnSecure({ ...place, id, type, taskId })
    }
    if (getFileExt(getTask()) === '.md') {
      const resource = resourceId ?? attributes?.resourceid ?? null
      return getFileCdnSecure({ ...place, id: resource, type: 'Resource', taskId: id ?? null })
    }
    if (resourceId || fileTaskId)
      return verifyFileCdn({ ...place, resourceId: resourceId ?? null, taskId: fileTaskId })
  }
  /** Downloads the record's own file, or one of its attachments. */
  async function downloadFileHandler(attachment?: Attachment) {
    const current = getTask()
    const answer = await requestAddress(attachment)?.catch(() => undefined)
    if (answer?.status !== 200 || !answer.data) return
    const { name, id } = attachment ?? getOwnFile(current)
    void startDownload(answer.data, name, id)
    if (current.taskType === 'file' && isToDo(current) && !checkStudentLearningEnded())
      setTimeout(getTaskDone, DOWNLOAD_COUNTS_AFTER_MS, current.id)
  }

  function previewVideo() {
    const { id, taskType, attributes } = getTask()
    const { url, cover, resourceid } = attributes ?? {}
    return playVideo({
      ...{ url: [url].flat()[0], poster: cover, bookId: getBookId() },
      ...{ resourceId: resourceid, taskId: taskType && id },
    })
  }

  /** Without `practice` the record's own exercise opens. */
  async function openCodeHandler(practice: Partial<Omit<CodePractice, 'isTeacher'>> = {}) {
    const current = getTask()
    const { id, fileKey, attributes, taskStatus, endTime, taskType } = current
    const sampleId = practice.sampleId ?? fileKey ?? [attributes?.url].flat()[0]
    if (!sampleId) return
    const isTeaching = isTeacher || useUserStore().isTeacher
    await openCodePractice(
      { ...(id && { taskId: id, taskStatus, endTime }), ...practice, sampleId, isTeacher: isTeaching },
      taskType === 'code' && !isTeacher ? { task: current, bookId: getBookId() } : undefined,
    )
  }

  /** Opens a simulation in the phone app, if it may run there. */
  async function checkH5Handler(simulation?: { resourceId?: Id; taskId?: Id }) {
    const current = getTask()
    const { id: taskId, resourceId = current.attributes?.resourceid } = current
    const query = simulation ?? (taskId ? { taskId } : { resourceId })
    if (await isH5Allowed({ bookId: getBookId(), ...query })) openTaskDialog(current)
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
  function markText({ blockId, endBlockId, id, isCompleted }: TaskDetails) {
    markTextTask(blockId!, endBlockId!, id!, isTeacher || isCompleted)
  }

  /** Opens the task, for a student after its start was recorded. A `kind` of opening, such as "down", loads a file. */
  async function gotoTaskComplete(kind = '') {
    const current = getTask()
    if (blockStudentGotoComplete(current)) return
    if (isToDo(current) && !current.isMakeup && !(await getTaskBegin(current.id))) return
    switch (current.taskType) {
      case 'text':
        return markText(current)
      case 'video':
        return previewVideo()
      case 'file':
        return current.foreignUrl ? followForeignPage(current) : openFile(current, kind)
      case 'code':
        return current.foreignUrl ? followForeignPage(current) : openCode(current)
      case 'exam':
      case 'post':
      case 'work':
        return openTaskDialog(current)
    }
  }

  return {
    gotoTaskComplete,
    getTaskBegin,
    getTaskDone,
    previewVideo,
    openCodeHandler,
    downloadFileHandler,
    isDownloading,
    checkH5Handler,
  }
}
