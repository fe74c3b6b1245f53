import { Notify } from 'quasar'
import { computed, ref, shallowRef, type Ref } from 'vue'
import { useConfirm } from '@/service/forms/useConfirm'
import type { Id } from '@/service/http/apiTypes'
import { useFormDraft } from '@/ui/forms/useFormDraft'

const copy = <T>(value: T) => JSON.parse(JSON.stringify(value)) as T

/**
 * The form for what is handed in and may be changed later. The platform has `stored`, which others may change meanwhile,
 * or the same person on another device. `kind` and `id` name the work on the device, `describe` tells what makes it up, and
 * `isGivenUp` whether whoever leaves the form has agreed to lose what isn't handed in.
 */
export function useHandInForm<Work extends object>(
  kind: string,
  id: Id,
  stored: Readonly<Ref<Work>>,
  describe: (work: Work) => string,
  isGivenUp: () => boolean,
) {
  const isSame = (one: Work, other: Work) => describe(one) === describe(other)
  const written = ref(copy(stored.value)) as Ref<Work>
  /** What the platform had when the writing began. */
  const base = shallowRef(stored.value)
  const isTouched = computed(() => !isSame(written.value, base.value))
  /** What the platform has isn't what the writing began from. */
  const isOvertaken = computed(() => isTouched.value && !isSame(stored.value, base.value))

  const draft = useFormDraft<Work>(
    () => (isTouched.value ? { base: base.value, written: written.value } : undefined),
    isGivenUp,
  )

  /** What the platform has takes the place of all that was written. */
  function layIn() {
    written.value = copy(stored.value)
    base.value = stored.value
    draft.forget()
  }

  const confirm = useConfirm()
  return {
    written,
    isTouched,
    isOvertaken,
    layIn,
    /** To call with what the platform has at hand. */
    begin() {
      const found = draft.open(kind, id).find()
      const left = found && !isSame(found.written, stored.value) ? found : undefined
      written.value = left?.written ?? copy(stored.value)
      base.value = left?.base ?? stored.value
    },
    /** After a new look at the platform: whether the form is to go out, or is there already. */
    async choose(): Promise<'send' | 'there' | 'stay'> {
      if (isSame(stored.value, base.value)) return 'send'
      if (!isTouched.value) {
        layIn()
        Notify.create({ type: 'warning', message: '已有更新的提交，请查看后再提交' })
        return 'stay'
      }
      if (isSame(written.value, stored.value)) return 'there'
      const question = '已在别处提交了新的内容，继续提交会替换它。'
      return (await confirm(question, { label: '继续提交' })) ? 'send' : 'stay'
    },
  }
}
