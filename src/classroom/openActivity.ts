import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { useDialogStore } from '@/service/state/dialogStore'
import { useFocusStore } from '@/service/state/focusStore'
import { useUserStore } from '@/service/state/userStore'
import {
  getActivitySource,
  resolveTeachingActivityId,
  type ActivityClues,
  type ActivitySource,
} from '@/service/tables/activityKinds'
import { openCodePractice } from '@/tasks/openCodePractice'
import { useTaskDialog } from '@/tasks/useTaskDialog'

/** Shows the activity that the store has just loaded. False for a kind that opens elsewhere. */
export async function showActivity() {
  const store = useDialogStore()
  const { type, activityId, sampleId, isTeachingActivity } = store.activityDetails
  if (type === 'question' || type === 'vote') store.completeDialog = true
  else if (type === 'exam' || (type === 'post' && !isTeachingActivity))
    useTaskDialog().openTaskDialog(store.activityDetails as TaskDetails)
  else if (!isTeachingActivity && sampleId) {
    const { userInfo, isTeacher } = useUserStore()
    await openCodePractice({ sampleId: String(sampleId), activityId, studentId: userInfo.id, isTeacher })
  } else return false
  return true
}

/** An exam or discussion that is open stays what it is below a question that comes above it. */
export function keepOpenActivity() {
  const store = useDialogStore()
  const { isTaskOpen, isClassroom } = useTaskDialog()
  if (isTaskOpen.value && isClassroom.value) store.covered ??= store.activityDetails
}

/** Shows an activity once it is loaded, unless the user has gone elsewhere by then. */
async function showLoaded(loading: Promise<boolean>) {
  const isStillHere = rememberScreen()
  if (!(await loading)) return false
  if (isStillHere()) return showActivity()
  useDialogStore().leaveActivity()
  return false
}

/** Opens a question, vote or exam of the teaching tools. False when there was nothing to open. */
export const startStudentTeachingQuiz = (id: Id, { forceEnded = false } = {}) =>
  showLoaded(useDialogStore().loadTeachingActivityDetails(id, { forceEnded }))

/** Of the book that is open. */
const isCourseOver = () => useFocusStore().currentRoomEnded || useFocusStore().isSemesterEnded

/** Opens an activity that a student picks from a list. In an ended class or semester it can only be looked at. */
export async function handleActivityDetails(
  record: ActivityClues,
  { source, isOver = isCourseOver() }: { source?: ActivitySource; isOver?: boolean } = {},
) {
  const store = useDialogStore()
  const from: ActivityClues = source ? { ...record, source } : record
  if (getActivitySource(from) === 'teaching') {
    const id = resolveTeachingActivityId(from)
    return !!id && startStudentTeachingQuiz(id, { forceEnded: isOver })
  }
  const id = record.activityId || record.id
  if (!id) return false
  const type = String(record.type ?? '')
  return showLoaded(isOver ? store.getActivityViewDetails(id, type) : store.getActiveStart(id, type))
}

/** The letters that were chosen, whatever their order: "CA" equals "AC" and "A,C". */
export const isSameChoice = (a = '', b = '') => {
  const simplify = (letters: string) => [...letters.replace(/[^\p{L}\p{N}]/gu, '')].sort().join('')
  return simplify(a) === simplify(b)
}
