import { tryLater } from '@/service/http/tryLater'

const missed = new WeakSet<HTMLImageElement>()

function load(image: HTMLImageElement, address: string) {
  image.src = address
  return new Promise<boolean>(resolve => {
    image.addEventListener('load', () => resolve(true), { once: true })
    image.addEventListener('error', () => resolve(false), { once: true })
  })
}

/** Browsers ask only once for a picture: on a bad line a text or a question would go without it. */
export const watchMissingPictures = () =>
  addEventListener(
    'error',
    ({ target: image }) => {
      if (!(image instanceof HTMLImageElement) || missed.has(image)) return
      missed.add(image)
      const { src } = image
      tryLater(async () => !image.isConnected || image.src !== src || load(image, src))
    },
    true, // it doesn't bubble
  )
