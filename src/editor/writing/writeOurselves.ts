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
  const fragment = editor.getDoc().createDocumentFragment()
  fragment.append(...body.childNodes)
  return fragment
}

const findParagraph = ({ dom, selection }: Editor) =>
  dom.getParent(selection.getRng().startContainer, node => /^(P|H[1-6]|PRE)$/.test(node.nodeName))

/** Blocks that arrive in the middle of a paragraph part it in two. */
function insertBlocks(editor: Editor, content: DocumentFragment, paragraph: Node) {
  const rest = editor.dom.createRng()
  const { startContainer, startOffset } = editor.selection.getRng()
  rest.setStart(startContainer, startOffset)
  rest.setEndAfter(paragraph)
  const tail = rest.extractContents()
  ;(paragraph as Element).after(content, tail)
}

function insertAtSelection(editor: Editor, content: DocumentFragment) {
  const { dom, selection } = editor
  const last = content.lastChild
  if (!last) return
  const range = selection.getRng()
  range.deleteContents()
  const paragraph = findParagraph(editor)
  if (paragraph && [...content.children].some(child => dom.isBlock(child))) {
    insertBlocks(editor, content, paragraph)
    for (const part of [paragraph, last.nextSibling])
      if (part && part.nodeName === paragraph.nodeName && dom.isEmpty(part)) dom.remove(part)
  } else range.insertNode(content)
  const behind = dom.createRng()
  behind.setStartAfter(last)
  behind.collapse(true)
  selection.setRng(behind)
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
