import type { Editor, RawEditorOptions } from 'hugerte'
import { platformFlags } from '@/service/native/platformFlags'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { lockPaste } from '../lockPaste'
import { formatPainter } from '../plugins/formatPainter'
import { texFormula } from '../plugins/texFormula'
import { openBehindKeyboard } from './androidToolbar'
import { fillCaptions } from './captions'
import { makeInTurn } from './makeInTurn'
import { isNamedPicture, refuseOthers } from './pictures'
import { pasteOurselves } from './pasteOurselves'
import { receivePasted } from './receivePasted'
import { writeBelow } from './writeBelow'
import { writeOurselves } from './writeOurselves'

interface EditorSetup {
  /** Fields of the editor's dialogs take nothing pasted either. */
  isPasteLocked: boolean
  /** Opens the upload of files. */
  showUploads: () => void
  /** Gives the editor its content. */
  fill: (editor: Editor) => void
  /** The content may have changed. */
  onChange: () => void
}

const UPLOAD_ICON =
  '<svg width="24" height="24"><path d="M3.5 18V6.5a1 1 0 0 1 1-1H9l2 2.5h8.5a1 1 0 0 1 1 1V18a1 1 0 0 1-1 1h-15a1 1 0 0 1-1-1Zm8.5-1.5v-5m-2.3 2 2.3-2.3 2.3 2.3" fill="none" stroke="currentColor" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round"/></svg>'

/** The button that attaches files to the text. */
function ebookfileupload({ ui }: Editor, onAction: () => void) {
  ui.registry.addIcon('upfile', UPLOAD_ICON)
  ui.registry.addButton('ebookfileupload', { icon: 'upfile', tooltip: '文件上传', onAction })
}

function lockDialogs(editor: Editor) {
  editor.on('OpenWindow', () => {
    for (const field of document.querySelectorAll<HTMLElement>('.tox-dialog :is(input, textarea)'))
      lockPaste(field)
  })
}

/** The dialog for pictures would pass over other files without a word. */
function refuseOtherFiles(box: Element, hasUploads: boolean, onRefused: () => void) {
  const look = (files?: FileList | null) => {
    if (!files?.length || [...files].some(isNamedPicture)) return
    refuseOthers(hasUploads)
    setTimeout(onRefused)
  }
  box.addEventListener('change', ({ target }) => look((target as HTMLInputElement).files), true)
  box.addEventListener('drop', event => look((event as DragEvent).dataTransfer?.files), true)
}

/** Pictures are uploaded, not linked: their dialog shows nothing else, and ends when one has been stored. */
function uploadPictures(editor: Editor, hasUploads: boolean) {
  editor.on('OpenWindow', ({ dialog }) => {
    const box = [...document.querySelectorAll('.tox-dialog')].at(-1)
    if (
      !box ||
      !('showTab' in dialog) ||
      !/图片|image/i.test(box.querySelector('.tox-dialog__title')?.textContent ?? '')
    )
      return
    box.classList.add('image-dialog-upload-only')
    dialog.showTab('upload')
    // the library hides or disables what has the focus, at the beginning and for each file
    const focus = () => box.querySelector<HTMLElement>('.tox-dropzone button')?.focus()
    setTimeout(focus)
    refuseOtherFiles(box, hasUploads, focus)
    editor.windowManager.alert = focus // our own notice has said what is wrong
    const [link, upload] = box.querySelectorAll('[role="tab"]')
    if (!link || !upload) return
    const observer = new MutationObserver(() => {
      if (link.ariaSelected !== 'true') return // it comes back with the address of what was uploaded
      observer.disconnect()
      box.querySelector<HTMLElement>('.tox-dialog__footer .tox-button:not(.tox-button--secondary)')?.click()
      const picture = editor.selection.getNode()
      editor.selection.collapse() // it stays selected otherwise, and the next picture or letter would replace it
      // it has no height yet, and below a full page nobody would see that it has come
      picture.addEventListener('load', () => picture.scrollIntoView({ block: 'nearest' }), { once: true })
    })
    observer.observe(link, { attributeFilter: ['aria-selected'] })
  })
}

