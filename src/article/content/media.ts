import { getPicture } from '@/ui/pictures/getPicture'
import { isWebUrl } from '@/service/web/addresses'
import { addGifReplayIcon, bindLargeGifLoader, isLargeGifPending, unbindLargeGifLoader } from '@/ui/largeGif'
import { forEachMatch } from '@/ui/forEachMatch'
import { holdPicture } from '@/ui/holdPicture'

export const markVideos = (root: HTMLElement) =>
  forEachMatch(root, '.ebook-card[data-ebook-type="video"]', card => {
    const mark = document.createElement('span')
    mark.className = 'video-mark'
    mark.textContent = '拓展视频'
    card.prepend(mark)
    const video = card.querySelector('video')
    if (video && !video.poster) video.poster = getPicture('defaultcover')
  })

export const addAudioPlayers = (root: HTMLElement) =>
  forEachMatch(root, '.ebook-card[data-ebook-type="audio"]', card => {
    const address = card.dataset.ebookUrl?.replace(/!screenshow$/, '')
    if (!address || !isWebUrl(address)) return
    card.dataset.ebookUrl = address
    const audio = new Audio()
    audio.preload = 'none'
    audio.dataset.resourcesid = card.dataset.ebookResourceid
    audio.src = address
    card.append(audio)
  })

const isGif = (address: string) => /\.gif\b|(type|fmt)=gif/i.test(address)

/** The button lies in the corner of the picture's frame, which must be no wider than the picture. */
function addReplayButton(image: HTMLImageElement) {
  if (image.parentElement?.matches('picture')) return
  const frame = document.createElement('picture')
  image.replaceWith(frame)
  frame.append(image)
  addGifReplayIcon(image)
}

/** GIFs can be played again; large ones wait for a tap. Pictures can't be dragged, as that would end a selection. */
export function preparePictures(root: HTMLElement) {
  forEachMatch<HTMLImageElement>(root, 'img', image => {
    image.draggable = false
    holdPicture(image)
    if (isGif(image.src) && !isLargeGifPending(image)) addReplayButton(image)
  })
  bindLargeGifLoader(root, { onGifLoaded: (image, address) => isGif(address) && addReplayButton(image) })
  return () => unbindLargeGifLoader(root)
}
