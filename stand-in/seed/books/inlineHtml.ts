import { escapeXml } from '../../drawings/svg.ts'

/** Options are letters to choose from; without any the place is a blank to fill in. */
function writeExercise(key: string, isMultiple: boolean, options?: string) {
  if (!options) return `<span class="fill-blank" data-scope="fill" data-field-id="${key}"></span>`
  const choices = options.split('; ').map((option, n) => {
    const letter = 'ABCDEF'[n]
    return `<span class="ebook-choice-option" data-choice-key="${letter}">${letter}．${inlineHtml(option)}</span>`
  })
  const kind = isMultiple ? ' data-choice-multiple="true"' : ''
  return `<span class="ebook-choice-scope" data-fill-type="choice" data-field-id="${key}"${kind}>${choices.join('')}</span>`
}

const marks = new RegExp(
  [
    String.raw`\$(?<formula>[^$]+)\$`,
    '`(?<code>[^`]+)`',
    String.raw`\*\*(?<strong>.+?)\*\*`,
    String.raw`\*(?<italic>.+?)\*`,
    String.raw`\[(?<term>[^\]]+)\]\{(?<explanation>.+?)\}`,
    String.raw`\[(?<link>[^\]]+)\]\((?<address>\S+?)\)`,
    String.raw`\{\?(?<key>\w+)(?<several>\*?)(?: (?<options>[^}]+))?\}`,
    '(?<sign>[&<>])',
  ].join('|'),
  'g',
)

/**
 * A line of an article's source as HTML: $formula$, `code`, **strong**, *italic*, [term]{explanation}, [link](address),
 * {?key} a blank, {?key one; two; three} a choice, {?key* one; two; three} one with several answers.
 */
export const inlineHtml = (text: string): string =>
  text.replace(marks, (...found) => {
    const part = found.at(-1) as Record<string, string | undefined>
    if (part.formula) return `<span class="math-tex">\\(${escapeXml(part.formula)}\\)</span>`
    if (part.code) return `<code>${escapeXml(part.code)}</code>`
    if (part.strong) return `<strong>${inlineHtml(part.strong)}</strong>`
    if (part.italic) return `<em>${inlineHtml(part.italic)}</em>`
    if (part.link)
      return `<a href="${escapeXml(part.address!)}" target="_blank" rel="noopener">${part.link}</a>`
    if (part.key) return writeExercise(part.key, !!part.several, part.options)
    if (part.sign) return escapeXml(part.sign)
    return (
      `<span class="ebook-card mceNonEditable" data-ebook-type="mark">` +
      `<span class="mark-popup">${inlineHtml(part.explanation!)}</span><span class="mark-text">${part.term}</span></span>`
    )
  })
