import { onBeforeUnmount, onMounted, toValue, type MaybeRefOrGetter } from 'vue'

/** Tells when the text gets longer or shorter: formulas, pictures, task cards and another font size move its blocks. */
export function useTextResize(text: MaybeRefOrGetter<HTMLElement | null>, onResize: () => void) {
  const observer = new ResizeObserver(onResize)
  onMounted(() => {
    const element = toValue(text)
    if (element) observer.observe(element)
  })
  onBeforeUnmount(() => observer.disconnect())
}
