import { onBeforeUnmount, onMounted, ref } from 'vue'

/** Whether to hint that more settings follow below: soon after opening, for 5 s or until the first scroll. */
export function useMoreHint(getArea: () => HTMLElement | null | undefined) {
  const isHinted = ref(false)
  const endHint = () => {
    clearTimeout(timer)
    isHinted.value = false
  }
  let timer: ReturnType<typeof setTimeout>
  onMounted(() => {
    timer = setTimeout(() => {
      const area = getArea()
      isHinted.value = !!area && area.scrollTop === 0 && area.scrollHeight > area.clientHeight
      timer = setTimeout(endHint, 5000)
    }, 500)
  })
  onBeforeUnmount(endHint)

  function scrollToEnd() {
    const area = getArea()
    area?.scrollTo({ top: area.scrollHeight, behavior: 'smooth' })
    endHint()
  }
  return { isHinted, endHint, scrollToEnd }
}
