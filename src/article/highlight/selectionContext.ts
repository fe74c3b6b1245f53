import { readFormula } from '@/ui/formulaText'
import { FORMULA, getSelectedParts, readSelection, readText } from './passage'

/** Characters that the assistant is sent at most. */
const LONGEST = 4000

const normalizeWhitespace = (text: string) => text.replace(/\s+/g, ' ').trim()

/** All of its text, with formulas as TeX. */
const readAll = (element: Element) =>
  readText(element, element)
    .parts.map(({ node }) =>
      node instanceof Element && node.matches(FORMULA) ? readFormula(node) : node.textContent,
    )
    .join('')

/** The outermost block around a place in the text; in a text without blocks its paragraph. */
function findParagraph(node: Node, root: HTMLElement) {
  const element = node instanceof Element ? node : node.parentElement
  let found: Element | null | undefined
  for (let block = element?.closest('[data-block-id]'); block && root.contains(block);) {
    found = block
    block = block.parentElement?.closest('[data-block-id]')
  }
  found ??= element?.closest('p, h1, h2, h3, h4, h5, h6, pre, li')
  return found && root.contains(found) ? found : undefined
}

/** What the assistant reads beside the selected words: the whole paragraphs that they stand in. */
export function extractSelectionContext(range: Range, root: HTMLElement) {
  const passage = readSelection(range, root)
  const nodes = passage ? getSelectedParts(passage).map(({ node }) => node) : [range.startContainer]
  const texts = new Map<unknown, string>()
  for (const node of nodes) {
    const paragraph = findParagraph(node, root)
    const key = paragraph?.getAttribute('data-block-id') ?? paragraph
    if (paragraph && !texts.has(key)) texts.set(key, normalizeWhitespace(readAll(paragraph)))
  }
  const context = [...texts.values()].filter(Boolean).join('\n\n') || normalizeWhitespace(root.innerText)
  return context.slice(0, LONGEST)
}
