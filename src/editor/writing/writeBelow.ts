import type { Editor } from 'hugerte'

/** A letter, or what a soft keyboard or an input method makes of a touch. Safari tells of it when the word has begun. */
const isWriting = ({ key, keyCode, ctrlKey, metaKey, isComposing }: KeyboardEvent) =>
  !ctrlKey && !metaKey && !isComposing && (keyCode === 229 || key.length === 1)

const SEEN = 'img, video, audio, table, hr, [contenteditable="false"]'

/** Whether nothing that one sees lies outside of what is chosen. */
function isAllChosen(editor: Editor) {
  const { dom, selection } = editor
  const body = editor.getBody()
  const { startContainer, startOffset, endContainer, endOffset, collapsed } = selection.getRng()
  if (collapsed) return false
  const [before, after] = [dom.createRng(), dom.createRng()]
  before.selectNodeContents(body)
  before.setEnd(startContainer, startOffset)
  after.selectNodeContents(body)
  after.setStart(endContainer, endOffset)
  return [before, after].every(rest => {
    const content = rest.cloneContents()
    return !/[^\s\u200b\ufeff]/.test(content.textContent) && !content.querySelector(SEEN)
  })
}

/** What the first words stand in, without them. Nothing for those of a table, code sample or formula. */
function readLook(editor: Editor) {
  const body = editor.getBody()
  const words = editor.getDoc().createTreeWalker(body, NodeFilter.SHOW_TEXT).nextNode()
  let look = '<br>'
  for (let around = words?.parentElement; around && around !== body; around = around.parentElement) {
    if (around.matches('table, [contenteditable="false"]')) return ''
    if (around.matches('a')) continue // the new words lead nowhere
    const empty = around.cloneNode() as Element
    empty.innerHTML = look
    look = empty.outerHTML
  }
  return look
}

/** Tables, code samples and formulas must not be where the text ends: the library offers no way out of them. */
export function writeBelow(editor: Editor) {
  function beginBelow(block: Element) {
    const paragraph = editor.dom.create('p', {}, '<br>')
    block.after(paragraph)
    editor.selection.setCursorLocation(paragraph, 0)
  }

  /** It would go into the table, or before the code, and a soft keyboard has no keys that lead out. */
  editor.on('click', ({ clientY }) => {
    const last = [...editor.getBody().querySelectorAll(':scope > :not([data-mce-bogus])')].at(-1)
    if (!last?.matches('table, pre, [contenteditable="false"]') || editor.mode.isReadOnly()) return
    if (clientY > last.getBoundingClientRect().bottom) beginBelow(last)
  })

  /** By themselves browsers leave some of a text that ends with one of them, or lose its look or the first letter. */
  function replaceAll(event: KeyboardEvent) {
    const isDeleting = /^(Backspace|Delete)$/.test(event.key)
    if (!(isDeleting || isWriting(event)) || editor.mode.isReadOnly() || !isAllChosen(editor)) return
    editor.undoManager.ignore(() => editor.setContent(isDeleting ? '' : readLook(editor)))
    if (!isDeleting) {
      editor.selection.select(editor.getBody(), true)
      return editor.selection.collapse(true)
    }
    event.preventDefault()
    editor.undoManager.add()
  }
  editor.on('init', () => editor.on('keydown', replaceAll)) // behind the library, which has noted the text by then

  /** Beside pieces and tables there is only a cursor, but no line: Chromium would tear apart the Chinese words. */
  function writeBetweenBlocks() {
    const { dom, selection } = editor
    const { startContainer, startOffset, collapsed } = selection.getRng()
    const before =
      startContainer === editor.getBody()
        ? startContainer.childNodes[startOffset - 1]
        : dom.getParent(startContainer, '[data-mce-caret]')
    if (collapsed && before && dom.isBlock(before)) beginBelow(before)
  }

  /** It would swallow every key while a piece is chosen, as a code sample is that was just added. */
  editor.on('keydown', event => {
    const { dom, selection } = editor
    const piece = selection.getNode()
    const isChosen = piece.getAttribute('contenteditable') === 'false'
    if (editor.mode.isReadOnly()) return
    if (isChosen && event.key === 'Enter') event.preventDefault()
    else if (!isWriting(event)) return
    if (!isChosen) writeBetweenBlocks()
    else if (dom.isBlock(piece)) beginBelow(piece)
    else {
      selection.select(piece)
      selection.collapse()
    }
  })

  /** A line that is broken before a formula begins there: the library would have one write into the formula, or above it. */
  editor.on('input', ({ inputType }) => {
    if (!/^insert(Paragraph|LineBreak)$/.test(inputType)) return
    const { startContainer, startOffset } = editor.selection.getRng()
    const formula = editor.dom.getParent(
      startContainer.childNodes[startOffset] ?? startContainer,
      '.math-tex',
    )
    if (!formula) return
    const begin = editor.dom.createRng()
    begin.setStartBefore(formula)
    editor.selection.setRng(begin)
  })

  /** Chromium loses what is composed right behind code that ends with a line break. Nobody sees that break. */
  editor.on('compositionstart', () => {
    for (const code of editor.dom.select('pre')) {
      let end: Node = code
      while (end.lastChild) end = end.lastChild
      const { data = '', deleteData } = end as Partial<Text>
      deleteData?.call(end, data.replace(/\n+$/, '').length, data.length)
    }
  })
}
