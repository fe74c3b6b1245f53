import type { HighlightMeta, HighlightSource } from '@/service/api/articles'
import { findWords, type FormerPlace } from './findWords'
import { getSelectedParts, readText, type Passage } from './passage'

const BLOCK = '[data-block-id]:not([data-block-id=""])'
/** Laid over the article's own elements, and gone at the next visit: marks, and what a search has found. */
const OVERLAY = 'i[data-highlight-id], .mark-bg'
/** `parentIndex` of the block itself. */
const IS_BLOCK = -2

const listElements = (block: Element, tagName: string) =>
  [...block.getElementsByTagName(tagName)].filter(element => !element.matches(OVERLAY))

/** Describes the place `offset` characters into a node. */
function describePlace(node: Text | HTMLElement, offset: number, root: HTMLElement): HighlightMeta {
  const element = node instanceof Text ? node.parentElement! : node
  const block = element.closest<HTMLElement>(BLOCK) ?? root
  let parent = node === block ? block : node.parentElement!
  while (parent.matches(OVERLAY)) parent = parent.parentElement!

  const before = document.createRange()
  before.setStart(parent, 0)
  if (node !== parent) before.setEndBefore(node)
  return {
    blockId: block.dataset.blockId ?? '',
    parentTagName: parent.tagName,
    parentIndex: parent === block ? IS_BLOCK : listElements(block, parent.tagName).indexOf(parent),
    textOffset: before.toString().length + offset,
  }
}

/** An anchor without what other clients have written beside it, such as the words of a private note. */
export const copySource = (
  { startMeta, endMeta, text }: Pick<HighlightSource, 'startMeta' | 'endMeta' | 'text'>,
  id: string,
  extra: HighlightSource['extra'],
): HighlightSource => ({ startMeta, endMeta, text, id, __isHighlightSource: {}, extra })

/** Describes a passage, so that it is found again when the article is opened anew. */
export function describePassage(passage: Passage, root: HTMLElement) {
  const selected = getSelectedParts(passage)
  const [first, last] = [selected[0]!, selected.at(-1)!]
  return {
    startMeta: describePlace(first.node, passage.start - first.start, root),
    endMeta: describePlace(last.node, passage.end - last.start, root),
    text: passage.text.slice(passage.start, passage.end),
  }
}

/** The elements of each block id: some articles use one twice. */
export function indexBlocks(root: HTMLElement) {
  const blocks = new Map<string, HTMLElement[]>([['', [root]]]) // text outside of blocks
  for (const block of root.querySelectorAll<HTMLElement>(BLOCK)) {
    const id = block.dataset.blockId!
    const namesakes = blocks.get(id)
    if (namesakes) namesakes.push(block)
    else blocks.set(id, [block])
  }
  return blocks
}

/** Where the element begins that an end was counted in; NaN when it is gone. */
function findParent(
  { parentIndex, parentTagName }: HighlightMeta,
  block: HTMLElement,
  parts: Passage['parts'],
) {
  const parent = parentIndex === IS_BLOCK ? block : listElements(block, parentTagName)[parentIndex]
  const isWithinOrBehind = ({ node }: Passage['parts'][number]) =>
    node.contains(parent!) || parent!.compareDocumentPosition(node) & Node.DOCUMENT_POSITION_FOLLOWING
  return (parent && parts.find(isWithinOrBehind)?.start) ?? NaN
}

/**
 * Finds a stored passage. The text before it may have grown or shrunk since: by formulas that are typeset by now, by
 * cards, or by the publisher's hand. So its words count for more than its place.
 */
export function findPassage(
  { startMeta, endMeta, text }: HighlightSource,
  blocks: ReturnType<typeof indexBlocks>,
): Passage | undefined {
  const isOneBlock = startMeta.blockId === endMeta.blockId
  const formerPlaces: FormerPlace[] = []
  for (const first of blocks.get(startMeta.blockId) ?? []) {
    for (const last of isOneBlock ? [first] : (blocks.get(endMeta.blockId) ?? [])) {
      const isAround = last.contains(first)
      if (!isAround && first.compareDocumentPosition(last) & Node.DOCUMENT_POSITION_PRECEDING) continue
      const region = readText(isAround ? last : first, first.contains(last) ? first : last)
      const countedFrom = findParent(startMeta, first, region.parts)
      const start = countedFrom + startMeta.textOffset
      const endCountedFrom = findParent(endMeta, last, region.parts)
      const end = endCountedFrom + endMeta.textOffset
      formerPlaces.push({ ...region, countedFrom, endCountedFrom, start, end })
    }
  }
  return findWords(formerPlaces, text)
}

/** The element in which a stored passage begins. Old ones may lack their ends; outside of blocks any article may have it. */
export function findBeginning(root: HTMLElement, source: Partial<HighlightSource>) {
  if (!source.startMeta?.blockId || !source.endMeta || !source.text) return
  const passage = findPassage(source as HighlightSource, indexBlocks(root))
  return passage && getSelectedParts(passage)[0]?.node.parentElement
}
