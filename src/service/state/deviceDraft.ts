import type { Id } from '../http/apiTypes'
import { persist, readStored } from './persist'
import { useUserStore } from './userStore'

/** What the platform may not have yet, and what it had when that was begun. */
export interface DeviceDraft<Written, Base = Written> {
  base: Base
  written: Written
}

/**
 * The place on the device for what the page's owner writes in one thing (`kind` and `id`), until the platform has it:
 * phones end pages without a word. Nobody else who signs in here gets to see it. What a guest writes stays with the tab, and
 * goes with whoever signs in there.
 */
export function openDeviceDraft<Written, Base = Written>(kind: string, id: Id) {
  type Draft = DeviceDraft<Written, Base>
  const user = useUserStore()
  const getKey = (owner: Id = 'guest') => [kind, owner, id].join('_')
  const find = () =>
    (user.ownerId && readStored<Draft | null>(getKey(user.ownerId), null)) ||
    readStored<Draft | null>(getKey(), null, sessionStorage)
  const dropGuests = () => persist(getKey(), null, sessionStorage)
  return {
    find,
    /** What was written, unless the platform has something else than `base` by now. */
    findWrittenOn(base: Base) {
      const left = find()
      return left && JSON.stringify(left.base) === JSON.stringify(base) ? left.written : undefined
    },
    keep(draft: Draft) {
      const text = JSON.stringify(draft)
      if (!user.ownerId) return persist(getKey(), text, sessionStorage)
      persist(getKey(user.ownerId), text)
      dropGuests()
    },
    drop() {
      if (user.ownerId) persist(getKey(user.ownerId), null)
      dropGuests()
    },
  }
}
