import type { TaskDetails } from '@/service/api/taskRecords'

/** Programs to write and works to hand in, unless they happen on a page elsewhere. */
export const isPractice = ({
  taskType,
  taskSubType,
  foreignUrl,
}: Pick<TaskDetails, 'taskType' | 'taskSubType' | 'foreignUrl'>) =>
  taskType === 'code' && !foreignUrl && (taskSubType === 'code_program' || taskSubType === 'code_artifact')
