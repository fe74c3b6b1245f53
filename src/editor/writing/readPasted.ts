/**
 * A colour of the same kind that can be read on the ground of every reading theme. None for black, white and greys:
 * such words take the page's own.
 */
function toReadable(colour: string) {
  const pen = document.createElement('canvas').getContext('2d')!
  pen.fillStyle = colour
  const parts = /^#(..)(..)(..)$/.exec(pen.fillStyle)?.slice(1)
  if (!parts) return ''
  const channels = parts.map(one => parseInt(one, 16) / 255)
  if (Math.max(...channels) - Math.min(...channels) < 0.15) return ''
  const linear = channels.map(one => one ** 2.2)
  const light = 0.2126 * linear[0]! + 0.7152 * linear[1]! + 0.0722 * linear[2]!
  const wanted = Math.min(0.28, Math.max(0.21, light))
  const scale = Math.min(wanted / light, 1 / Math.max(...linear))
  const white = (wanted - light * scale) / (1 - light * scale) // what the strongest colour still lacks
  const mixed = linear.map(one => one * scale + (1 - one * scale) * white)
  return `rgb(${mixed.map(one => Math.round(255 * one ** (1 / 2.2))).join(', ')})`
}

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

/** Of a style only what its writer chose for the words stays. The rest is the look of the page that they come from. */
function readStyle(element: HTMLElement) {
  const { color, fontSize, fontWeight, whiteSpace } = element.style
  if (/^(pre|break)/.test(whiteSpace) && !element.closest('pre')) keepSpaces(element)
  element.removeAttribute('style')
  if (color) element.style.color = toReadable(color)
  if (fontSize) element.style.fontSize = fontSize
  // some programs wrap all that is copied from them in such a "bold" element
  if (element.matches('b, strong') && /^(normal|400)$/.test(fontWeight))
    element.replaceWith(...element.childNodes)
}

/** Word processors name files of their own, which only the device that they run on can show. */
const isOutOfReach = ({ src }: HTMLImageElement) => !/^(https?|data|blob):/i.test(src)

const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html').body

/** Whether HTML is only the frame of one picture: its file, which is beside it, is what was copied. */
export function isFrameOfPicture(html: string) {
  const body = parse(html)
  const [picture, ...others] = body.querySelectorAll('img')
  return (
    !!picture &&
    isOutOfReach(picture) &&
    !others.length &&
    !body.textContent.trim() &&
    !body.querySelector('table')
  )
}

/** HTML from elsewhere without the look of its page, and without the pictures that can't be shown. */
export function readPasted(html: string) {
  const body = parse(html)
  const lostPictures = [...body.querySelectorAll('img')].filter(isOutOfReach)
  lostPictures.forEach(picture => picture.remove())
  for (const mark of body.querySelectorAll('i[data-highlight-id]')) mark.replaceWith(...mark.childNodes) // of readers
  body.querySelectorAll<HTMLElement>('[style]').forEach(readStyle)
  listNodes(body, NodeFilter.SHOW_COMMENT).forEach(comment => comment.remove())
  return { html: body.innerHTML, isPictureLost: lostPictures.length > 0 }
}
