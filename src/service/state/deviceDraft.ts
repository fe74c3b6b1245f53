import type { Id } from '../http/apiTypes'
import { persist, readStored } from './persist'
import { useUserStore } from './userStore'

/** What the platform may not have yet, and what it had when that was begun. */
export interface DeviceDraft<Written, Base = Written> {
  base: Base
  written: Written
}

/**
 * The place on the device for what the signed-in user writes in one thing (`kind` and `id`), until the platform has it:
 * phones end pages without a word. Nobody else who signs in here gets to see it.
 */
export function openDeviceDraft<Written, Base = Written>(kind: string, id: Id) {
  const key = [kind, useUserStore().userInfo.id, id].join('_')
  const find = () => readStored<DeviceDraft<Written, Base> | null>(key, null)
  return {
    find,
    /** What was written, unless the platform has something else than `base` by now. */
    findWrittenOn(base: Base) {
      const left = find()
      return left && JSON.stringify(left.base) === JSON.stringify(base) ? left.written : undefined
    },
    keep: (draft: DeviceDraft<Written, Base>) => persist(key, JSON.stringify(draft)),
    drop: () => persist(key, null),
  }
}
