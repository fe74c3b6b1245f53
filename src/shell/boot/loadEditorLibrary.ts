import type { HugeRTE } from 'hugerte'
import { insistOn } from '@/service/web/insistOn'
import { loadScriptOnce } from '@/service/web/loadScriptOnce'

declare global {
  interface Window {
    hugerte?: HugeRTE
    editorLoaded?: boolean
    editorLoadAttempted?: boolean
    /** The build that loaded is the one for old web views. */
    editorNeedsCompat?: boolean
    /** Neither build could be loaded. */
    editorLoadError?: boolean
  }
}

/** Where the folder "editor/" lies. Phones have a copy of it beside their entry page. */
function findBase({ hostname, origin, pathname }: Location) {
  if (['localhost', '127.0.0.1'].includes(hostname)) return '/'
  return pathname.startsWith('/m/') ? `${origin}/m/` : `${origin}/`
}

/** The library asks only once for its parts, and waits for ever for one that a bad line has kept back. */
function insistOnParts({ ScriptLoader, DOM: { styleSheetLoader } }: HugeRTE) {
  ScriptLoader.loadScript = address => insistOn(() => loadScriptOnce(address))
  const { load, unload } = styleSheetLoader
  const loadAnew = (address: string) =>
    load(address).catch((error: unknown) => {
      unload(address) // else it remembers the failure
      throw error
    })
  styleSheetLoader.load = address => insistOn(() => loadAnew(address))
}

/** Resolves when the rich-text editor's library is there. */
export async function loadEditorLibrary() {
  if (window.editorLoaded) return
  window.editorLoadError = undefined
  for (const build of ['hugerte.min.js', 'hugerte.compat.min.js']) {
    try {
      await loadScriptOnce(`${findBase(location)}editor/hugerte/${build}`)
      if (!window.hugerte?.init) throw new Error('没有找到编辑器')
      insistOnParts(window.hugerte)
      window.editorLoaded = window.editorLoadAttempted = true
      if (build.includes('compat')) window.editorNeedsCompat = true
      return console.info('Editor library:', build)
    } catch (error) {
      console.warn('Editor library:', build, error)
    }
  }
  window.editorLoadError = true
  throw new Error('请检查网络')
}