/** The library closes a dialog when Escape is let go, also where that key has only taken back the letters of a Chinese word. */
function closeByOwnEscape(editor: Editor) {
  editor.on('OpenWindow', () => {
    const box = [...document.querySelectorAll<HTMLElement>('.tox-dialog')].at(-1)
    let isPressed = false
    box?.addEventListener('keydown', ({ keyCode }) => (isPressed = keyCode === 27), true)
    box?.addEventListener(
      'keyup',
      event => event.key === 'Escape' && !isPressed && event.stopImmediatePropagation(),
      true,
    )
  })
}

/** A formula or code sample that is being written isn't given up without a question. The text doesn't know of it yet. */
function askBeforeLosing(editor: Editor) {
  editor.on('OpenWindow', ({ dialog }) => {
    const box = [...document.querySelectorAll('.tox-dialog')].at(-1)
    const field = box?.querySelector('textarea')
    if (!box || !field) return
    const first = field.value
    const isTyped = () => field.value !== first
    editor.once('CloseWindow remove', suppressNetworkReload(isTyped))
    function ask(event: Event) {
      if (!isTyped()) return
      event.stopImmediatePropagation()
      editor.windowManager.confirm('填写的内容还没有保存，确定要关闭吗？', isSure =>
        isSure ? dialog.close() : field!.focus(),
      )
      document.querySelector<HTMLElement>('.tox-confirm-dialog .tox-button--secondary')!.focus() // "否"
    }
    box.addEventListener('keyup', event => (event as KeyboardEvent).key === 'Escape' && ask(event), true)
    box.querySelector('.tox-dialog__header button')?.addEventListener('click', ask, true)
  })
}

/** The library has English words for it, and no role that lets them be read. */
function nameResizeHandle(editor: Editor) {
  const handle = editor.getContainer().querySelector('.tox-statusbar__resize-handle')
  handle?.setAttribute('role', 'button')
  handle?.setAttribute('aria-label', '按上下键调整高度')
}

/** Makes an editor on `area`. Resolves when it can be written into; it is gone when `end` was aborted before. */
export async function createEditor(area: HTMLTextAreaElement, options: RawEditorOptions, setup: EditorSetup) {
  await window.editorLoader.isReady()
  return makeInTurn(area, () => startEditor(area, options, setup))
}

async function startEditor(
  area: HTMLTextAreaElement,
  options: RawEditorOptions,
  { isPasteLocked, showUploads, fill, onChange }: EditorSetup,
) {
  const { hugerte } = window
  if (!hugerte || !area.isConnected) return
  const hasUploads = /ebookfileupload/.test(String(options.toolbar))
  hugerte.PluginManager.add('formatpainter', formatPainter)
  hugerte.PluginManager.add('texFormula', texFormula)

  const [editor] = await hugerte.init({
    ...options,
    target: area,
    setup(editor) {
      ebookfileupload(editor, showUploads)
      writeOurselves(editor)
      fillCaptions(editor)
      uploadPictures(editor, hasUploads)
      closeByOwnEscape(editor)
      askBeforeLosing(editor)
      writeBelow(editor)
      if (isPasteLocked) lockDialogs(editor)
      else receivePasted(editor, hasUploads)
      editor.on('change input undo redo blur', onChange)
      editor.on('init', () => {
        fill(editor)
        nameResizeHandle(editor)
        if (isPasteLocked) lockPaste(editor.getBody())
        else if (window.editorNeedsCompat) pasteOurselves(editor)
        if (platformFlags.isAndroid) openBehindKeyboard(editor)
      })
    },
  })
  if (!editor) throw new Error('编辑器初始化失败，无法获取编辑器实例')
  if (!area.isConnected) return void editor.remove() // its screen has closed meanwhile
  return editor
}
