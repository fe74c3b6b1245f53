import { onBeforeUnmount } from 'vue'
import type { Id } from '@/service/http/apiTypes'
import { openDeviceDraft, type DeviceDraft } from '@/service/state/deviceDraft'
import { useKeeping } from '../useKeeping'

/**
 * Keeps on the device what stands in a form, for a page that ends without a word, and for a form that goes without a question,
 * as with a session that has ended. `read` gives what the platform doesn't have yet, if there is anything; `isGivenUp` tells
 * whether whoever leaves has agreed to lose it.
 */
export function useFormDraft<Written, Base = Written>(
  read: () => DeviceDraft<Written, Base> | undefined,
  isGivenUp = () => true,
) {
  let place: ReturnType<typeof openDeviceDraft<Written, Base>> | undefined
  const forget = () => place?.drop()
  /** What the device keeps may also come from another tab, which has the form open, too. */
  let isOwn = false
  function keep() {
    const draft = read()
    if (draft) place?.keep(draft)
    else if (isOwn) forget()
    isOwn = !!draft
  }
  useKeeping(keep)
  onBeforeUnmount(() => {
    const draft = isGivenUp() ? undefined : read()
    if (draft) place?.keep(draft)
    else forget()
  })

  return {
    /** To call with what the platform has at hand: until then an ended page's words stay where they are. */
    open: (kind: string, id: Id) => (place = openDeviceDraft<Written, Base>(kind, id)),
    forget,
  }
}
