/*
 * Checks how maps are built from a book's contents, read from stored text and given pictures.
 * Built maps are compared as an indented outline, while stored ones pass through readDocument,
 * either directly or after writeDocument. The picture tests rely on a DOM that parses HTML,
 * decodes images and draws on a canvas, so they compare the words and sizes that come out at the
 * end.
 */
import { expect, test } from 'vitest'
import type { ContentsNode } from '@/service/api/books'
import { buildFirstMap } from './buildFirstMap'
import { readDocument, writeDocument } from './cleanDocument'
import { measureImage } from './measureImage'
import { createEmptyDocument, walkNodes, type MindMapNode, type MindMapNodeData } from './mindMapDocument'
import { isPictureText, makePictureText, readWords, replaceWords } from './pictureText'
import { readPictureFile } from './readPictureFile'

const heading = (tagName: string, text: string, rank: number) => ({ id: `${text}的块`, tagName, text, rank })

/** Indented by depth. */
const outline = ({ data, children = [] }: MindMapNode, depth = 0): string =>
  [`${'  '.repeat(depth)}${data.text}`, ...children.map(child => outline(child, depth + 1))].join('\n')

test('the first map has the chapters in their order, with their headings below each other', () => {
  // Ranks are shuffled, so the order must come from sorting: H1, 甲 (H2), 乙 (H4), 丙 (H3). 丙 then
  // closes 乙, as 4 >= 3, and lands beside it below 甲.
  const structure = [
    heading('H3', '丙', 4),
    heading('H2', '甲', 2),
    heading('H4', '乙', 3),
    heading('H1', '第1章 <b>栈</b>  与 队列 ', 1),
  ]
  const contents: ContentsNode[] = [
    { id: 2, name: '附录', rank: 2 },
    { id: 1, name: '栈 与 <i>队列</i>', rank: 1, structure: JSON.stringify(structure) },
  ]
  const map = buildFirstMap({ name: '<b>数据</b>结构', contents })
  expect(outline(map)).toBe('数据结构\n  栈 与 队列\n    甲\n      乙\n      丙\n  附录')
  // The H1 becomes no node of its own. It lends its id to the chapter, because its text without
  // tags and extra spaces contains the chapter's name.
  expect(map.children![0]!.data._blockId).toBe(structure[3]!.id)
  expect(map.children![1]).toEqual({ data: { text: '附录' } })
})

test('chapters with very many headings begin folded', () => {
  // With the chapter and the book these 301 headings make 303 nodes, above the limit of 300. Here
  // the structure is an array, not JSON text as in the test before.
  const structure = Array.from({ length: 301 }, (_, rank) => heading('H2', `${rank}`, rank))
  const { children } = buildFirstMap({ name: '书', contents: [{ id: 1, name: '章', structure }] })
  expect(children![0]!.data.expand).toBe(false)
})

test.each<{ what: string; stored: MindMapNodeData; shown: MindMapNodeData }>([
  {
    what: 'code and comparisons in plain text stay, tags of the catalogue go',
    stored: { text: 'vector<int> 与 <b>1 < 2</b> 且 3 > 2' },
    shown: { text: 'vector<int> 与 1 < 2 且 3 > 2' },
  },
  {
    what: 'HTML can’t run scripts, and keeps its pictures',
    stored: { richText: true, text: '<p><img src="data:image/png;base64,AA==" onerror="alert(1)">甲</p>' },
    shown: { richText: true, text: '<p><img src="data:image/png;base64,AA==">甲</p>' },
  },
  {
    what: 'HTML in a list, which the cleaner can’t read, goes',
    stored: { richText: true, text: ['<img src=x onerror=alert(1)>'] as never },
    shown: { richText: true, text: '' },
  },
  {
    what: 'names of links carry no markup, and links lead to the web',
    stored: { text: '', hyperlink: 'javascript:alert(1)', hyperlinkTitle: '<img onerror=alert(1)>' },
    shown: { text: '', hyperlink: '', hyperlinkTitle: '＜img onerror=alert(1)>' },
  },
])('in a stored map, $what', ({ stored, shown }) => {
  // The same fields also stand in the node's summary, so the cleaning has to reach nested data
  // too.
  const summary = { ...stored }
  const { root } = readDocument(JSON.stringify({ root: { data: { ...stored, generalization: [summary] } } }))
  expect([...walkNodes(root)][0]!.data).toEqual({ ...shown, generalization: [shown] })
})

test('what readers have typed comes back as it was, tags as well', () => {
  // Dropping tags would change this text, so writeDocument puts an invisible sign behind each "<",
  // and readDocument takes it out again.
  const text = 'if a<b and c>d: <b>粗</b> 与 <img> &nbsp;'
  const stored = writeDocument({ ...createEmptyDocument(), root: { data: { text } } })
  expect(readDocument(stored).root.data!.text).toBe(text)
})

test('a note keeps its pictures when its words change, whatever these look like', async () => {
  const html = await makePictureText([], '第一行\n<b>1 < 2</b>')
  expect(readWords(html)).toBe('第一行\n<b>1 < 2</b>')
  // A string pattern replaces just the first "<div", so the picture gets a div of its own at the
  // front, where isPictureText looks for it.
  const picture = html.replace('<div', '<div><img id="imageBase64" src="data:,"></div><div')
  const changed = replaceWords(picture, '<img src=x onerror=alert(1)>')
  expect(isPictureText(changed)).toBe(true)
  expect(readWords(changed)).toBe('<img src=x onerror=alert(1)>')
  // The typed tag is stored escaped as "&lt;img", so the one match is the picture.
  expect(changed.match(/<img/g)).toHaveLength(1)
})

test('a picture that a note knows by its whole address comes onto the map', async () => {
  // The address already has a query, the case where readPicture has to join its own parameter with
  // "&".
  const address = new URL('../data/marks/sign2-01.png?size=2', import.meta.url).href
  expect(await makePictureText([address], '甲')).toContain('<img src="data:image/png')
})

test('a phone’s photo comes onto the map at the size that it needs there', async () => {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: 3000, height: 4000 })
  const photo = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg'))
  const address = await readPictureFile(photo!)
  expect(address).toMatch(/^data:image\/jpeg/)
  // The longer side shrinks from 4000 to 1600, a scale of 0.4, which turns 3000 into 1200.
  expect(await measureImage(address)).toEqual({ width: 1200, height: 1600 })
})
