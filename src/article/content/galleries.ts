import { forEachMatch } from '@/ui/forEachMatch'
import { insistOn } from '@/service/web/insistOn'

/** The gallery's captions stand beside it, one for each picture. */
function showCaption(gallery: HTMLElement, index: number) {
  const captions = gallery.nextElementSibling?.querySelectorAll<HTMLElement>('.gallery-name') ?? []
  if (captions.length > 1) captions.forEach((caption, n) => (caption.hidden = n !== index))
}

/** Pictures to leaf through. Until the carousel is there, they are swiped. */
export function startGalleries(root: HTMLElement) {
  const galleries = new Set<HTMLElement>()
  forEachMatch(root, '.swiper-container', gallery => {
    if (gallery.classList.length === 1) return // one that was never finished
    gallery.classList.add('swiper')
    showCaption(gallery, 0)
    galleries.add(gallery)
  })
  if (galleries.size === 0) return

  const cleanUps: (() => void)[] = []
  insistOn(() => import('./startCarousel'))
    .then(({ startCarousel }) => {
      for (const gallery of galleries)
        cleanUps.push(startCarousel(gallery, index => showCaption(gallery, index)))
    })
    .catch(() => {})
  return () => {
    galleries.clear()
    cleanUps.forEach(cleanUp => cleanUp())
  }
}
