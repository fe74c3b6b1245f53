import type { Id } from '../http/apiTypes'
import { getPageOwner } from '../session/pageOwner'
import { persist, readStored } from './persist'

/** What the platform may not have yet, and what it had when that was begun. */
export interface DeviceDraft<Written, Base = Written> {
  base: Base
  written: Written
}

/** Leaves out the pictures of a text that are still on their way to the platform. Their places tell of them. */
const dropPictures = (draft: string) =>
  draft.replace(/<img[^>]*? src=\\+"data:[^>]*>/g, '［图片没有上传完，请重新添加］')

/**
 * The place on the device for what the page's owner writes in one thing (`kind` and `id`), until the platform has it:
 * phones end pages without a word. Nobody else who signs in here gets to see it. What a guest writes stays with the tab, and
 * goes with whoever signs in there. `lighten` says what is left of a draft for which there is no room: pictures may need
 * all that there is.
 */
export function openDeviceDraft<Written, Base = Written>(kind: string, id: Id, lighten = dropPictures) {
  type Draft = DeviceDraft<Written, Base>
  const getKey = (owner: Id = 'guest') => [kind, owner, id].join('_')
  /** Whose draft it is. What a guest drops may hide one of the person who has signed in since. */
  let owner = getPageOwner()
  const find = () => {
    owner = getPageOwner()
    return (
      (owner && readStored<Draft | null>(getKey(owner), null)) ||
      readStored<Draft | null>(getKey(), null, sessionStorage)
    )
  }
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
      owner = getPageOwner()
      const write = (text: string) =>
        owner ? persist(getKey(owner), text) : persist(getKey(), text, sessionStorage)
      if (!write(text)) write(lighten(text))
      if (owner) dropGuests()
    },
    drop() {
      if (owner) persist(getKey(owner), null)
      dropGuests()
    },
  }
}
