import type { Editor } from 'hugerte'
import { cleanHtml } from '@/ui/cleanHtml'
import { checkElement, findFormulas } from '../plugins/formulaElements'

/** What the library marks as one piece when it writes content itself: code samples and the like. */
const PIECES = 'pre[class*="language-"], .mceNonEditable'

/** HTML from outside, safe and in the form in which it is edited. */
function readContent(editor: Editor, html: string) {
  const { body } = new DOMParser().parseFromString(cleanHtml(html), 'text/html')
  for (const piece of body.querySelectorAll(PIECES)) piece.setAttribute('contenteditable', 'false')
  findFormulas(body).forEach(checkElement)
  for (const line of body.querySelectorAll('p:empty')) line.innerHTML = '<br>' // else nobody gets there
  const fragment = editor.getDoc().createDocumentFragment()
  fragment.append(...body.childNodes)
  return fragment
}

/** A paragraph that arrives alone joins the one in which it lands: its words, in their look. */
function openParagraph(content: DocumentFragment) {
  const [paragraph, ...others] = content.children
  if (paragraph?.nodeName !== 'P' || others.length || content.textContent !== paragraph.textContent) return
  const style = paragraph.getAttribute('style')
  const words = paragraph.ownerDocument.createElement('span')
  words.append(...paragraph.childNodes)
  if (style) words.setAttribute('style', style)
  paragraph.replaceWith(...(style ? [words] : words.childNodes))
}

/** The items of a list that arrives alone join the list in which they land. Returns whether they do. */
function openList(content: DocumentFragment) {
  const [list, ...others] = content.children
  if (!list?.matches('ol, ul') || others.length || content.textContent.trim() !== list.textContent.trim())
    return false
  content.replaceChildren(...list.children)
  return true
}

/** Blocks that arrive in the middle of a paragraph, or of a list's item, part it in two. */
function insertBlocks({ dom, selection }: Editor, content: DocumentFragment, paragraph: Element) {
  const rest = dom.createRng()
  const { startContainer, startOffset } = selection.getRng()
  rest.setStart(startContainer, startOffset)
  rest.setEndAfter(paragraph)
  const tail = rest.extractContents().firstElementChild!
  paragraph.after(content, tail)
  for (const part of [paragraph, tail]) if (dom.isEmpty(part)) part.remove()
}

/** One writes on behind what was inserted: within its last paragraph, if it ends with one. */
function writeBehind({ dom, selection }: Editor, last: ChildNode) {
  const isOpen = dom.isBlock(last) && !last.matches('[contenteditable="false"]')
  if (isOpen && last.matches('table, pre, hr')) {
    const paragraph = dom.create('p', {}, '<br>')
    last.after(paragraph)
    return selection.setCursorLocation(paragraph, 0)
  }
  if (isOpen) selection.select(last, true)
  else {
    const behind = dom.createRng()
    behind.setStartAfter(last)
    selection.setRng(behind)
  }
  selection.collapse()
}

function insertAtSelection(editor: Editor, content: DocumentFragment) {
  const { dom, selection, undoManager } = editor
  if (!selection.isCollapsed()) undoManager.ignore(() => editor.execCommand('Delete')) // joins what it leaves
  const block = dom.getParent(selection.getRng().startContainer, dom.isBlock)
  const isParagraph =
    !!block && (/^(P|H[1-6]|PRE)$/.test(block.nodeName) || (block.nodeName === 'LI' && openList(content)))
  if (block && !(isParagraph && dom.isEmpty(block))) openParagraph(content)
  const last = content.lastChild
  if (!last) return
  if (isParagraph && [...content.children].some(child => dom.isBlock(child)))
    insertBlocks(editor, content, block)
  else selection.getRng().insertNode(content)
  // the empty rest of a text that was parted: Chromium would leave there the first letter of a Chinese word
  if (last.nextSibling?.nodeValue === '') last.nextSibling.remove()
  writeBehind(editor, last)
}

/**
 * Writes content into the editor without the library's parser, which would change elements that it doesn't know.
 * Steps that are undone stay the library's: they hold what has stood there before.
 */
export function writeOurselves(editor: Editor) {
  editor.on('BeforeSetContent', event => {
    const isEmptied = !event.selection && !String(event.content).trim()
    if (event.format === 'raw' || isEmptied) return // the library gives an empty text its first paragraph
    event.preventDefault()
    const content = readContent(editor, String(event.content))
    if (event.selection) insertAtSelection(editor, content)
    else editor.getBody().replaceChildren(content)
    setTimeout(() => editor.removed || editor.dispatch('change'))
  })
}
