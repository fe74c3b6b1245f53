/** Pages that always fill their window would grow with their frame for ever. */
const MOST_STEPS = 5
/** Other sites' pages don't tell how tall they are. Most fit in here. */
const UNKNOWN_HEIGHT = 'min(640px, 80vh)'

/** Makes a frame tall enough for the page that it loads, also when that grows or the frame gets narrower. */
export function fitFrame(frame: HTMLIFrameElement) {
  frame.addEventListener('load', () => {
    const page = frame.contentDocument?.documentElement
    if (!page) {
      frame.style.height = UNKNOWN_HEIGHT
      return
    }
    let width = 0
    let steps = 0
    function fit() {
      if (frame.clientWidth !== width) {
        width = frame.clientWidth
        steps = 0
        frame.style.height = ''
      }
      if (page!.scrollHeight > frame.clientHeight && steps++ < MOST_STEPS)
        frame.style.height = `${page!.scrollHeight}px`
    }
    // the frame's own observer ends with its page
    const { ResizeObserver } = frame.contentWindow as Window & typeof globalThis
    const observer = new ResizeObserver(fit)
    observer.observe(page)
    observer.observe(frame.contentDocument!.body)
  })
}
