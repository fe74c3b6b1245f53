import { Dialog } from 'quasar'
import { lazyDialog } from '@/ui/lazyDialog'

const RandomGrouping = lazyDialog(() => import('./RandomGrouping.vue'))

/**
 * Asks into how many groups each class is to be split, shows how its students will be spread, and then runs `start`,
 * which tells whether the task has begun.
 */
export const openRandomGrouping = (componentProps: {
  roomIds: number[]
  /** Else they are looked up among those of the open book. */
  rooms?: { id: number; name?: string }[]
  /** Proposed at first. */
  groupsPerRoom?: number
  /** Hears of the number that was chosen. */
  onChosen?: (groupsPerRoom: number) => void
  start: (groupsPerRoom: number) => Promise<boolean>
}) => Dialog.create({ component: RandomGrouping, componentProps })
