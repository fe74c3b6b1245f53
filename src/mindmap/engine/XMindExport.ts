import JSZip from 'jszip'
import ExportXMind from 'simple-mind-map/src/plugins/ExportXMind.js'
import { walkNodes, type MindMapNode, type MindMapNodeData } from '../document/mindMapDocument'
import { listPictures, readWords } from '../document/pictureText'

/** As the file's "content.json" has them. */
interface Topic {
  id: string
  notes?: { plain: { content: string }; realHTML: { content: string } }
  markers?: { markerId: string }[]
  image?: object
  children?: { attached?: Topic[] }
}
interface Sheet {
  rootTopic: Topic
  image?: object
  relationships?: { id: string; end1Id: string; end2Id: string; title: string }[]
}

const escapeText = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** The engine takes each text for HTML, and writes it into the page to get at its words. */
function showAsWords(data: MindMapNodeData) {
  const text = data.text ?? ''
  if (data.richText) data.image ||= listPictures(text)[0] // a topic has one at most
  data.text = escapeText(data.richText ? readWords(text) : text)
  for (const summary of [data.generalization ?? []].flat()) showAsWords(summary as MindMapNodeData)
}

const DONE_PARTS = ['oct', 'quarter', '3oct', 'half', '5oct', '3quar', '7oct', 'done']
/** What the file calls an icon. It knows those for how urgent something is, and how much of it is done. */
function findMarker(icon: string) {
  const [, kind, number] = /^(priority|progress)_(\d)$/.exec(icon) ?? []
  if (!kind) return undefined
  return kind === 'priority' ? `priority-${number}` : `task-${DONE_PARTS[Number(number) - 1]}`
}

/** Adds what the engine leaves out. Of notes it writes the text as it is in place of HTML. */
function mendTopic(topic: Topic, icons: Map<unknown, string[] | undefined>) {
  const { id, notes, children } = topic
  if (notes) notes.realHTML.content = escapeText(notes.plain.content).replaceAll('\n', '<br>')
  topic.markers = icons.get(id)?.flatMap(icon => {
    const markerId = findMarker(icon)
    return markerId ? { markerId } : []
  })
  children?.attached?.forEach(child => mendTopic(child, icons))
}

const listLines = (nodes: MindMapNodeData[]) =>
  nodes.flatMap(({ uid: from = '', associativeLineTargets, associativeLineText }) =>
    ((associativeLineTargets ?? []) as string[])
      .filter(to => nodes.some(({ uid }) => uid === to))
      .map(to => ({
        id: `${from} ${to}`,
        end1Id: from,
        end2Id: to,
        title: (associativeLineText as Record<string, string> | undefined)?.[to] ?? '',
      })),
  )

export default class XMindExport extends ExportXMind {
  /** `root` is a copy of the map. */
  override async xmind(root: MindMapNode, name: string) {
    const nodes = [...walkNodes(root)].map(({ data }) => data)
    nodes.forEach(showAsWords)
    const file = await JSZip.loadAsync(await super.xmind(root, name))
    const [sheet] = JSON.parse(await file.file('content.json')!.async('string')) as [Sheet]
    const { rootTopic, image, ...others } = sheet
    mendTopic(rootTopic, new Map(nodes.map(({ uid, icon }) => [uid, icon])))
    const mended = { ...others, rootTopic: { ...rootTopic, image }, relationships: listLines(nodes) }
    file.file('content.json', JSON.stringify([mended]))
    return file.generateAsync({ type: 'blob' })
  }
}

/** What such files have no place for. */
export function listLeftOut(root: MindMapNode) {
  const nodes = [...walkNodes(root)].map(({ data }) => data)
  const hasMorePictures = ({ richText, text = '', image }: MindMapNodeData) =>
    !!richText && listPictures(text).length > (image ? 0 : 1)
  return [
    ...(nodes.some(({ icon }) => icon?.some(name => !findMarker(name))) ? ['图标'] : []),
    ...(nodes.some(hasMorePictures) ? ['图片'] : []),
  ]
}
