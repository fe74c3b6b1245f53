import { settings } from '@/service/settings'
import { parseJson } from '@/service/web/parseJson'
import { forEachMatch } from '@/ui/forEachMatch'

type TemplateVars = Record<string, string | undefined>

/** Variables whose names don't follow from their keys. */
const ownNames: Record<string, string[]> = {
  pianFontSize: ['--cl-pian-title-font-size'],
  auxiH1FontSize: ['--cl-auxi-h1-font-size', '--cl-auxiliary-h1-font-size'],
  auxiH2FontSize: ['--cl-auxi-h2-font-size', '--cl-auxiliary-h2-font-size'],
}
/** "h1FontSize" sets "--cl-h1-font-size". */
const toNames = (key: string) =>
  ownNames[key] ?? [`--cl-${key.replace(/[A-Z]/g, letter => `-${letter.toLowerCase()}`)}`]

const isImage = (key: string) => /Img|Icon/.test(key) && !key.endsWith('Color')
function toImage(value: string, templatePath: string) {
  if (value.startsWith('url(')) return value
  const isAddress = /^(https?:|\/)/i.test(value)
  const address = isAddress ? value : `${settings.cdnOrigin}/editor-format/${templatePath}/${value}`
  return `url('${address.replace(/['\\]/g, '\\$&')}')`
}

/** Gives `root` the colours, sizes and pictures that a book chose for its layout. Returns the way to take them back. */
export function applyTemplateCustomVars(customVars: string, templatePath: string, root: HTMLElement) {
  const names = Object.entries(parseJson<TemplateVars>(customVars, {})).flatMap(([key, value]) => {
    if (!value) return []
    for (const name of toNames(key))
      root.style.setProperty(name, isImage(key) ? toImage(value, templatePath) : value)
    return toNames(key)
  })
  return () => names.forEach(name => root.style.removeProperty(name))
}

/** Shows the icons that a book chose for its tip boxes. */
export function applyTipIcons(customVars: string, root: HTMLElement) {
  const vars = parseJson<TemplateVars>(customVars, {})
  for (const kind of ['tip', 'explain', 'notice', 'warn']) {
    const source = vars[`${kind}IconSrc`]
    if (source)
      forEachMatch<HTMLImageElement>(root, `.ebook-tip.${kind} .tip-icon img`, image => (image.src = source))
  }
}
