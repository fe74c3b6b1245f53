import { decodeText } from '@/service/web/decodeText'

/** "标题：https://…" up to the next one, or to the end of the line. */
const LABELLED = /([^\n]+?)[：:](https?:\/\/[^\n]+?)(?=[一-龥_-]+[：:]https?:\/\/|\s*(?:\n|$))/g

/** Signs that end an address after a document's name, though names may hold them. */
const ADDRESS = /https?:\/\/\S+?\.docx(?=[，。；！？、])|https?:\/\/\S+/gi

/** Each label with its address on a line of its own. */
export const partLabels = (content: string) =>
  content
    .replace(/添加评论最终版|(添加评论版|最终版)(?=[：:])/g, (text, label) => (label ? `\n${text}` : text))
    .trim()

/** The paragraphs of an answer. Labelled addresses that follow each other on one line are parted. */
export const splitParagraphs = (content: string) =>
  content
    .replace(LABELLED, (_, label: string, address: string) => `\n${label.trim()}：${address.trim()}\n`)
    .split('\n')
    .filter(line => line.trim())

/** The last piece of an address, readable. */
export const readFileName = (address: string) => decodeText(address.split(/[?#]/)[0]!.split('/').pop())

/** A paragraph's words and links, in order. */
export function findLinks(paragraph: string) {
  const parts: { text: string; address?: string }[] = []
  let end = 0
  for (const { 0: address, index } of paragraph.matchAll(ADDRESS)) {
    if (index > end) parts.push({ text: paragraph.slice(end, index) })
    parts.push({ text: readFileName(address) || address, address })
    end = index + address.length
  }
  if (end < paragraph.length) parts.push({ text: paragraph.slice(end) })
  return parts
}
