import { Notify } from 'quasar'
import { ref } from 'vue'
import type { Id } from '../http/apiTypes'
import { requestAPI } from '../http/requestAPI'
import { serverOrigin } from '../http/serverOrigin'
import { native } from '../native/native'
import type { FilePlace } from '../native/plugins/files'
import { platformFlags } from '../native/platformFlags'
import { isRelative, isWebUrl } from '../web/addresses'
import { base64ToBlob, toBase64 } from './base64'
import { isSignInPage, MAX_PAGE_BYTES } from './isSignInPage'
import { resolveDownload } from './resolveDownload'

/** What phones can open. */
const FORMATS = 'ppt pptx doc docx xls xlsx pdf txt png jpg jpeg gif webp md'.split(' ')

const refuse = (message: string) => Notify.create({ type: 'negative', message })

/** File systems take 255 bytes, and a file that is on its way ends in ".part". */
const MAX_NAME_BYTES = 250
const countBytes = (text: string) => new TextEncoder().encode(text).length

/** Whole letters, as many as fit. Where they don't, a digest of all tells them from others that begin alike. */
function shorten(text: string, maxBytes: number) {
  if (countBytes(text) <= maxBytes) return text
  const letters = [...text]
  const digest = letters.reduce((sum, letter) => (sum * 1114129 + letter.codePointAt(0)!) % 4294967291, 0)
  const end = `~${digest.toString(36)}`
  while (countBytes(letters.join('') + end) > maxBytes) letters.pop()
  return letters.join('') + end
}

const FORBIDDEN = /[\\/:*?"<>|\r\n]+/g

/** "报告:终稿.pdf" with suffix 12 is kept as "报告_终稿-12.pdf". */
function getSavedName(fileName: string, suffix?: Id | null) {
  const pieces = fileName.replace(FORBIDDEN, '_').split('.')
  const extension = pieces.pop()!
  const name = pieces.join('')
  const mark = suffix ? `-${suffix}`.replace(FORBIDDEN, '_') : ''
  const room = MAX_NAME_BYTES - countBytes(`.${extension}`)
  // the name gives way first; but a key may be as long
  const keptMark = shorten(mark, Math.max(room / 2, room - countBytes(name)))
  return `${shorten(name, room - countBytes(keptMark))}${keptMark}.${extension}`
}

/** Whether the app's folder has a file, and not such a page in its place. */
async function isKept(file: FilePlace, name = file.path) {
  const { fileSystem } = native
  const found = await fileSystem.stat(file).catch(() => undefined)
  if (!found || found.size > MAX_PAGE_BYTES) return !!found
  const { data } = await fileSystem.readFile(file)
  return !(await isSignInPage(base64ToBlob(data, ''), name))
}

/** Writes a file into the app's folder: as it comes from the content network, with the user's session from the API. */
async function fetchFile(address: string, file: FilePlace) {
  const url = resolveDownload(address)
  if (/cdn/i.test(address) && !isRelative(url)) {
    await native.fileSystem.downloadFile({ ...file, url })
    return 200
  }
  const { status, data } = await requestAPI.get<Blob>(url, undefined, {
    responseType: 'blob',
    silentError: true,
  })
  if (status === 200) await native.fileSystem.writeFile({ ...file, data: await toBase64(data) })
  return status
}

/** Keeps a file in the phone app's own folder and opens it there. What is kept already isn't loaded again. */
async function openOnPhone(url: string, fileName: string, suffix?: Id | null) {
  const { fileSystem, fileOpener } = native
  const file: FilePlace = { path: `resource/${getSavedName(fileName, suffix)}`, directory: 'LIBRARY' }
  if (!(await isKept(file))) {
    await fileSystem.mkdir({ ...file, path: 'resource', recursive: true }).catch(() => {}) // it is there
    await fileSystem.deleteFile(file).catch(() => {}) // such a page may have its name
    // The app may end at any time: only a whole file gets the name under which it is looked for.
    const part = { ...file, path: `${file.path}.part` }
    try {
      const status = await fetchFile(url, part)
      if (status !== 200) return refuse(`下载失败，状态码：${status}`)
      if (!(await isKept(part, file.path))) throw new Error('A sign-in page came instead of the file')
      await fileSystem.rename({ from: part.path, to: file.path, directory: file.directory })
    } catch (error) {
      await fileSystem.deleteFile(part).catch(() => {})
      throw error
    }
  }
  const { uri } = await fileSystem.getUri(file)
  await fileOpener.open({ filePath: uri, openWithDefault: true })
}

function downloadInBrowser(url: string, fileName: string) {
  const link = Object.assign(document.createElement('a'), { href: url, download: fileName, target: '_blank' })
  link.rel = 'noopener noreferrer'
  link.click()
}

/** Hands files to the user: a browser downloads them, the phone app keeps and opens them. */
export function useFileDownload() {
  const isDownloading = ref(false)

  /** `suffix` tells files of the same name apart. Never rejects. */
  async function startDownload(address: string, fileName: string, suffix?: Id | null) {
    const url = isRelative(address) ? serverOrigin() + address : address
    if (!url || !isWebUrl(url)) return refuse('下载出错，请重新下载')
    if (!platformFlags.isNativeMobile) return downloadInBrowser(url, fileName)
    if (!FORMATS.includes(fileName.split('.').pop()!.toLowerCase())) return refuse('不支持下载，请到PC端下载')
    isDownloading.value = true
    try {
      await openOnPhone(url, fileName, suffix)
    } catch {
      refuse('下载出错，请重新下载')
    } finally {
      isDownloading.value = false
    }
  }
  return { isDownloading, startDownload }
}
