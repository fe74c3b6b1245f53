import { handleInputPasteText } from 'simple-mind-map/src/utils/index.js'
import { readCopiedWords } from '../document/copiedNodes'
import { isTextField } from './createEngine'

/** Where nodes and associative lines are written. */
const FIELDS_ON_MAP = '.smm-node-edit-wrap, .associative-line-text-edit-warp'

/**
 * Pastes words into the fields of the editor, of copied nodes their own. To be called before the engine hears of the
 * event: it would write foreign HTML into the page.
 */
export function pasteWords(event: ClipboardEvent) {
  const field = document.activeElement!
  // the browser would take the field that was used last
  if (!isTextField(field)) return event.preventDefault()
  const isOnMap = !!field.closest(FIELDS_ON_MAP)
  const text = event.clipboardData?.getData('text') ?? ''
  const copied = readCopiedWords(text)
  if (!isOnMap && copied === undefined) return
  event.preventDefault()
  event.stopPropagation()
  const words = copied ?? text
  if (!isOnMap) document.execCommand('insertText', false, words)
  else if (words) handleInputPasteText(event, words)
}
