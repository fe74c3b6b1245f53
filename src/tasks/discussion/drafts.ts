import { suppressNetworkReload } from '@/service/network/networkReload'
import { useUserStore } from '@/service/state/userStore'

/** A reply that hasn't been sent. `images` are file keys. */
export interface Draft {
  body: string
  images: string[]
}

const drafts = new Map<string, Draft>()
let allowReload = () => {}

/**
 * What somebody began to write stays when its editor closes, however that came about, and is there when it opens again.
 * `place` says what it replies to, or which reply it changes.
 */
export function useDraft(place: string) {
  const key = `${useUserStore().userInfo.id}:${place}`
  return {
    draft: drafts.get(key),
    /** Without a draft, forgets it. */
    keep(draft?: Draft) {
      allowReload()
      if (draft) drafts.set(key, draft)
      else drafts.delete(key)
      if (drafts.size) allowReload = suppressNetworkReload(() => true)
    },
  }
}
