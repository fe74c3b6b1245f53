import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import { typesetMath } from './typesetMath'

/** Typesets the formulas that stand in `root` when the calling component appears. */
export function useTypesetMath(root: Readonly<Ref<HTMLElement | null>>) {
  let end = () => {}
  onMounted(() => (end = typesetMath(root.value!.querySelectorAll('.math-tex'))))
  onBeforeUnmount(() => end())
}
