/** Tells when blocks of the text get longer or shorter. In columns its own box never does. Returns the way to stop. */
export function watchBlockSizes(text: HTMLElement, onResize: () => void) {
  const sizes = new ResizeObserver(onResize)
  const observe = (node: Node) => node instanceof Element && sizes.observe(node)
  const blocks = new MutationObserver(changes =>
    changes.forEach(({ addedNodes }) => addedNodes.forEach(observe)),
  )
  text.childNodes.forEach(observe)
  blocks.observe(text, { childList: true })
  return () => {
    sizes.disconnect()
    blocks.disconnect()
  }
}
