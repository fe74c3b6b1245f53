import { tellFailure } from '@/service/http/failures'
import { getScreenShowUrl } from '@/service/web/imageUrl'
import { settings } from '@/service/settings'

const isAddress = (text: string) => /^([a-z][\w+.-]*:|\.{0,2}\/|static\/)/i.test(text)
const ownFiles = () => new URL(`${settings.cdnOrigin}/files/`, location.href).href

/** Of a picture that is known by its address or by the key of its upload. */
export const getPictureAddress = (image: string) => (isAddress(image) ? image : getScreenShowUrl(image))

/** The server keeps small copies of its pictures; the viewer shows the whole one. */
const getWhole = (image: string) =>
  image.startsWith(ownFiles()) ? image.replace(/!screenshow$/, '') : getPictureAddress(image)

/** Shows pictures over the whole screen, beginning with one of them. `images` are addresses or keys of uploads. */
export function openImageViewer(startIndex: number, images: string[], hasToolbar = true) {
  import('./pictures/imageViewer')
    .then(({ showImages }) => showImages(startIndex, images.map(getWhole), hasToolbar))
    .catch(tellFailure)
}
