import { readFileSync } from 'node:fs'

export const escapeXml = (text: string) =>
  text.replace(/[&<>"]/g, sign => ({ '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' })[sign]!)

/** A picture of its own: pages show it by address, so it brings its size and fonts along. */
export const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" ` +
  `font-family="'PingFang SC','Noto Sans CJK SC','Noto Sans SC','Microsoft YaHei',sans-serif">${content}</svg>`

const sprite = readFileSync(new URL('../../src/ui/icons.svg', import.meta.url), 'utf8')

/** One of the application's icons, 24 units wide at the place given. */
export function icon(name: string, x: number, y: number, scale = 1, color = '#fff') {
  const lines = sprite.split(`id="icon-${name}"`)[1]?.split('>').slice(1).join('>').split('</symbol>')[0]
  return `<g transform="translate(${x} ${y}) scale(${scale})" fill="none" stroke="${color}" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round">${lines}</g>`
}

/** The same number for the same text, to choose a look by. */
export const hash = (text: string) =>
  [...text].reduce((sum, sign) => (sum * 31 + sign.codePointAt(0)!) % 1_000_003, 7)

/** Width of a text in ems. */
export const measure = (text: string) =>
  [...text].reduce((width, sign) => width + (sign > '\u2e80' ? 1 : /[A-Z]/.test(sign) ? 0.68 : 0.56), 0)
