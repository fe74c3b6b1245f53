/*
 * Hands a task's files and id to a sheet that Quasar's Dialog plugin puts up; the sheet's code is
 * imported on demand.
 */
import { Dialog } from 'quasar'
import type { TaskDetails } from '@/service/api/taskRecords'
import { lazyDialog } from '@/ui/lazyDialog'

const AttachmentSheet = lazyDialog(() => import('./AttachmentSheet.vue'))

/** Lists a task's attachments over the page. */
export const openAttachments = ({ id, files }: TaskDetails) =>
  Dialog.create({ component: AttachmentSheet, componentProps: { files, taskId: id } })
