import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/** A list that is shown anew stands where it was left. `top` outlives it, px. */
export function useKeptScroll(list: Readonly<Ref<HTMLElement | null>>, top: Ref<number>) {
  onMounted(() => (list.value!.scrollTop = top.value))
  onBeforeUnmount(() => (top.value = list.value!.scrollTop))
}
