import ExportXMind from 'simple-mind-map/src/plugins/ExportXMind.js'
import { walkNodes, type MindMapNode, type MindMapNodeData } from '../document/mindMapDocument'
import { readWords } from '../document/pictureText'

const escapeText = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** The engine takes each text for HTML, and writes it into the page to get at its words. */
function showAsWords(data: MindMapNodeData) {
  const text = data.text ?? ''
  data.text = escapeText(data.richText ? readWords(text) : text)
  for (const summary of [data.generalization ?? []].flat()) showAsWords(summary as MindMapNodeData)
}

export default class XMindExport extends ExportXMind {
  /** `root` is a copy of the map. */
  override xmind(root: MindMapNode, name: string) {
    for (const { data } of walkNodes(root)) showAsWords(data)
    return super.xmind(root, name)
  }
}

/** What the engine can't write into such files. */
export function listLeftOut(root: MindMapNode) {
  const nodes = [...walkNodes(root)].map(({ data }) => data)
  return [
    ...(nodes.some(({ icon }) => icon?.length) ? ['图标'] : []),
    ...(nodes.some(({ associativeLineTargets }) => (associativeLineTargets as unknown[] | undefined)?.length)
      ? ['关联线']
      : []),
  ]
}
