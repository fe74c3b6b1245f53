import type { TaskDetails } from '@/service/api/taskRecords'

/** The first of the addresses that a resource may have. */
export const getTaskUrl = ({ attributes }: Pick<TaskDetails, 'attributes'>) => [attributes?.url].flat()[0]
