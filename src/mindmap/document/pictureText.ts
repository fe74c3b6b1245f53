import { getPictureAddress } from '@/service/web/imageUrl'
import { readFileKey } from '@/service/web/readFileKey'
import { drawSmaller } from './drawSmaller'

/** Pictures show at 50 px; larger ones would swell the stored map and every step that can be undone. */
const LONGEST_SIDE = 200

async function readPicture(key: string) {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  const address = getPictureAddress(readFileKey(key))
  // a kept copy may forbid reading it
  image.src = `${address}${address.includes('?') ? '&' : '?'}v=${Math.random()}`
  await image.decode()
  return drawSmaller(image, LONGEST_SIDE)
}

const escapeHtml = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('\n', '<br>')

/** Made for a light ground. On a dark one the words are drawn in another. */
export const WORDS_COLOR = 'rgb(26, 26, 26)'
const WORDS_STYLE =
  `color: ${WORDS_COLOR}; font-family: 微软雅黑, Microsoft YaHei; font-size: 14px; font-weight: normal; ` +
  'font-style: normal; text-decoration: none;'

/** The text of a node that shows a note's pictures above its words. Rejects when a picture can't be loaded. */
export async function makePictureText(keys: string[], words: string) {
  const addresses = await Promise.all(keys.map(readPicture))
  const pictures = addresses.map(
    address =>
      `<img src="${address}" alt="Node Image" id="imageBase64" width="50" height="50" ` +
      'style="width: 50px; height: 50px; margin-bottom: 5px;">',
  )
  return (
    `<div style="text-align: center;">${pictures.join('')}</div>` +
    `<div style="text-align: center;"><span style="${WORDS_STYLE}">${escapeHtml(words)}</span></div>`
  )
}

export const isPictureText = (text: unknown) =>
  /^\s*<div[^>]*>\s*<img[^>]* id="imageBase64"/.test(String(text))

const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html').body

/** Addresses of the pictures in a text. */
export const listPictures = (html: string) => [...parse(html).querySelectorAll('img')].map(({ src }) => src)

/** The words of a node that is written in HTML, with their line breaks. */
export function readWords(html: string) {
  const body = parse(html)
  for (const end of body.querySelectorAll('br, p:not(:last-child), div:not(:last-child)')) end.after('\n')
  return body.textContent.replace(/^\n+/, '')
}

/** The same pictures above other words. */
export function replaceWords(html: string, words: string) {
  const body = parse(html)
  const place = body.querySelector('div:last-of-type > span') ?? body.lastElementChild ?? body
  place.innerHTML = escapeHtml(words)
  return body.innerHTML
}
