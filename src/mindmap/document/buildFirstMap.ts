import type { ContentsHeading, ContentsNode } from '@/service/api/books'
import { compareByRank, stripTags } from '@/service/book/contents'
import { parseJson } from '@/service/web/parseJson'
import { walkNodes, type MindMapNode } from './mindMapDocument'

/** What the first map is made from: a book's record. */
export interface MappedBook {
  name?: string
  contents?: ContentsNode[] | null
}

/** Above this number of nodes the map begins with folded chapters: all open, it would take seconds to draw. */
const MOST_OPEN_NODES = 300

const cleanText = (text?: string) => stripTags(text ?? '')
const toComparable = (text?: string) => cleanText(text).replace(/\s+/g, ' ').trim()
const getLevel = (tagName = '') => Number(tagName.slice(1))

const listHeadings = ({ structure }: ContentsNode) => {
  const headings =
    typeof structure === 'string' ? parseJson<ContentsHeading[]>(structure, []) : (structure ?? [])
  return [...headings].sort(compareByRank)
}

/** Each heading goes below the nearest earlier one of a higher rank. */
function nestHeadings(chapter: MindMapNode, headings: ContentsHeading[]) {
  const path = [{ node: chapter, level: 0 }]
  for (const { id, tagName, text } of headings) {
    const node = { data: { text: cleanText(text), _blockId: id, _tagName: tagName }, children: [] }
    const level = getLevel(tagName)
    while (path.length > 1 && path.at(-1)!.level >= level) path.pop()
    path.at(-1)!.node.children!.push(node)
    path.push({ node, level })
  }
}

function buildChapter(chapter: ContentsNode): MindMapNode {
  const headings = listHeadings(chapter)
  const text = cleanText(chapter.name)
  if (!headings.length) return { data: { text } }
  const name = toComparable(chapter.name)
  const title = headings.find(
    heading => heading.tagName === 'H1' && toComparable(heading.text).includes(name),
  )
  const node = { data: { text, _blockId: title?.id ?? '', _tagName: 'H1' }, children: [] }
  nestHeadings(
    node,
    headings.filter(({ tagName }) => tagName !== 'H1'),
  )
  return node
}

/** A book's name with its chapters and their headings around it. */
export function buildFirstMap({ name, contents }: MappedBook): MindMapNode {
  const children = [...(contents ?? [])].sort(compareByRank).map(buildChapter)
  const root = { data: { text: cleanText(name) }, children }
  if ([...walkNodes(root)].length > MOST_OPEN_NODES) {
    for (const { data, children: headings } of children) if (headings?.length) data.expand = false
  }
  return root
}
