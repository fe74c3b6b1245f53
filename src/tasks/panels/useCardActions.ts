/*
 * Carries out what a tap on a card's button asks for. `act` sends each action its way: opening and
 * downloading share `open`, reminding goes to the server, and the completion views are left to the
 * caller's `showCompletion`. `open` also notes the item in `current`, which is how `downloading`
 * can name the one whose file is on its way. It must be called during setup, because it reads the
 * route.
 */
import { Dialog, Notify } from 'quasar'
import { computed, shallowRef, type ComputedRef } from 'vue'
import { useRoute } from 'vue-router'
import type { TaskDetails } from '@/service/api/taskRecords'
import { remindTask } from '@/service/api/tasks'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import { useGlobalStore } from '@/service/state/globalStore'
import { jumpToTask } from '../opener/jumpToTask'
import { openAttachments } from '../card/openAttachments'
import { fetchListedTask } from '../fetchTaskToOpen'
import { openOnce } from '../openOnce'
import { useTaskOpener } from '../useTaskOpener'
import { lazyDialog } from '@/ui/lazyDialog'
import type { CardAction, PanelView } from './cardActions'

const StatisticsSheet = lazyDialog(() => import('../teaching/statistics/StatisticsSheet.vue'))

/** What the buttons of a panel's cards do. */
export function useCardActions(view: ComputedRef<PanelView>) {
  const store = useGlobalStore()
  const bookId = String(useRoute().params.bookId)
  const { blockIfRoomEnded } = useSemesterEndedGuard()

  /** The one that was opened last. */
  const current = shallowRef<TaskDetails>()
  // Read once, not followed: the opener and the fetching below stay with the mode that held at
  // setup.
  const { isAuthor, isPreparing } = view.value
  const opener = useTaskOpener({ isAuthor, isPreview: isPreparing })

  function open(item: TaskDetails, kind: '' | 'down') {
    if (item.isInvalid) return Notify.create({ type: 'negative', message: item.invalidMessage })
    return openOnce(item, kind, async () => {
      current.value = item
      // An item without `taskType` is a plain resource and is opened from the record at hand; a
      // task is fetched first, and nothing opens if that yields none.
      if (!item.taskType) return kind ? opener.downloadOwnFile(item) : opener.openResource(item)
      const task = await fetchListedTask(item, isPreparing ? 'prepare' : 'read')
      if (task) await opener.gotoTaskComplete(task, kind)
    })
  }

  let isReminding = false
  async function remind({ id, studentCompleteCount, studentCount }: TaskDetails) {
    const { roomId } = store
    if (isReminding || blockIfRoomEnded(roomId, '催交')) return
    if (studentCompleteCount === studentCount) {
      Notify.create({ type: 'warning', message: '所有同学均已提交作业，无需催交。' })
      return
    }
    // Set until the answer is in, so a second tap meanwhile sends nothing. A failed request
    // becomes undefined, so the flag is cleared then too.
    isReminding = true
    const answer = await remindTask({ taskId: id!, roomId }).catch(() => undefined)
    isReminding = false
    if (answer?.status === 200) Notify.create({ type: 'positive', message: '催交成功' })
  }

  return {
    act(
      item: TaskDetails,
      does: CardAction['does'],
      showCompletion: (request: 'classify' | 'marking' | 'record') => void,
    ) {
      switch (does) {
        case 'open':
          return open(item, '')
        case 'download':
          return open(item, 'down')
        case 'attachments':
          return openAttachments(item)
        case 'remind':
          return remind(item)
        case 'statistics':
          return Dialog.create({ component: StatisticsSheet, componentProps: { task: item } })
        default:
          // Just `classify`, `marking` and `record` are left here, which the type of
          // `showCompletion` relies on.
          return showCompletion(does)
      }
    },
    jump: (item: TaskDetails) => jumpToTask(item, bookId),
    /** The item whose file is on its way. */
    downloading: computed(() => (opener.isDownloading.value ? current.value : undefined)),
  }
}
