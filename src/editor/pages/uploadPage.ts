/*
 * Runs the dialog page that uploads attachments for an editor and lists those it has. The page
 * stores nothing on a server itself: each file is posted to the opener, and the answer, matched by
 * its requestId, settles the promise that the upload waits for. The list lives in `files` and,
 * once the opener has told the editor's id, in local storage under that id. Changes to it go
 * through changeFiles, which also redraws it.
 */
import '@/service/web/allowStorage'
import type { UploadedFile } from '@/service/files/uploadedFile'
import { UPLOAD_RULES } from '@/service/files/uploadRules'
import { persist, readStored } from '@/service/state/persist'
import { findFileFault } from '../writing/findFileFault'
import { listenToOpener, tellOpener, type Answer } from './opener'
import './page.css'

const MAX_FILES = 5
/** An opener that hasn't answered for so long won't. */
const PATIENCE_MS = 300_000

type Stored = Extract<Answer, { dialogAction: 'uploadSuccess' }>

const find = <Element extends HTMLElement>(selector: string) => document.querySelector<Element>(selector)!
const [run, hint, choice, fault, listed] = ['#run', '#hint', '#choice', '#fault', '#listed'].map(find)

let editorId: string | undefined
let files: UploadedFile[] = []
let chosen: File[] = []
let isRunning = false
/**
 * Uploads that wait for the opener, by requestId. An entry is made before its message is posted
 * and dropped however the wait ends, so an answer that comes after the timeout finds nothing and
 * is ignored.
 */
const pending = new Map<string, { resolve: (answer: Stored) => void; reject: (reason: Error) => void }>()

function showFault(text = '') {
  fault!.textContent = text
  fault!.hidden = !text
}

/* ---------- The editor's list, in local storage ---------- */

const storageKey = () => `uploadedFiles_${editorId}`
/** Changes the list as it is now: the editor, too, adds files and takes them out. */
function changeFiles(change: (list: UploadedFile[]) => UploadedFile[]) {
  // Until the id is known the list is kept in memory alone, since the storage key is built from
  // it. Afterwards the change is applied to what storage holds at that moment, not to this page's
  // older copy.
  files = change(editorId ? readStored(storageKey(), files) : files)
  if (editorId) persist(storageKey(), JSON.stringify(files))
  showFiles()
}
const isListed = ({ fileKey }: UploadedFile, list = files) => list.some(file => file.fileKey === fileKey)
function removeFile(file: UploadedFile) {
  if (!confirm('确定要删除这个文件吗？')) return
  changeFiles(list => list.filter(({ fileKey }) => fileKey !== file.fileKey))
  tellOpener({ dialogAction: 'fileDeleted', editorId, fileKey: file.fileKey || null })
}

function describeFile(file: UploadedFile) {
  const row = document.createElement('li')
  const name = Object.assign(document.createElement('span'), { textContent: file.fileName || '未知文件名' })
  const link = Object.assign(document.createElement('a'), {
    textContent: '下载',
    target: '_blank',
    rel: 'noopener',
  })
  // An address of another scheme, such as "javascript:", leaves the link without href, and a click
  // on it leads nowhere.
  if (/^https?:/i.test(file.url)) link.href = file.url
  const remove = Object.assign(document.createElement('button'), {
    type: 'button',
    textContent: '✕',
    title: '删除',
  })
  remove.onclick = () => removeFile(file)
  row.append(name, link, remove)
  return row
}
function showFiles() {
  listed!.hidden = files.length === 0
  listed!.querySelector('ul')!.replaceChildren(...files.map(describeFile))
}

/* ---------- Choosing and uploading ---------- */

function choose(offered: FileList | null | undefined) {
  if (!offered?.length) return
  showFault()
  // A new choice replaces the former one. Of 7 files offered the first 5 stay, and the text below
  // names both numbers.
  chosen = [...offered].slice(0, MAX_FILES)
  const rest = offered.length > chosen.length
  choice!.textContent =
    chosen.length === 1
      ? chosen[0]!.name
      : `已选择 ${chosen.length} 个文件${rest ? `（共 ${offered.length} 个，超过限制已自动选择前 ${MAX_FILES} 个）` : ''}`
}

