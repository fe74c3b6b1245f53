import { MAX_EDITOR_IMAGE_BYTES } from '@/service/files/uploadRules'
import { settings } from '@/service/settings'
import { toReadable } from '@/ui/toReadable'
import { readMath } from './readMath'

function listNodes(root: Node, kind: number) {
  const walker = document.createTreeWalker(root, kind)
  const nodes: Node[] = []
  while (walker.nextNode()) nodes.push(walker.currentNode)
  return nodes as CharacterData[]
}

/** Code that is copied from where one programs stands in plain elements: only a style keeps its spaces and lines. */
function keepSpaces(element: HTMLElement) {
  for (const text of listNodes(element, NodeFilter.SHOW_TEXT)) {
    const lines = text.data.replaceAll('\t', '    ').replace(/^ | (?= )/gm, '\xa0')
    text.replaceWith(
      ...lines.split('\n').flatMap((line, index) => (index ? [document.createElement('br'), line] : [line])),
    )
  }
}

/** Word processors take the signs before a list's items from a font of theirs, in which they are letters. */
const LETTERS = 'lnuvq§Øüà'
const SIGNS = '●■◆❖❑▪➢✓→'
function writeSigns(element: HTMLElement) {
  const toSign = (letter: string) =>
    SIGNS[LETTERS.indexOf(String.fromCharCode(letter.charCodeAt(0) % 256))] ?? letter
  for (const text of listNodes(element, NodeFilter.SHOW_TEXT)) text.data = text.data.replace(/\S/g, toSign)
}

/**
 * Some sites have a list, a table or a frame with buttons in their code: the library would take all that out of the sample,
 * which then loses its lines and indents.
 */
function readSample(sample: HTMLElement) {
  const isCode = sample.matches('pre') || sample.style.whiteSpace === 'pre' // only the list may have been copied
  if (!isCode || !sample.querySelector('li, td, div')) return
  const [own, ...others] = sample.querySelectorAll('code')
  const code = own && !others.length ? own : sample
  const rows = [...code.querySelectorAll('li, td:last-child')]
  const frames = [...code.querySelectorAll('div')].filter(frame => !frame.querySelector('div'))
  const isInFrames = frames.map(frame => frame.textContent).join('') === code.textContent
  const lines = rows.length || !isInFrames ? rows : frames
  const text = document.createElement('pre')
  text.textContent = lines.length
    ? lines.map(line => line.textContent.replace(/\n$/, '')).join('\n')
    : code.textContent
  sample.replaceWith(text)
}

/** Some programs raise and lower letters by their style alone: ten to the third would become 103. */
function readShift(element: HTMLElement) {
  const name = { super: 'sup', sub: 'sub' }[element.style.verticalAlign]
  if (!name || !element.matches('span, font') || element.closest('sup, sub')) return
  const shifted = element.ownerDocument.createElement(name)
  shifted.append(...element.childNodes)
  element.append(shifted)
  element.style.fontSize = '' // it has one of its own
}

/** Browsers give it to every element that they copy. */
const TEXT_SIZE = '16px'

/** Of a style only what its writer chose for the words stays. The rest is the look of the page that they come from. */
function readStyle(element: HTMLElement) {
  readShift(element)
  const { color, fontFamily, fontSize, fontWeight, whiteSpace } = element.style
  if (/^"?wingdings/i.test(fontFamily)) writeSigns(element)
  if (/^(pre|break)/.test(whiteSpace) && !element.closest('pre')) keepSpaces(element)
  element.removeAttribute('style')
  if (color) element.style.color = toReadable(color)
  if (fontSize !== TEXT_SIZE) element.style.fontSize = fontSize
  // only the style gave it a meaning: some programs wrap all that is copied from them in a "bold" element that isn't
  const isBare = element.localName === 'span' && !element.attributes.length
  if (isBare || (element.matches('b, strong') && /^(normal|400)$/.test(fontWeight)))
    element.replaceWith(...element.childNodes)
}

/** Word processors name files of their own device, and some sites what lies in their page's memory. */
const isOutOfReach = ({ src }: HTMLImageElement) =>
  !/^(https?|data|blob):/i.test(src) ||
  (/^blob:https?:/i.test(src) && new URL(src).origin !== location.origin)

const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html').body

/** The picture of which HTML is only the frame, as browsers and word processors copy it. */
function findFramed(html: string) {
  const body = parse(html)
  const [picture, ...others] = body.querySelectorAll('img')
  return others.length || body.textContent.trim() || body.querySelector('table') ? undefined : picture
}

/** Other sites may show a picture only to those who are signed in there, or only for a while. */
const isForeign = ({ src }: HTMLImageElement) => !src.startsWith(settings.cdnOrigin)

/** Whether files are what was copied: their names, or a frame, may stand beside them. */
export function areFilesMeant(data: DataTransfer | null | undefined) {
  const html = data?.getData('text/html')
  const [file] = data?.files ?? []
  if (!file || !html) return !!file
  const picture = findFramed(html)
  if (!picture) return false
  return isOutOfReach(picture) || (isForeign(picture) && file.size <= MAX_EDITOR_IMAGE_BYTES)
}

/** HTML from elsewhere without the look of its page, and without the pictures that can't be shown. */
export function readPasted(html: string) {
  const body = parse(html)
  const lostPictures = [...body.querySelectorAll('img')].filter(isOutOfReach)
  lostPictures.forEach(picture => picture.remove())
  for (const mark of body.querySelectorAll('i[data-highlight-id]')) mark.replaceWith(...mark.childNodes) // of readers
  readMath(body)
  body.querySelectorAll<HTMLElement>('pre, ol').forEach(readSample)
  body.querySelectorAll<HTMLElement>('[style]').forEach(readStyle)
  listNodes(body, NodeFilter.SHOW_COMMENT).forEach(comment => comment.remove())
  return { html: body.innerHTML, isPictureLost: lostPictures.length > 0 }
}
