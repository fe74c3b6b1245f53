import { tellFailure } from '@/service/http/failures'
import { getPictureAddress } from '@/service/web/imageUrl'
import { settings } from '@/service/settings'

const ownFiles = () => new URL(`${settings.cdnOrigin}/files/`, location.href).href

/** The server keeps small copies of its pictures; the viewer shows the whole one. */
const getWhole = (image: string) =>
  image.startsWith(ownFiles()) ? image.replace(/!screenshow$/, '') : getPictureAddress(image)

/** Shows pictures over the whole screen, beginning with one of them. `images` are addresses or keys of uploads. */
export function openImageViewer(startIndex: number, images: string[], hasToolbar = true) {
  import('./pictures/imageViewer')
    .then(({ showImages }) => showImages(startIndex, images.map(getWhole), hasToolbar))
    .catch(tellFailure)
}
