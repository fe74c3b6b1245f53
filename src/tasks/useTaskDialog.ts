import { ref, shallowRef } from 'vue'
import type { TaskDetails } from './taskRecords'

const isTaskOpen = ref(false)
const isClassroom = ref(false)
const taskDetails = shallowRef<TaskDetails>({})
const paperResult = shallowRef<Record<string, unknown>>({})
const centerDialogVisible = ref(false)

/** The one task or activity that the application shows in a dialog. */
export const useTaskDialog = () => ({
  isTaskOpen,
  /** The open task came from the live classroom. */
  isClassroom,
  taskDetails,
  /** The answer sheet that the paper components show. */
  paperResult,
  centerDialogVisible,
})