/** Has the opener store a file. */
function requestUpload(file: File) {
  const requestId = `upload_${Date.now()}_${Math.random()}`
  let timer: ReturnType<typeof setTimeout>
  return new Promise<Stored>((resolve, reject) => {
    pending.set(requestId, { resolve, reject })
    timer = setTimeout(() => reject(new Error(`文件 "${file.name}" 上传超时`)), PATIENCE_MS)
    tellOpener({ dialogAction: 'uploadFile', requestId, file })
  }).finally(() => {
    clearTimeout(timer)
    pending.delete(requestId)
  })
}

function describeStored(file: File, { url, data }: Stored): UploadedFile {
  return {
    fileName: file.name,
    fileExt: String(data.ext ?? ''),
    fileKey: String(data.fileKey ?? data.key ?? ''),
    fileSize: Number(data.fileSize ?? data.file_length ?? data.size ?? file.size),
    url,
    id: (data.id as number | undefined) ?? '',
  }
}

async function upload(file: File) {
  const stored = describeStored(file, await requestUpload(file))
  // The key is known only from the answer, so a duplicate shows after its upload. A file without a
  // key is never taken for one.
  if (stored.fileKey && isListed(stored)) throw new Error(`文件 "${file.name}" 已经上传过了，请勿重复上传`)
  changeFiles(list => [...list, stored])
  tellOpener({ dialogAction: 'fileUploaded', file: stored, editorId })
}

async function start() {
  if (isRunning) return
  showFault()
  const room = MAX_FILES - files.length
  if (chosen.length === 0) return showFault('请选择文件')
  if (room <= 0) return showFault(`最多只能上传${MAX_FILES}个文件`)
  const all = chosen.slice(0, room)
  // The whole batch is checked before anything is sent: one refused file stops them all.
  const refused = all.map(file => findFileFault(file, UPLOAD_RULES.editorPage)).find(Boolean)
  if (refused) return showFault(refused)
  // With 3 files listed and 4 chosen there is room for 2: the first 2 are uploaded, and this
  // notice is shown at the end together with any failures.
  const faults =
    chosen.length > room ? [`已有${files.length}个文件，还可上传${room}个，将只上传前${room}个文件`] : []

  isRunning = true
  run!.hidden = false
  hint!.hidden = true
  for (const [index, file] of all.entries()) {
    run!.textContent = `正在上传 (${index + 1}/${all.length})`
    // Files go one after another, so each is compared with a list that already has those before
    // it. A failure is noted and the next file still gets its turn.
    await upload(file).catch((error: Error) => faults.push(error.message))
  }
  isRunning = false
  run!.hidden = true
  hint!.hidden = false
  chosen = []
  choice!.textContent = ''
  showFault(faults.join('\n'))
}

/** Held here: Safari drops one that nobody holds while the user is still choosing, and nothing comes of it. */
const chooser = Object.assign(document.createElement('input'), { type: 'file', multiple: true })
chooser.onchange = () => {
  choose(chooser.files)
  chooser.value = '' // the same file may be chosen again
}
find('#browse').onclick = () => chooser.click()
find('#start').onclick = () => void start()
// Without this the browser lets nothing be dropped here, and the drop event below would not come.
addEventListener('dragover', event => event.preventDefault())
addEventListener('drop', event => {
  event.preventDefault()
  choose(event.dataTransfer?.files)
})

for (const name of ['fileUploaded', 'fileDeleted'])
  addEventListener(name, event => {
    // Only news about this page's own editor counts. The change that returns the list as it is
    // serves to read storage again and redraw.
    if (editorId && (event as CustomEvent<{ editorId?: string }>).detail?.editorId === editorId)
      changeFiles(list => list)
  })

listenToOpener(answer => {
  if (answer.dialogAction === 'editorIdResponse') {
    if (editorId) return
    // Taken before the id is set, because changeFiles then starts from the stored list. Early
    // files A and B with B and C in storage give B, C, A.
    const early = files // stored before the editor was known
    editorId = answer.editorId
    changeFiles(list => [...list, ...early.filter(file => !isListed(file, list))])
  } else if (answer.dialogAction === 'uploadSuccess') pending.get(answer.requestId)?.resolve(answer)
  else pending.get(answer.requestId)?.reject(new Error(answer.error || '上传失败'))
})
tellOpener({ dialogAction: 'getEditorId' })
