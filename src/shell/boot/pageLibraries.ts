import { settings } from '@/service/settings'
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
        }
      }
      chtmlStylesheet: () => HTMLStyleElement
      typesetPromise: (elements: Element[]) => Promise<void>
      /** Forgets the formulas in `elements`, or the library keeps them for ever. */
      typesetClear: (elements: Element[]) => void
    }
  }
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
  for (let n = sheet.cssRules.length - 1; n >= 0; n--) {
    const rule = sheet.cssRules[n]!
    if (!(rule instanceof CSSFontFaceRule)) continue
    fonts.append(rule.cssText)
    sheet.deleteRule(n)
  }
  await Promise.allSettled(['ZERO', 'N'].map(name => document.fonts.load(`1em MJX-NCM-${name}`)))
}

let fonts: Promise<void> | undefined
async function loadTypesetter() {
  await loadScriptOnce(typesetterScript)
  await window.MathJax.startup.promise
  await (fonts ??= loadTypesetterFonts())
}

// Neither comes with the page: most visits only look around or read.
Object.assign(window, {
  MathJax: buildTypesetterSettings(),
  editorLoader: { isReady: loadEditorLibrary },
  typesetterLoader: { isReady: loadTypesetter },
})

if (settings.statisticsKey)
  loadScriptOnce(`${settings.statisticsScript}?${settings.statisticsKey}`).catch(() => {})
