import { escapeXml } from '../../drawings/svg.ts'

const marks =
  /\$([^$]+)\$|`([^`]+)`|\*\*(.+?)\*\*|\*(.+?)\*|\[([^\]]+)\]\{(.+?)\}|\[([^\]]+)\]\((\S+?)\)|([&<>])/g

/** A line of an article's source as HTML: $formula$, `code`, **strong**, *italic*, [term]{explanation}, [link](address). */
export const inlineHtml = (text: string): string =>
  text.replace(marks, (_, formula, code, strong, italic, term, explanation, link, address, sign) => {
    if (formula) return `<span class="math-tex">\\(${escapeXml(formula)}\\)</span>`
    if (code) return `<code>${escapeXml(code)}</code>`
    if (strong) return `<strong>${inlineHtml(strong)}</strong>`
    if (italic) return `<em>${inlineHtml(italic)}</em>`
    if (term)
      return (
        `<span class="ebook-card mceNonEditable" data-ebook-type="mark">` +
        `<span class="mark-popup">${inlineHtml(explanation)}</span><span class="mark-text">${term}</span></span>`
      )
    if (link) return `<a href="${escapeXml(address)}" target="_blank" rel="noopener">${link}</a>`
    return escapeXml(sign)
  })
