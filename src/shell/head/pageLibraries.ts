import { settings } from '@/service/settings'
import { afterFirstScreen } from '@/service/timing/afterFirstScreen'
import { loadScriptOnce } from '@/service/web/loadScriptOnce'
import { loadEditorLibrary } from './loadEditorLibrary'
import { typesetterScript, typesetterSettings } from './typesetterSettings'

interface LibraryLoader {
  /** Resolves when the library can be used. Loads it at once if that hasn't happened yet. */
  isReady: () => Promise<void>
}

declare global {
  interface Window {
    editorLoader: LibraryLoader
    typesetterLoader: LibraryLoader
    MathJax: {
      startup: { promise: Promise<void> }
      typesetPromise: (elements: Element[]) => Promise<void>
      /** Forgets the formulas in `elements`, or the library keeps them for ever. */
      typesetClear: (elements: Element[]) => void
    }
  }
}

async function loadTypesetter() {
  await loadScriptOnce(typesetterScript)
  await window.MathJax.startup.promise
}

Object.assign(window, {
  MathJax: typesetterSettings,
  editorLoader: { isReady: loadEditorLibrary },
  typesetterLoader: { isReady: loadTypesetter },
})
afterFirstScreen(() => {
  loadEditorLibrary().catch(() => {}) // an editor that is opened tries again, and tells
  loadTypesetter().catch(() => {})
})

if (settings.statisticsKey)
  loadScriptOnce(`${settings.statisticsScript}?${settings.statisticsKey}`).catch(() => {})
