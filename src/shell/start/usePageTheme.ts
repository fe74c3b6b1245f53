import { onUnmounted, watch } from 'vue'
import { useReadTheme } from '@/service/nav/useReadTheme'

/** Gives the whole page the colours of the open book, so that nothing opens above a dark text in white. */
export function usePageTheme() {
  const { classList } = document.documentElement
  let classes: string[] = []
  function change(next: string[]) {
    classList.remove(...classes)
    classList.add(...(classes = next))
  }
  watch(useReadTheme(), next => change(next.flatMap(name => name || [])), { immediate: true })
  onUnmounted(() => change([]))
}
