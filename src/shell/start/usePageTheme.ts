import { watchEffect } from 'vue'
import { useRoute } from 'vue-router'
import { useGlobalStore } from '@/service/state/globalStore'
import { useDomListener } from '@/ui/useDomListener'

/** Paper is white, and light letters would be faint on it. */
function lightenPaper() {
  const dark = document.querySelectorAll('.read-theme.dark')
  for (const { classList } of dark) classList.remove('dark')
  addEventListener('afterprint', () => dark.forEach(({ classList }) => classList.add('dark')), { once: true })
}

/** Gives the whole page the colours of the open book, so that nothing opens above a dark text in white. */
export function usePageTheme() {
  const route = useRoute()
  const store = useGlobalStore()
  const { classList } = document.documentElement
  watchEffect(onCleanup => {
    if (!/^(Reader|Prepare)/.test(String(route.name))) return
    const classes = ['read-theme', store.resetPageStyle.activeTheme ?? ''].filter(Boolean)
    classList.add(...classes)
    onCleanup(() => classList.remove(...classes))
  })
  useDomListener(window, 'beforeprint', lightenPaper)
}
