import { computed, onBeforeUnmount, ref, shallowRef, type Ref } from 'vue'
import type { Appendix } from '@/editor/AddAppendix.vue'
import type { Id } from '@/service/http/apiTypes'
import { openDeviceDraft } from '@/service/state/deviceDraft'
import { useWhenHidden } from '@/ui/useWhenHidden'

/** What a member hands in for the group. */
export interface GroupWork {
  content: string
  files: Appendix[]
}

export const isSameWork = (one: GroupWork, other: GroupWork) =>
  one.content.trim() === other.content.trim() &&
  String(one.files.map(({ fileKey }) => fileKey)) === String(other.files.map(({ fileKey }) => fileKey))

/**
 * The form for a group's work, of which the platform has `stored`. Other members, or the same one on another device, may
 * hand in something else meanwhile.
 */
export function useGroupForm(id: Id, stored: Readonly<Ref<GroupWork>>) {
  const written = ref({ ...stored.value })
  /** What the platform had when the writing began. */
  const base = shallowRef(stored.value)
  const isTouched = computed(() => !isSameWork(written.value, base.value))

  const draft = openDeviceDraft<GroupWork>('groupWork', id)
  /** What an ended page had left on the device, until it is laid in. */
  let left = draft.find()
  const forget = () => left || draft.drop()
  useWhenHidden(() => (isTouched.value ? draft.keep({ base: base.value, written: written.value }) : forget()))
  onBeforeUnmount(forget) // who closes the form has been asked

  /** What the platform has takes the place of all that was written. */
  function layIn() {
    written.value = { ...stored.value }
    base.value = stored.value
    forget()
  }
  return {
    written,
    isTouched,
    /** What the platform has isn't what the writing began from. */
    isOvertaken: computed(() => isTouched.value && !isSameWork(stored.value, base.value)),
    layIn,
    /** To call with the platform's answer at hand. */
    begin() {
      const found = left
      left = null
      layIn()
      if (!found || isSameWork(found.written, stored.value)) return
      written.value = found.written
      base.value = found.base
    },
  }
}
