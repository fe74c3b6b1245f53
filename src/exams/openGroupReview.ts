import { Dialog } from 'quasar'
import type { GroupTask, TaskGroup } from '@/service/api/teamTasks'
import { lazyDialog } from '@/ui/lazyDialog'

const GroupTaskReviewDialog = lazyDialog(() => import('./groups/GroupTaskReviewDialog.vue'))
const GroupSubmission = lazyDialog(() => import('./groups/GroupSubmission.vue'))

export type ReviewedTask = Pick<GroupTask, 'id' | 'name' | 'rooms' | 'endTime' | 'paperId' | 'maxScore'>
/** A group whose answer is opened. Only those that wait for it can be graded. */
export type ReviewedGroup = Partial<TaskGroup> & { groupId: number; roomId: number; status?: string }

/** Lists what the groups of a task have handed in, to grade it ("review") or only to read it ("view"). */
export const openGroupReview = (task: ReviewedTask, mode: 'review' | 'view') =>
  Dialog.create({ component: GroupTaskReviewDialog, componentProps: { task, mode } })

/** Shows what one group has handed in. */
export const openGroupSubmission = (task: ReviewedTask, group: ReviewedGroup) =>
  Dialog.create({ component: GroupSubmission, componentProps: { task, group, mode: 'view' } })
