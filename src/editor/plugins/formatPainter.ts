/*
 * Adds a toggle button that carries formatting from one place to another. Pressing it keeps the
 * formats at the cursor in `held`; the next release of mouse, key or finger that leaves text
 * selected replaces that text's formatting with them, once. Pressing it again before that lets
 * them go.
 */
import type { Editor } from 'hugerte'

type Format = [name: string, values?: { value: string }]
const MARKS = ['bold', 'italic', 'underline', 'strikethrough', 'superscript', 'subscript']
const STYLES = {
  color: 'forecolor',
  'background-color': 'hilitecolor',
  'font-size': 'fontsize',
  'font-family': 'fontname',
}

/** Picks up the format at the cursor and gives it to what is selected next. */
export function formatPainter(editor: Editor) {
  let held: Format[] | undefined
  let showHeld: (isHeld: boolean) => void = () => {}
  const hold = (formats?: Format[]) => showHeld(!!(held = formats))

  function pick() {
    const formats: Format[] = editor.formatter.matchAll(MARKS).map(name => [name])
    const around = editor.dom.getParents(editor.selection.getStart(), node => !editor.dom.isBlock(node))
    for (const [style, format] of Object.entries(STYLES)) {
      // Parents come innermost first, so the nearest one wins: 14px within 18px gives 14px.
      const value = around.map(node => editor.dom.getStyle(node as Element, style)).find(Boolean)
      if (value) formats.push([format, { value }])
    }
    return formats
  }
  function paint() {
    if (!held || editor.selection.isCollapsed()) return
    const formats = held
    hold()
    // One transaction makes clearing and applying a single step to undo.
    editor.undoManager.transact(() => {
      editor.execCommand('RemoveFormat')
      formats.forEach(([name, values]) => editor.formatter.apply(name, values))
    })
  }
  editor.on('mouseup keyup touchend', () => void setTimeout(paint)) // the selection follows the event
  editor.ui.registry.addToggleButton('formatpainter', {
    icon: 'format-painter',
    tooltip: '格式刷',
    onAction: () => hold(held ? undefined : pick()),
    onSetup: ({ setActive }) => {
      showHeld = setActive
      return () => {}
    },
  })
}
