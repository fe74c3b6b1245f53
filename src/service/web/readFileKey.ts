import { decodeText } from './decodeText'

/** Old notes name their pictures by address instead of by key. */
export function readFileKey(image: string) {
  const [, path] = /\/files\/([^?#]+?)(?:!\w+)?(?:[?#]|$)/.exec(image) ?? []
  return path ? decodeText(path) : image
}
