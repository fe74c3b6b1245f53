/** What the service for pictures of formulas is asked for. */
const formula4Image = (latex: string) =>
  latex
    .replace(/\\lt(?=[\d\s])/g, '<')
    .replace(/\\gt(?=[\d\s])/g, '>')
    .replace(/\s+/g, ' ')
    .replace(/(\{\d*\})$/, '$1 ')

/** The form in which a picture keeps its formula. */
export const formula4Raw = (latex: string) =>
  latex
    .replace(/\s+/g, '%20')
    .replace(/[)}\\\][]/g, sign => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`)

/** The address of a formula's picture. The service reads %XX and %uXXXX. */
export const buildFormulaAddress = (origin: string, latex: string) =>
  `${origin}/svg.image?${escape(formula4Image(latex))}`

const escapeHtml = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;')

export function buildFormulaImage(origin: string, latex: string) {
  const shown = escapeHtml(formula4Raw(latex))
  const address = escapeHtml(buildFormulaAddress(origin, latex))
  return `<img class="latex-formula-img" src="${address}" alt="${shown}" data-latex="${shown}">`
}

/** The formula that a page's address names in `c`, in the form in which pictures keep it. */
export function readFormula(search: string) {
  const [, raw = ''] = /^\?*(?:.*&)?c=([^&]*)/.exec(search) ?? []
  try {
    return decodeURIComponent(raw).replace(/%(29|7D|5C|20|5D|5B)/g, sign => decodeURIComponent(sign))
  } catch {
    return ''
  }
}
