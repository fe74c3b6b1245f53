import { onBeforeUnmount, ref } from 'vue'
import { finishDialog } from '@/editor/finishDialog'
import type { PaperResult, TaskDetails } from '@/service/api/taskRecords'

const isTaskOpen = ref(false)
const isClassroom = ref(false)
const centerDialogVisible = ref(false)
const taskDetails = ref<TaskDetails>({})
const paperResult = ref<PaperResult>()

/** Shows a task, resource or classroom activity in the dialog that fits it, a teacher's with a student's answers. */
function openTaskDialog(record: TaskDetails, result?: PaperResult) {
  if (record.type) isClassroom.value = true
  isTaskOpen.value = true
  centerDialogVisible.value = true
  taskDetails.value = record // not a copy: what a dialog changes shows where the record came from
  paperResult.value = result
}
function closeTaskDialog() {
  isTaskOpen.value = false
  isClassroom.value = false
  centerDialogVisible.value = false
}

/** Of those who write in the open task. */
const questions = new Set<() => Promise<boolean>>()
/** For what is written in the open task: `mayLeave` saves it or asks, before another task takes its place. */
export function askBeforeClosing(mayLeave: () => Promise<boolean>) {
  questions.add(mayLeave)
  onBeforeUnmount(() => questions.delete(mayLeave))
}
/** False when the user stays with the task. */
async function leaveTask() {
  if (isTaskOpen.value) finishDialog() // what is written there isn't given up without a question either
  for (const mayLeave of questions) if (!(await mayLeave())) return false
  closeTaskDialog()
  return true
}

/** The one task or activity that the application shows in a dialog. Record and answers stay after closing. */
export const useTaskDialog = () => ({
  isTaskOpen,
  /** The open task came from the live classroom. */
  isClassroom,
  taskDetails,
  /** The answer sheet that the paper components show. */
  paperResult,
  /** An exam that hasn't begun says so while this is true. */
  centerDialogVisible,
  openTaskDialog,
  closeTaskDialog,
  leaveTask,
})
