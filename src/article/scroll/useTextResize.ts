import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/** Tells when the text gets longer or shorter: formulas, pictures, task cards and another font size move its blocks. */
export function useTextResize(text: Readonly<Ref<HTMLElement | null>>, onResize: () => void) {
  const observer = new ResizeObserver(onResize)
  onMounted(() => text.value && observer.observe(text.value))
  onBeforeUnmount(() => observer.disconnect())
}
