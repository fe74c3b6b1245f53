/*
 * Listens on the bus for taps on items in the text and leads each to a download, a task or a
 * resource. The tapped item goes into one shared ref, which the opener was given at setup, so the
 * ref has to be filled before a method of the opener is called. Tasks are fetched anew before they
 * open; resources open from what the tap brought.
 */
import { Notify } from 'quasar'
import { shallowRef } from 'vue'
import { useRoute } from 'vue-router'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getTaskDetails } from '@/service/api/tasks'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import type { Id } from '@/service/http/apiTypes'
import { platformFlags } from '@/service/native/platformFlags'
import { useBusEvent } from '@/service/state/useBusEvent'
import { useUserStore } from '@/service/state/userStore'
import { queryText } from '@/service/web/queryText'
import { parseAttributes } from '@/tasks/parseAttributes'
import { useTaskDialog } from '@/tasks/useTaskDialog'
import { useTaskOpener } from '@/tasks/useTaskOpener'
import { updateTaskCardStatus } from '../../islands/taskCards'
import { useTaskView } from '../useTaskView'

/** Opens the tasks and resources whose cards and pictures are tapped in the text, and notes there what is done. */
export function useItemOpener(place: { bookId: Id }) {
  const { isTeacher, getTaskQuery } = useTaskView(place)
  const isAuthor = queryText(useRoute().query.isAuthor) === 'true'
  // Shallow, so that the ref gives back the very object put in. A deep ref would return a proxy,
  // and the comparison in openTask would fail for a plain object.
  const item = shallowRef<TaskDetails>()
  const opener = useTaskOpener(item, isAuthor, isTeacher())
  const { blockStudentGotoComplete } = useSemesterEndedGuard()
  const { openTaskDialog } = useTaskDialog()

  async function openTask(task: TaskDetails, type: string) {
    if (blockStudentGotoComplete(task)) return
    // A failed request becomes undefined and ends at the status check below, without opening
    // anything.
    const answer = await getTaskDetails({ id: task.id, ...getTaskQuery() }).catch(() => undefined)
    if (answer?.status !== 200 || item.value !== task) return // another one has been tapped since
    const details = { ...parseAttributes(answer.data), isTask: true }
    if (details.isInvalid) {
      Notify.create({ type: 'warning', message: details.invalidMessage, position: 'top' })
      return
    }
    // The fetched details must replace the tapped task before the opener goes on, since it gets
    // only the type as an argument.
    item.value = details
    await opener.gotoTaskComplete(type)
  }

  function openResource(resource: TaskDetails) {
    // Without attributes all four are undefined, and the resource falls through to the general
    // dialog.
    const { type, subtype, thirdid, resourceid } = resource.attributes ?? {}
    if (type === 'video') return opener.previewVideo()
    if (type === 'code' && !subtype) return opener.openCodeHandler()
    if (platformFlags.isNativeMobile && subtype === 'code_h5' && !thirdid)
      return opener.checkH5Handler({ resourceId: resourceid })
    return openTaskDialog(resource)
  }

  useBusEvent('gotoComplete', ({ type, taskDetails }) => {
    item.value = taskDetails
    // Comes before the split into tasks and resources, so a download needs no fresh details and
    // skips the semester guard.
    if (type === 'down') return opener.downloadFileHandler()
    return taskDetails.taskType ? openTask(taskDetails, type) : openResource(taskDetails)
  })
  useBusEvent('taskCompletedEvent', ({ taskId, completed }) => {
    // False is passed on as a status; only undefined leaves the card as it is.
    if (completed !== undefined && !useUserStore().isTeacher) updateTaskCardStatus(taskId, completed)
  })
}
