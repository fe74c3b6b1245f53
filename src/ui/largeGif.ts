import './largeGif.css'
import replayIcon from './replay.svg'

/**
 * A large GIF first shows a still picture: class "large-gif", with the moving one's address in `data-full-gif`.
 * `data-gif-loaded` says "true" once that has taken its place.
 */
export const isLargeGifPending = (image: HTMLImageElement) =>
  image.matches('.large-gif[data-full-gif]:not([data-gif-loaded="true"])')

/** The address of the picture as the user last saw it. */
export function getGifSource(image: HTMLImageElement | null | undefined) {
  if (!image) return ''
  const isLoaded = image.matches('.large-gif[data-gif-loaded="true"]')
  return (isLoaded && image.dataset.fullGif) || image.src
}

/** Puts a button over a GIF that whoever handles the article's clicks takes as "play again". */
export function addGifReplayIcon(image: HTMLImageElement) {
  const frame = image.parentElement
  if (!frame || frame.querySelector('.refresh-img')) return
  const icon = new Image()
  icon.className = 'refresh-img'
  icon.src = replayIcon
  icon.title = '重新播放'
  frame.style.position = 'relative'
  frame.append(icon)
}

const loaders = new WeakMap<Element, (event: Event) => void>()

/** The first tap on a large GIF sets it going and does nothing else. Binding again replaces the former binding. */
export function bindLargeGifLoader(
  container: Element,
  { onGifLoaded }: { onGifLoaded?: (image: HTMLImageElement, source: string) => void } = {},
) {
  unbindLargeGifLoader(container)
  const load = (event: Event) => {
    const image = (event.target as Element).closest<HTMLImageElement>('img.large-gif')
    const source = image?.dataset.fullGif
    if (!image || !source || !isLargeGifPending(image)) return
    event.stopPropagation()
    event.preventDefault()
    image.src = source
    image.dataset.gifLoaded = 'true'
    onGifLoaded?.(image, source)
  }
  container.addEventListener('click', load, { capture: true }) // before the article's own click handler
  loaders.set(container, load)
}

export function unbindLargeGifLoader(container: Element) {
  const load = loaders.get(container)
  if (load) container.removeEventListener('click', load, { capture: true })
  loaders.delete(container)
}
