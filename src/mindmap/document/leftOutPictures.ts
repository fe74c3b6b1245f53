import { markText } from './markMap'

/** A map's pictures stand in it, and make up nearly all of its size. */
const PICTURE = /data:image\/[\w.+-]+;base64,[\w+/=]+/g
const NAME = /left-out:\d+-\d+-\d+/g
const nameOf = (picture: string) => `left-out:${markText(picture).replaceAll(' ', '-')}`

/** Names stand for the pictures of a map that is written as text. */
export const leaveOutPictures = (map: string) => map.replace(PICTURE, nameOf)

export const lacksPictures = (map: string) => map.search(NAME) >= 0

/** Takes them from another text that has them. `onMissing` is called for each that it hasn't. */
export function putPicturesBack(map: string, source: string, onMissing: () => void) {
  const pictures = new Map(source.match(PICTURE)?.map(picture => [nameOf(picture), picture]))
  return map.replace(NAME, name => pictures.get(name) ?? (onMissing(), ''))
}
