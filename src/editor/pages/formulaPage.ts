/*
 * Runs the dialog page on which a formula is drawn in a MathLive field or typed as LaTeX. The
 * formula in the page's address fills both at the start; afterwards LaTeX passes from the field to
 * the text on a click on #copy, and not the other way. Either one can be inserted: its picture
 * goes to the opener as HTML, followed by the request to close.
 */
import { MathfieldElement } from 'mathlive'
import { requireSettings } from '@/service/network/requireSettings'
import { settings } from '@/service/settings'
import { buildFormulaAddress, buildFormulaImage, readFormula } from './formulaImage'
import { tellOpener } from './opener'
import './page.css'

requireSettings()

const PREVIEW_MS = 200
/** Around the page, in px. */
const PADDING = 16

const isPhone = innerWidth < 768
const find = <Element extends HTMLElement>(selector: string) => document.querySelector<Element>(selector)!
const text = find<HTMLTextAreaElement>('textarea')
const inline = find<HTMLInputElement>('#inline')
const preview = find<HTMLImageElement>('#preview')

MathfieldElement.fontsDirectory = `${settings.cdnOrigin}/libs/mathlive/fonts`
MathfieldElement.soundsDirectory = null
const field = new MathfieldElement()
field.mathVirtualKeyboardPolicy = 'manual'
field.style.fontSize = isPhone ? '18px' : '24px'
find('#field').append(field)
if (matchMedia('(pointer: coarse)').matches) showKeyboardWhileWriting()

/** Touch screens have no keys for formulas. Within a frame the field would leave its own keyboard to the page around it. */
function showKeyboardWhileWriting() {
  field.mathVirtualKeyboardPolicy = 'sandboxed'
  const keyboard = window.mathVirtualKeyboard
  field.addEventListener('focusin', () => keyboard.show())
  field.addEventListener('focusout', () => keyboard.hide())
  // A keyboard 300 px high makes the padding 316 px, so that the end of the page can still be
  // scrolled above it.
  keyboard.addEventListener('geometrychange', () => {
    document.body.style.paddingBottom = `${keyboard.boundingRect.height + PADDING}px`
  })
}

function showPreview() {
  const latex = text.value.trim()
  preview.hidden = !latex
  if (latex)
    preview.src = buildFormulaAddress(
      settings.latexImageOrigin,
      `${inline.checked ? '\\inline ' : ''}${latex}`,
    )
}

/** Puts a formula into the text from which the page was opened. */
function insert(latex: string) {
  if (!latex.trim()) return alert('请输入公式')
  tellOpener({ dialogAction: 'insertContent', content: buildFormulaImage(settings.latexImageOrigin, latex) })
  tellOpener({ dialogAction: 'close' })
}

let timer: ReturnType<typeof setTimeout>
text.oninput = () => {
  // Each keystroke starts the wait of 200 ms again: a picture is requested once typing pauses, not
  // for every letter.
  clearTimeout(timer)
  timer = setTimeout(showPreview, PREVIEW_MS)
}
inline.onchange = showPreview
find('#copy').onclick = () => {
  const latex = field.getValue('latex')
  if (!latex) return
  // Setting the value by script fires no input event, so the preview has to be renewed by hand.
  text.value = latex
  showPreview()
}
find('#insert-drawn').onclick = () => insert(field.getValue('latex'))
find('#insert-text').onclick = () => insert(text.value)
find('#cancel').onclick = () => tellOpener({ dialogAction: 'close' })

const formula = readFormula(location.search)
field.setValue(formula, { silenceNotifications: true })
text.value = formula
showPreview()
field.focus()
