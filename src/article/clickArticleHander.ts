/*
 * Decides what a click in an article's text does, from one listener on its body. Links to places
 * in the text come first, then parts of the text that handle clicks themselves are left alone, and
 * after that the first matching kind of media wins: GIF replay, sound, video, simulation, picture.
 * Media are recognised by classes and data attributes in the stored markup, which also carry the
 * addresses and ids that the players and dialogs need.
 */
import { Notify } from 'quasar'
import { isH5Allowed } from '@/service/guards/isH5Allowed'
import type { Id } from '@/service/http/apiTypes'
import { platformFlags } from '@/service/native/platformFlags'
import { unfold } from '@/service/nav/unfold'
import { decodeText } from '@/service/web/decodeText'
import { isWebUrl } from '@/service/web/addresses'
import { useTaskDialog } from '@/tasks/useTaskDialog'
import { getGifSource, isLargeGifPending } from '@/ui/largeGif'
import { toggleAudio } from './helpers/toggleAudio'
import { selectTextParts } from './textParts'
import { openImageViewer } from '@/media/openImageViewer'
import { previewVideo } from '@/media/previewVideo'

/** Signs, and pictures that belong to a card: nobody looks at them on their own. */
const SIGNS = [
  '.icon-img, .refresh-img, .tip-icon > img, .video-wrap > img',
  '.ebook-card > img, .ebook-card > * > img, .ebook-card > * > * > img',
].join()

/**
 * Used both for the clicked picture and for the list shown around it, so a picture that opens is
 * sure to be in that list.
 */
const isContentPicture = (image: HTMLImageElement) =>
  !image.matches(SIGNS) && !image.closest(selectTextParts()) && !isLargeGifPending(image)

function openPicture(image: HTMLImageElement, body: Element) {
  const pictures = [...body.querySelectorAll('img')].filter(isContentPicture)
  // Repeated pictures share one entry, and a click on any of them opens at that entry. The list
  // and the lookup must both use getGifSource, or the index could be -1.
  const addresses = [...new Set(pictures.map(getGifSource))]
  openImageViewer(addresses.indexOf(getGifSource(image)), addresses)
}

function replayGif(icon: Element) {
  const gif = icon.parentElement!.querySelector<HTMLImageElement>('img:not(.refresh-img)')!
  // Read before it is emptied: setting the address anew is what makes the animation start from its
  // first frame.
  const { src } = gif
  gif.src = ''
  gif.src = src
}

async function openSimulation(card: HTMLElement, bookId: Id) {
  const { ebookUrl: url, ebookName: name, ebookResourceid: resourceid, ebookThirdid: thirdid } = card.dataset
  if (!url || !name || !isWebUrl(url)) return
  // The question costs a request, so it is asked just in the phone app, for a card with a resource
  // id and no third id. Otherwise the dialog opens without waiting.
  const needsCheck = platformFlags.isNativeMobile && !thirdid && resourceid
  if (needsCheck && !(await isH5Allowed({ bookId, resourceId: resourceid }))) return
  useTaskDialog().openTaskDialog({ name, attributes: { subtype: 'code_h5', url, resourceid, thirdid } })
}

/** The place in a text to which a link leads: its id, or the name of an old anchor. */
function findPlace({ hash }: HTMLAnchorElement, body: Element) {
  // Decoded first, then escaped: "#n6.24" looks for n6.24 with its dot taken literally. A bare "#"
  // gives an empty name and so no place.
  const name = CSS.escape(decodeText(hash.slice(1)))
  return name ? body.querySelector<HTMLElement>(`[id="${name}"], a[name="${name}"]`) : null
}

/**
 * Bound to an article's body: what its pictures, sounds, videos and simulations do when they are clicked, and links to
 * places in the same text.
 */
export function clickArticleHander(
  event: MouseEvent,
  bookId: Id,
  followLink: (place: HTMLElement, link: HTMLElement) => unknown = place => unfold(place).scrollIntoView(),
) {
  const target = event.target as HTMLElement
  // Uses closest because the click may land on something inside the link. Addresses that begin
  // with "#/" are routes and keep their usual effect.
  const link = target.closest<HTMLAnchorElement>('a[href^="#"]:not([href^="#/"])')
  if (link) {
    event.preventDefault() // the address belongs to the router
    const place = findPlace(link, event.currentTarget as Element)
    if (place) followLink(place, link)
    else if (link.hash)
      Notify.create({ type: 'warning', message: '文中找不到链接指向的内容', position: 'top' })
    return
  }
  // Stands after the links, so that links inside these parts still work.
  if (target.closest(selectTextParts())) return
  const sound = target.closest('.ebook-card[data-ebook-type="audio"]')
  const video = target.closest('.video-wrap')

  if (target.matches('.refresh-img')) {
    event.stopPropagation()
    replayGif(target)
  } else if (sound) toggleAudio(sound)
  else if (video) {
    const { ebookResourceid: resourceId, ebookUrl: url } = video.parentElement!.dataset
    void previewVideo({ resourceId, url, poster: video.querySelector('video')?.poster, bookId })
  } else if (target.parentElement?.dataset.ebookSubtype === 'code_h5')
    void openSimulation(target.parentElement, bookId)
  else if (target instanceof HTMLImageElement && isContentPicture(target))
    openPicture(target, event.currentTarget as Element)
}
