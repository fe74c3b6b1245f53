import { settings } from '@/service/settings'
import { isRelative, isWebUrl } from '@/service/web/addresses'
import { insistOn } from '@/service/web/insistOn'
import { loadScriptOnce } from '@/service/web/loadScriptOnce'
import { loadEditorLibrary } from './loadEditorLibrary'
import type { FormulaNode } from '@/ui/sayFormula'
import { buildTypesetterSettings, typesetterScript } from '@/ui/typesetterSettings'

interface LibraryLoader {
  /** Resolves when the library can be used. Loads it at once if that hasn't happened yet. */
  isReady: () => Promise<void>
}

declare global {
  interface Window {
    editorLoader: LibraryLoader
    typesetterLoader: LibraryLoader
    MathJax: {
      startup: {
        promise: Promise<void>
        document: {
          getMathItemsWithin: (elements: Element[]) => { root: FormulaNode; typesetRoot?: Element }[]
          safe: { filterMethods: { filterURL: (safe: object, address: string) => string | null } }
        }
      }
      chtmlStylesheet: () => HTMLStyleElement
      typesetPromise: (elements: Element[]) => Promise<void>
      /** Forgets the formulas in `elements`, or the library keeps them for ever. */
      typesetClear: (elements: Element[]) => void
    }
  }
}

/** The fonts that every formula needs. Without the first one, its lines are cut off. */
const MAIN_FONTS = /MJX-NCM-(ZERO|N)$/

/** A rule for a font asks only once for its file. */
async function loadFont({ style }: CSSFontFaceRule) {
  const [, address = ''] = /url\("?(.+?)"?\)/.exec(style.getPropertyValue('src')) ?? []
  const file = await insistOn(async () => {
    const answer = await fetch(address)
    if (!answer.ok) throw new Error(`无法加载 ${address}`)
    return answer.arrayBuffer()
  })
  document.fonts.add(new FontFace(style.getPropertyValue('font-family'), file))
}

/**
 * The browser lays out the whole page when a style sheet with fonts changes. That of the typesetter changes with every
 * letter that is new to it, so its fonts move into one of their own.
 */
async function loadTypesetterFonts() {
  const styles = window.MathJax.chtmlStylesheet()
  const fonts = document.createElement('style')
  document.head.append(styles, fonts)
  const sheet = styles.sheet!
  const loading: Promise<void>[] = []
  for (let n = sheet.cssRules.length - 1; n >= 0; n--) {
    const rule = sheet.cssRules[n]!
    if (!(rule instanceof CSSFontFaceRule)) continue
    if (MAIN_FONTS.test(rule.style.getPropertyValue('font-family'))) loading.push(loadFont(rule))
    else fonts.append(rule.cssText)
    sheet.deleteRule(n)
  }
  await Promise.allSettled(loading)
}

/** The typesetter itself never asks again for a file of its own that a bad line has kept back. */
const loadFile = (address: string) => insistOn(() => loadScriptOnce(address))

let fonts: Promise<void> | undefined
async function loadTypesetter() {
  await loadFile(typesetterScript)
  const { startup } = window.MathJax
  await startup.promise
  // its own check lets "java\tscript:" pass, which browsers read without the tab
  startup.document.safe.filterMethods.filterURL = (_, address) =>
    isWebUrl(address) || isRelative(address) ? address : null
  await (fonts ??= loadTypesetterFonts())
}

const typesetter = buildTypesetterSettings()
// Neither comes with the page: most visits only look around or read.
Object.assign(window, {
  MathJax: { ...typesetter, loader: { ...typesetter.loader, require: loadFile } },
  editorLoader: { isReady: loadEditorLibrary },
  typesetterLoader: { isReady: loadTypesetter },
})

if (settings.statisticsKey)
  loadScriptOnce(`${settings.statisticsScript}?${settings.statisticsKey}`).catch(() => {})
