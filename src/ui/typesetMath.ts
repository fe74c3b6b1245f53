import { sayFormula } from './sayFormula'
import './typesetMath.css'
import { watchWide } from './watchWide'

const FIRST_CHUNK = 8
/** Taps and scrolling wait for a chunk, so that it must not take longer. */
const CHUNK_MS = 30
/** So long formulas stay hidden while the typesetter loads. */
const WAIT_MS = 5000

/** Resolves when formulas can be typeset, or when it is known that they can't. */
export async function whenTypesetterSettled() {
  try {
    await window.typesetterLoader.isReady()
  } catch {
    // formulas show as text
  }
}

/** Entries of a contents list have the class whether they hold a formula or not. */
const hasFormula = (element: Element) =>
  !element.matches('.toc-v1, .toc-v2') || /\\\(|\\\[|\$\$|\$[^$]+\$/.test(element.textContent)

const isBeforeMark = ({ nextSibling }: Element) =>
  /^[.,!?;:。，！？；：、）》”]/.test(nextSibling?.textContent ?? '') // which a reader may have underlined

/** Its letters alone would be read without powers, indices and fractions. */
function nameFormulas(elements: Element[]) {
  for (const { root, typesetRoot } of window.MathJax.startup.document.getMathItemsWithin(elements)) {
    typesetRoot?.setAttribute('role', 'img')
    typesetRoot?.setAttribute('aria-label', sayFormula(root))
  }
}

function show(elements: Iterable<Element>) {
  for (const { classList } of elements) {
    classList.remove('mathjax-pending')
    classList.add('mathjax-ready')
  }
}

/**
 * Typesets formulas (class "math-tex") little by little, those near the screen first. Each is hidden until its turn.
 * Call what it returns when the formulas leave the page: the typesetter remembers them until then.
 */
export function typesetMath(elements: Iterable<Element>, chunkSize = 24) {
  const formulas = [...elements].filter(element => element.isConnected && hasFormula(element))
  const pending = new Set(formulas)
  for (const { classList } of formulas) {
    classList.remove('mathjax-ready')
    classList.add('mathjax-pending')
  }

  const wide = watchWide()
  let isStopped = formulas.length === 0
  let isBusy = false
  let size = Math.min(FIRST_CHUNK, chunkSize)

  async function typesetNext() {
    if (isStopped || isBusy) return
    const chunk: Element[] = []
    for (const element of pending) {
      if (chunk.length === size) break
      pending.delete(element)
      observer.unobserve(element)
      if (element.isConnected) chunk.push(element)
    }
    if (chunk.length === 0) return
    isBusy = true
    const startedAt = performance.now()
    await window.MathJax.typesetPromise(chunk).catch(() => {}) // they show as text
    if (isStopped) return
    nameFormulas(chunk)
    for (const element of chunk) {
      element.classList.toggle('before-mark', isBeforeMark(element))
      element.querySelectorAll('mjx-container').forEach(wide.add)
    }
    show(chunk)
    const pace = CHUNK_MS / (performance.now() - startedAt)
    size = Math.max(1, Math.min(chunkSize, Math.floor(chunk.length * pace)))
    isBusy = false
    requestAnimationFrame(typesetNext)
  }

  // reports all of them at the start, and then those that scrolling brings near
  const observer = new IntersectionObserver(
    entries => {
      const near = entries.filter(({ isIntersecting, target }) => isIntersecting && pending.has(target))
      const others = [...pending]
      pending.clear()
      for (const element of [...near.map(({ target }) => target), ...others]) pending.add(element)
      void typesetNext()
    },
    { rootMargin: '100% 0px' },
  )

  const timer = setTimeout(show, WAIT_MS, formulas)
  async function start() {
    try {
      await window.typesetterLoader.isReady()
      if (!isStopped) formulas.forEach(element => observer.observe(element))
    } catch {
      show(formulas)
    }
    clearTimeout(timer)
  }
  if (!isStopped) void start()

  return () => {
    isStopped = true
    clearTimeout(timer)
    observer.disconnect()
    wide.end()
    window.MathJax?.typesetClear?.(formulas)
  }
}
