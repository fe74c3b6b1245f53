import { dropTags } from '@/service/book/contents'
import { cleanHtml } from '@/ui/cleanHtml'
import {
  createEmptyDocument,
  walkNodes,
  type MindMapDocument,
  type MindMapNode,
  type MindMapNodeData,
} from './mindMapDocument'

/** What should be a text may be anything, such as a list with markup in it. */
const toText = (value: unknown) => (['string', 'number'].includes(typeof value) ? String(value) : '')

/** The engine writes these texts into the page as HTML. Escaped, they would grow with each visit. */
const withoutMarkup = (text: unknown) => toText(text).replaceAll('<', '＜')

const isWebLink = (link: string) => /^(https?:)?\/\//i.test(link)

export function cleanLineTexts(data: MindMapNodeData) {
  const texts = Object.entries(data.associativeLineText ?? {}).map(([uid, text]) => [
    uid,
    withoutMarkup(text),
  ])
  if (texts.length) data.associativeLineText = Object.fromEntries(texts)
}

function cleanData(data: MindMapNodeData) {
  if (data.note) data.note = toText(data.note)
  if (data.text) {
    const text = toText(data.text)
    data.text = data.richText ? cleanHtml(text) : text
  }
  for (const name of ['hyperlinkTitle', 'imageTitle', 'attachmentName']) {
    if (data[name]) data[name] = withoutMarkup(data[name])
  }
  for (const name of ['hyperlink', 'attachmentUrl']) {
    if (data[name] && !isWebLink(toText(data[name]))) data[name] = ''
  }
  cleanLineTexts(data)
  for (const summary of [data.generalization ?? []].flat()) cleanData(summary as MindMapNodeData)
}

/** Makes nodes from outside harmless: the engine trusts whatever it draws. */
export function cleanNodes(root: MindMapNode | Record<string, never>) {
  for (const { data } of walkNodes(root)) cleanData(data)
}

/** Settings with a content of their own could carry markup. */
const isPlainSetting = ([, value]: [string, unknown]) =>
  ['number', 'boolean'].includes(typeof value) || (typeof value === 'string' && !value.includes('<'))

/** Nobody sees this sign. Behind the "<" of tags that a reader has typed it keeps them from being taken for markup. */
const TYPED = '\u2060'
const isWords = (data: MindMapNodeData, name: string, value: unknown): value is string =>
  name === 'text' && typeof value === 'string' && !data.richText

/** A stored map as the application may show it. Throws when the text holds none. */
export function readDocument(raw: string): MindMapDocument {
  const sent = JSON.parse(raw, function (this: MindMapNodeData, name, value: unknown) {
    return isWords(this, name, value) ? dropTags(value).replaceAll(`<${TYPED}`, '<') : value
  }) as MindMapDocument | MindMapNode | null
  const stored = (sent && 'root' in sent ? sent : { root: sent }) as MindMapDocument // or the tree alone
  if (!stored.root?.data) throw new Error('The text holds no mind map.')
  cleanNodes(stored.root)
  const empty = createEmptyDocument()
  return {
    ...empty,
    ...stored,
    theme: { ...empty.theme, ...stored.theme },
    config: Object.fromEntries(Object.entries(stored.config ?? {}).filter(isPlainSetting)),
  }
}

/** The map as it is stored. Names from the catalogue may have brought tags there, which go when it is read. */
export const writeDocument = (map: MindMapDocument) =>
  JSON.stringify(map, function (this: MindMapNodeData, name: string, value: unknown) {
    return isWords(this, name, value) && dropTags(value) !== value
      ? value.replaceAll('<', `<${TYPED}`)
      : value
  })
