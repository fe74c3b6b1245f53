import { parseJson } from '@/service/web/parseJson'
import { cleanNodes } from './cleanDocument'
import type { MindMapNode } from './mindMapDocument'
import { readWords } from './pictureText'

interface CopiedNodes {
  simpleMindMap: true
  data: MindMapNode | MindMapNode[]
}

/** The nodes that a text from the clipboard holds, harmless: any page may have put them there. */
export function readCopiedNodes(text: string) {
  const copied = parseJson<Partial<CopiedNodes> | null>(text, null)
  if (!copied?.simpleMindMap || !copied.data) return undefined
  for (const root of [copied.data].flat()) cleanNodes(root)
  return copied as CopiedNodes
}

/** The words of the first of them. */
export function readCopiedWords(text: string) {
  const node = [readCopiedNodes(text)?.data ?? []].flat()[0]
  return node && (node.data?.richText ? readWords(node.data.text ?? '') : (node.data?.text ?? ''))
}
