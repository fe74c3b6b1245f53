/*
 * Shows code samples either coloured or plain. Each sample is first lifted out of bold, italic or
 * underline elements around it, then coloured or stripped of its colours, and finally given back
 * the author's formatting inside the code. That formatting travels as runs of text with positions,
 * taken from the stored data or else read from the markup. The class prism-processed makes a
 * second pass skip samples that are already done.
 */
import { colourCode } from '@/ui/colourCode'
import { listCodeFormats, readStoredFormats, reapplyCodeFormats } from './codeFormats'
import { forEachMatch } from '@/ui/forEachMatch'

export const CODE_BLOCKS = 'pre[class*="language-"], pre.richcodesample-block'

const formatClasses: Record<string, string> = {
  B: 'has-bold-format',
  STRONG: 'has-bold-format',
  I: 'has-italic-format',
  EM: 'has-italic-format',
  U: 'has-underline-format',
}

/** A block that is bold or the like as a whole stands in such an element. A class takes its place. */
function unwrap(pre: HTMLElement) {
  let outermost: HTMLElement | undefined
  for (let parent = pre.parentElement; parent; parent = parent.parentElement) {
    const formatClass = formatClasses[parent.tagName]
    if (!formatClass) break
    pre.classList.add(formatClass)
    outermost = parent
  }
  outermost?.before(pre)
  if (outermost?.textContent.trim() === '') outermost.remove()
}

function removeColours(code: HTMLElement) {
  code.querySelectorAll('.line-numbers-rows').forEach(rows => rows.remove())
  // Moves the child nodes up instead of flattening them to text, so that a "b", "i" or "u" inside
  // a token survives.
  code.querySelectorAll('span[class*="token"]').forEach(token => token.replaceWith(...token.childNodes))
}

/** Colours code samples, or shows them plain. What their authors made bold, italic or underlined stays so. */
export const highlightCodeBlocks = (root: HTMLElement, isHighlighted: boolean) =>
  forEachMatch(root, CODE_BLOCKS, pre => {
    const code = pre.querySelector('code')
    if (!code || pre.matches('.richcodesample-empty, .prism-processed')) return
    pre.classList.add('prism-processed')
    unwrap(pre)

    const stored = readStoredFormats(pre)
    let formats = stored ?? []
    if (!isHighlighted) removeColours(code)
    else if (!code.querySelector('.token')) {
      const [, language = 'markup'] = /language-(\S+)/.exec(pre.className) ?? []
      const coloured = colourCode(code.textContent, language)
      if (coloured !== undefined) {
        // Has to come before the next line, which replaces the author's elements. If nothing is
        // coloured, they stay in place and need no putting back.
        formats = stored ?? listCodeFormats(code)
        code.innerHTML = coloured
      }
    }
    reapplyCodeFormats(code, formats)
    if (stored) delete pre.dataset.formats
  })
