import JSZip from 'jszip'
import ExportXMind from 'simple-mind-map/src/plugins/ExportXMind.js'
import { walkNodes, type MindMapNode, type MindMapNodeData } from '../document/mindMapDocument'
import { readWords } from '../document/pictureText'

/** As the file's "content.json" has them. */
interface Topic {
  notes?: { plain: { content: string }; realHTML: { content: string } }
  children?: { attached?: Topic[] }
}

const escapeText = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** The engine takes each text for HTML, and writes it into the page to get at its words. */
function showAsWords(data: MindMapNodeData) {
  const text = data.text ?? ''
  data.text = escapeText(data.richText ? readWords(text) : text)
  for (const summary of [data.generalization ?? []].flat()) showAsWords(summary as MindMapNodeData)
}

/** Of notes, too: the engine writes them as they are in place of HTML. */
function mendNotes({ notes, children }: Topic) {
  if (notes) notes.realHTML.content = escapeText(notes.plain.content).replaceAll('\n', '<br>')
  children?.attached?.forEach(mendNotes)
}

export default class XMindExport extends ExportXMind {
  /** `root` is a copy of the map. */
  override async xmind(root: MindMapNode, name: string) {
    for (const { data } of walkNodes(root)) showAsWords(data)
    const file = await JSZip.loadAsync(await super.xmind(root, name))
    const [sheet] = JSON.parse(await file.file('content.json')!.async('string')) as [{ rootTopic: Topic }]
    mendNotes(sheet.rootTopic)
    file.file('content.json', JSON.stringify([sheet]))
    return file.generateAsync({ type: 'blob' })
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
