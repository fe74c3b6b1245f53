import { apiBaseUrl } from '../http/serverOrigin'
import { settings } from '../settings'
import { encodeKey } from './encodeKey'

/** The sizes that the file server keeps of a picture: as uploaded, for covers and lists, for avatars. */
export type ImageStyle = 'Original' | 'ScreenShow' | 'LargeAvatar'

/** The address of an uploaded picture; without a key that of the style's placeholder. */
export function buildImageUrl(key?: string | null, imageStyle: ImageStyle = 'Original') {
  const style = imageStyle.toLowerCase()
  if (!key) return `${settings.fileServerOrigin}/${style}/`
  return `${settings.cdnOrigin}/files/${encodeKey(key)}${style === 'original' ? '' : `!${style}`}`
}

export const getCoverUrl = (key?: string | null) =>
  key ? buildImageUrl(key, 'ScreenShow') : `${settings.fileServerOrigin}/largecover/`
export const getScreenShowUrl = (key?: string | null) => buildImageUrl(key, 'ScreenShow')
export const getAvatarUrl = (key?: string | null) => buildImageUrl(key, 'LargeAvatar')
export const getOriginalImageUrl = (key?: string | null) => buildImageUrl(key, 'Original')

const isAddress = (text: string) => /^([a-z][\w+.-]*:|\.{0,2}\/|static\/)/i.test(text)

/** Of a picture that is known by its address or by the key of its upload. */
export const getPictureAddress = (image: string) => (isAddress(image) ? image : getScreenShowUrl(image))

/** The address of a picture that shows `text` as a QR code. */
export const getQrcodeUrl = (text: string) => `${apiBaseUrl()}/qrcode?text=${encodeURIComponent(text)}`

/** A slide of a courseware lies by its key at the delivery host's root. */
export const getSlideUrl = (key: string) => `${settings.cdnOrigin}/${encodeKey(key)}`
