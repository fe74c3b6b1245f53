import { Dialog } from 'quasar'
import type { GroupTask } from '@/service/api/teamTasks'
import { lazyDialog } from '@/ui/lazyDialog'

const GroupTaskReviewDialog = lazyDialog(() => import('./groups/GroupTaskReviewDialog.vue'))

/** Lists what the groups of a task have handed in, to grade it ("review") or only to read it ("view"). */
export const openGroupReview = (
  task: Pick<GroupTask, 'id' | 'name' | 'rooms' | 'endTime' | 'paperId' | 'maxScore'>,
  mode: 'review' | 'view',
) => Dialog.create({ component: GroupTaskReviewDialog, componentProps: { task, mode } })
