import { buildTypesetterSettings, typesetterScript } from '@/ui/typesetterSettings'
import { checkElement, findFormulas, FORMULA, SOURCE } from './formulaElements'

/** The editing frame has a page of its own, and so needs a typesetter of its own. */
function buildSettings() {
  const settings = buildTypesetterSettings()
  settings.loader.load.push('[tex]/mhchem')
  settings.tex.packages['[+]'].push('mhchem')
  settings.options.processHtmlClass = `${FORMULA}|${SOURCE}`
  return settings
}

const typesetters = new WeakMap<Document, Promise<void>>()

const loadTypesetter = (page: Document) =>
  new Promise<void>((resolve, reject) => {
    const frame = page.defaultView as Window & typeof globalThis
    // it takes no objects that another window has made
    frame.MathJax = frame.JSON.parse(JSON.stringify(buildSettings())) as typeof frame.MathJax
    const script = page.createElement('script')
    script.src = typesetterScript
    script.onload = () => resolve()
    script.onerror = () => {
      typesetters.delete(page) // the next change tries again
      script.remove()
      reject(new Error(typesetterScript))
    }
    page.head.append(script)
  })

/** Draws the formulas in the editing frame that aren't drawn yet. The typesetter loads with the first one. */
export async function drawFormulas(page: Document) {
  const formulas = [...findFormulas(page)]
  if (formulas.length === 0) return
  const loading = typesetters.get(page) ?? loadTypesetter(page)
  typesetters.set(page, loading)
  formulas.forEach(checkElement)
  try {
    await loading
    const { MathJax } = (page.defaultView ?? {}) as Partial<Window>
    await MathJax?.startup.promise
    const sources = formulas
      .filter(({ isConnected }) => isConnected)
      .map(formula => formula.querySelector<HTMLElement>(`.${SOURCE}:not([data-drawn])`))
      .filter(source => source !== null)
    for (const source of sources) source.dataset.drawn = source.textContent // changed meanwhile, it is drawn anew
    if (sources.length) await MathJax?.typesetPromise(sources)
  } catch {
    // the source stays in sight
  }
}
