/*
 * Checks how an answer's text is cut into paragraphs and how addresses in a paragraph become links
 * with readable names.
 */
import { expect, test } from 'vitest'
import { findLinks, partLabels, splitParagraphs } from './paragraphs'

const A = 'https://files.test/%E4%B8%80.docx?t=1'
const B = 'https://files.test/2.docx'

test.each([
  [
    'labels on one line are parted',
    `共2处。\n添加评论版：${A}最终版：${B}`,
    ['共2处。', `添加评论版：${A}`, `最终版：${B}`],
  ],
  ['a sentence with one address stays whole', `参见：${B}，请查收\n\n谢谢`, [`参见：${B}，请查收`, '谢谢']],
  ['a label without an address stays where it is', '添加评论最终版都在这里', ['添加评论最终版都在这里']],
])('%s', (_, content, paragraphs) => {
  expect(splitParagraphs(partLabels(content))).toEqual(paragraphs)
})

// A name that can't be percent-decoded, such as 50%, stays as written. An address ending in a
// slash has no last piece, so the whole address is its text.
test.each([
  [`见${A}`, [{ text: '见' }, { text: '一.docx', address: A }]],
  [`${B}，请查收`, [{ text: '2.docx', address: B }, { text: '，请查收' }]],
  ['https://a.test/50%.docx', [{ text: '50%.docx', address: 'https://a.test/50%.docx' }]],
  ['https://a.test/x/', [{ text: 'https://a.test/x/', address: 'https://a.test/x/' }]],
])('%j shows its links by their file names', (paragraph, parts) => {
  expect(findLinks(paragraph)).toEqual(parts)
})
