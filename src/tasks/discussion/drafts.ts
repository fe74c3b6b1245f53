import { suppressNetworkReload } from '@/service/network/networkReload'
import { openDeviceDraft } from '@/service/state/deviceDraft'

/** A reply that hasn't been sent. `images` are file keys. */
export interface Draft {
  body: string
  images: string[]
}

/** Where something on this page waits to be sent. */
const waiting = new Set<string>()
let allowReload = () => {}

/**
 * What somebody began to write stays when its editor closes or its page ends, however that came about, and is there when
 * the editor opens again. `place` says what it replies to, or which reply it changes: one that has been changed elsewhere
 * since isn't put back. `stored` is what the platform has.
 */
export function useDraft(place: string, stored: Draft) {
  const device = openDeviceDraft<Draft>('reply', place)
  return {
    draft: device.findWrittenOn(stored),
    /** Without a draft, forgets it. */
    keep(draft?: Draft) {
      allowReload()
      if (draft) device.keep({ base: stored, written: draft })
      else device.drop()
      waiting[draft ? 'add' : 'delete'](place)
      if (waiting.size) allowReload = suppressNetworkReload(() => true)
    },
  }
}
