import { watch, type Ref } from 'vue'
import { lockPaste } from '@/editor/lockPaste'

/** Some teachers want answers typed: nothing can be pasted into the fields within `element` while it `isLocked`. */
export function useLockedPaste(
  element: Readonly<Ref<HTMLElement | null>>,
  isLocked: () => boolean | undefined,
) {
  watch(
    [element, isLocked],
    ([fields, isOn], _, onCleanup) => {
      if (fields && isOn) onCleanup(lockPaste(fields))
    },
    { flush: 'post' },
  )
}
