/*
 * Draws the TeX formulas in an editor's document and opens one dialog for adding or changing them.
 * Newly set content is drawn at once, edits after a pause, and HTML read from the editor passes
 * through `writeStoredFormulas` first. A click on a formula and the toolbar button both end in
 * `openFormulaEditor`, which writes to the formula it is given or inserts a new one.
 */
import type { Editor } from 'hugerte'
import { platformFlags } from '@/service/native/platformFlags'
import { drawAlone } from './drawAlone'
import { drawFormulas } from './drawFormulas'
import { createFormula, FORMULA, writeFormula, writeStoredFormulas } from './formulaElements'
import { normalizeLatexFromHtml, stripLatexDelimiters } from './latex'

const NAME = 'MathJax'
const PAUSE_MS = 400

/** Formulas in TeX: typeset while one writes, and edited in a dialog. */
export function texFormula(editor: Editor) {
  /** Android loses the selection when the keyboard closes. */
  let lastFormula: HTMLElement | undefined
  let timer: ReturnType<typeof setTimeout>

  const findAround = (node: Node | null) =>
    (node && editor.dom.getParent<HTMLElement>(node, `.${FORMULA}`)) || undefined

  const draw = () => void drawFormulas(editor.getDoc())
  editor.on('SetContent', draw)
  editor.on('change', () => {
    clearTimeout(timer)
    // Each change restarts the wait: changes at 0, 300 and 600 ms lead to one drawing, at 1000 ms.
    timer = setTimeout(draw, PAUSE_MS)
  })
  editor.on('GetContent', event => {
    if (event.format === 'html') event.content = writeStoredFormulas(String(event.content))
  })
  editor.on('remove', () => clearTimeout(timer))
  editor.on('click', ({ target }) => {
    const formula = findAround(target as Node)
    if (formula && !editor.mode.isReadOnly()) openFormulaEditor(formula)
  })
  // A selection outside formulas leaves the last one remembered.
  if (platformFlags.isAndroid)
    editor.on('NodeChange', ({ element }) => (lastFormula = findAround(element) ?? lastFormula))

  /** The formula that the toolbar's button means. */
  function findChosen() {
    const found = findAround(editor.selection.getNode())
    // The remembered formula counts only while the selection is the body itself. A cursor in
    // ordinary text gives `undefined`, and so a new formula.
    if (found || !platformFlags.isAndroid || editor.selection.getNode() !== editor.getBody()) return found
    // A formula deleted meanwhile is still referenced here, but must not be edited.
    return lastFormula?.isConnected ? lastFormula : undefined
  }

  /** Changes `formula`, or adds one at the cursor. */
  function openFormulaEditor(formula?: HTMLElement) {
    const initial = stripLatexDelimiters(normalizeLatexFromHtml((formula?.dataset.latex ?? '').trim()))
    // The editor's id keeps the previews of several editors on a page apart.
    const host = `${editor.id}_preview`

    function showPreview(text: string) {
      const preview = document.getElementById(host)
      if (preview) void drawAlone(preview, stripLatexDelimiters(text.trim()))
    }

    editor.windowManager.open({
      title: NAME,
      body: {
        type: 'panel',
        items: [
          { type: 'textarea', name: 'title', label: 'LaTex' },
          { type: 'checkbox', name: 'inline', label: '行内公式' },
          { type: 'htmlpanel', html: `<div id="${host}" class="formula-preview"></div>` },
        ],
      },
      initialData: { title: initial, inline: !!formula?.classList.contains('math-inline') },
      buttons: [{ type: 'submit', text: 'OK', buttonType: 'primary' }],
      onChange: (dialog, { name }) => name === 'title' && showPreview(dialog.getData().title),
      onSubmit(dialog) {
        const { title, inline } = dialog.getData()
        const latex = normalizeLatexFromHtml(stripLatexDelimiters(title.trim()))
        dialog.close()
        // One transaction makes the whole change a single undo step.
        editor.undoManager.transact(() => {
          if (formula) writeFormula(formula, latex, inline)
          else editor.insertContent(createFormula(latex, inline).outerHTML)
        })
        draw()
      },
    })
    // `onChange` reports only later edits, so the initial text is drawn here, once the dialog has
    // been opened with its host element.
    showPreview(initial)
  }

  editor.ui.registry.addToggleButton('texFormula', {
    text: `${NAME}公式`,
    tooltip: NAME,
    onAction: () => openFormulaEditor(findChosen()),
    onSetup: ({ setActive }) => {
      const update = () => setActive(!!findAround(editor.selection.getNode()))
      editor.on('NodeChange', update)
      return () => void editor.off('NodeChange', update)
    },
  })
}
