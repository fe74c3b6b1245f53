import { Notify } from 'quasar'
import type MindMap from 'simple-mind-map'
import { base64ToBlob } from '@/service/files/base64'
import { saveBlob } from '@/service/files/saveBlob'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import type { ExportRequest } from './mindMapBus'

/** The engine's data addresses say nothing useful about PDF and XMind files. */
const CONTENT_TYPES: Record<string, string> = {
  png: 'image/png',
  pdf: 'application/pdf',
  xmind: 'application/vnd.xmind.workbook',
}

/** Large parts of the engine that only these files need. */
const loadPdfExport = () => import('simple-mind-map/src/plugins/ExportPDF.js')
const loadXMindExport = () => import('./XMindExport')

const isSafari = () => /^((?!chrome|android).)*safari/i.test(navigator.userAgent)
const isReadyPicture = (address: string) => {
  const image = new Image()
  image.src = address
  return image.complete && image.naturalWidth > 0 && image.naturalHeight > 0
}

/** Writes the file into the app's cache and shows it in the program that the phone has for it. */
export async function openExportedFile(address: string, name: string, type: string) {
  const file = { path: `${name}.${type}`, directory: 'CACHE' } as const
  await native.fileSystem.writeFile({ ...file, data: address.slice(address.indexOf(',') + 1) })
  const { uri } = await native.fileSystem.getUri(file)
  const contentType = CONTENT_TYPES[type] ?? 'application/json'
  await native.fileOpener.open({ filePath: uri, contentType, openWithDefault: true })
}

/** Browsers draw no larger pictures, in px. The engine makes a map smaller until it fits. */
const LARGEST = 16_384
/** Words that are smaller by more can't be read any more. */
const LEAST_SCALE = 0.5
function isLegible({ draw }: MindMap) {
  const { width, height } = draw.rbox()
  const { scaleX = 1, scaleY = 1 } = draw.transform()
  return Math.max(width / scaleX, height / scaleY) * LEAST_SCALE <= LARGEST
}

/** Makes the file and hands it to the reader. Rejects when it failed: the engine itself says nothing then. */
export async function exportMap(engine: MindMap, [type, , fileName, extra]: ExportRequest) {
  if (['png', 'pdf'].includes(type) && !isLegible(engine)) {
    Notify.create({
      type: 'warning',
      message: '导图太大，导出的图片会看不清。请收起一些主题后再导出，或导出为其他格式',
    })
    throw new Error('The map is too large for a picture.')
  }
  const name = fileName.replace(/[/\\]/g, '_')
  const make = () => engine.export(type, false, name, extra)
  const xmind = type === 'xmind' ? await loadXMindExport() : null
  if (xmind) engine.addPlugin(xmind.default)
  if (type === 'pdf') engine.addPlugin((await loadPdfExport()).default)
  engine.execCommand('CLEAR_ACTIVE_NODE') // its frame and button would be in the picture
  let address = await make()
  // Safari draws the first picture without the pictures in it
  if (address && isSafari() && !isReadyPicture(address)) address = await make()
  if (!address) throw new Error('The export failed.')
  if (platformFlags.isNativeMobile) await openExportedFile(address, name, type)
  else {
    const content = address.slice(address.indexOf(',') + 1)
    saveBlob(base64ToBlob(content, CONTENT_TYPES[type] ?? 'application/json'), `${name}.${type}`)
  }
  const leftOut = xmind?.listLeftOut(engine.getData()) ?? []
  if (leftOut.length)
    Notify.create({ type: 'warning', message: `有些${leftOut.join('和')}没能写进 XMind 文件` })
}
