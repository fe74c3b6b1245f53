import { parseJson } from '@/service/web/parseJson'

/** A stretch of code that its author made bold, italic or underlined. */
export interface CodeFormatRun {
  text: string
  /** Tag names, outermost first: "b", "i", "u". */
  formats: string[]
  /** Where it begins in the code's whole text. */
  textPosition: number
}

function listTexts(code: HTMLElement) {
  const walker = document.createTreeWalker(code, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  return texts
}

/** What an author has formatted, to be put back after colouring. */
export function listCodeFormats(code: HTMLElement) {
  const runs: CodeFormatRun[] = []
  let textPosition = 0
  for (const { data: text, parentElement } of listTexts(code)) {
    const formats: string[] = []
    for (let element = parentElement; element && element !== code; element = element.parentElement)
      if (/^[BIU]$/.test(element.tagName)) formats.unshift(element.tagName.toLowerCase())
    if (formats.length > 0) runs.push({ text, formats, textPosition })
    textPosition += text.length
  }
  return runs
}

function wrap(text: Text, formats: string[]) {
  let inner: ChildNode = text
  for (const format of [...formats].reverse()) {
    const element = document.createElement(format)
    inner.replaceWith(element)
    element.append(inner)
    inner = element
  }
}

export function reapplyCodeFormats(code: HTMLElement, runs: CodeFormatRun[]) {
  for (const { text, formats, textPosition } of runs) {
    let start = code.textContent.indexOf(text, textPosition)
    let rest = start < 0 ? 0 : text.length
    // coloured words are elements, so that a run may reach over several
    for (const node of listTexts(code)) {
      if (start >= node.length) {
        start -= node.length
        continue
      }
      if (rest === 0) break
      const piece = start > 0 ? node.splitText(start) : node
      if (piece.length > rest) piece.splitText(rest)
      start = 0
      rest -= piece.length
      wrap(piece, formats)
    }
  }
}

/** The runs that the editor stored with a code sample, if it did. */
export function readStoredFormats({ dataset }: HTMLElement) {
  const runs = parseJson<CodeFormatRun[] | null>(dataset.formats ?? null, null)
  // anything but these three could be an element that runs
  return runs?.filter(({ formats }) => formats.every(format => /^[biu]$/.test(format)))
}
