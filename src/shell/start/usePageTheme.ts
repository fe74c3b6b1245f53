import { onUnmounted, watch } from 'vue'
import { useReadTheme } from '@/service/nav/useReadTheme'
import { useDomListener } from '@/ui/useDomListener'

/** Paper is white, and light letters would be faint on it. */
function lightenPaper() {
  const dark = document.querySelectorAll('.read-theme.dark')
  for (const { classList } of dark) classList.remove('dark')
  addEventListener('afterprint', () => dark.forEach(({ classList }) => classList.add('dark')), { once: true })
}

/** Gives the whole page the colours of the open book, so that nothing opens above a dark text in white. */
export function usePageTheme() {
  const { classList } = document.documentElement
  let classes: string[] = []
  function change(next: string[]) {
    classList.remove(...classes)
    classList.add(...(classes = next))
  }
  watch(useReadTheme(), next => change(next.flatMap(name => name || [])), { immediate: true })
  useDomListener(window, 'beforeprint', lightenPaper)
  onUnmounted(() => change([]))
}
