import { nextPaint } from '@/service/timing/nextPaint'
import { beginsWithMark } from './beginsWithMark'
import { chooseParagraph } from './chooseParagraph'
import { sayFormula } from './sayFormula'
import './typesetMath.css'
import { watchRest } from './watchRest'
import { watchWide } from './watchWide'

document.addEventListener('mousedown', chooseParagraph)

const FIRST_CHUNK = 8
/** Taps and scrolling wait for a chunk, so that it must not take longer. */
const CHUNK_MS = 30
/** So long after a tap, a key or scrolling, formulas far from the screen leave the page to what was asked for. */
const REST_MS = 1000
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

const isBeforeMark = ({ nextSibling }: Element) => beginsWithMark(nextSibling?.textContent) // a reader may have underlined it

/** Its letters alone would be read without powers, indices and fractions. */
function nameFormulas(elements: Element[]) {
  for (const { root, typesetRoot } of window.MathJax.startup.document.getMathItemsWithin(elements)) {
    typesetRoot?.setAttribute('role', 'img')
    typesetRoot?.setAttribute('aria-label', sayFormula(root))
  }
}

const LEAVE_MS = 300
let leaving: ReturnType<typeof setTimeout>
/** The typesetter remembers all formulas, and with the last one that it has drawn the whole screen around it. */
function forget(elements: Element[]) {
  const { MathJax } = window
  if (!MathJax?.typesetClear) return // it hasn't loaded
  MathJax.typesetClear(elements)
  clearTimeout(leaving) // many texts may go at once, and the next one comes first
  leaving = setTimeout(() => {
    const nothing = document.createElement('span')
    nothing.className = 'math-tex'
    nothing.textContent = '\\(\\)'
    MathJax.typesetPromise([nothing]).then(
      () => MathJax.typesetClear([nothing]),
      () => {},
    )
  }, LEAVE_MS)
}

function show(elements: Iterable<Element>) {
  for (const { classList } of elements) {
    classList.remove('mathjax-pending')
    classList.add('mathjax-ready')
  }
}

/**
 * Typesets formulas (class "math-tex") little by little: those near the screen at once, the others while the user does
 * nothing, as each chunk lays out the whole text again. A formula is hidden until its turn.
 * Call what it returns when the formulas leave the page: the typesetter remembers them until then.
 */
export function typesetMath(elements: Iterable<Element>, chunkSize = 24) {
  const formulas = [...elements].filter(element => element.isConnected)
  if (!formulas.length) return () => {}
  const pending = new Set(formulas)
  for (const { classList } of formulas) {
    classList.remove('mathjax-ready')
    classList.add('mathjax-pending')
  }

  const wide = watchWide()
  const rest = watchRest()
  /** Those of `pending` that come first. */
  const near = new Set<Element>()
  let isStopped = false
  let isBusy = false
  let size = Math.min(FIRST_CHUNK, chunkSize)

  async function typesetNext() {
    if (isStopped || isBusy || !pending.size) return
    const waitMs = near.size ? 0 : REST_MS - rest.getRestMs()
    if (waitMs > 0) {
      clearTimeout(timer)
      timer = setTimeout(typesetNext, waitMs)
      return
    }
    const chunk: Element[] = []
    for (const element of near.size ? near : pending) {
      if (chunk.length === size) break
      near.delete(element)
      pending.delete(element)
      observer.unobserve(element)
      if (element.isConnected) chunk.push(element)
    }
    if (!chunk.length) return void requestAnimationFrame(typesetNext) // they have left the page
    isBusy = true
    const startedAt = performance.now()
    timer = setTimeout(show, WAIT_MS, formulas) // it may have to wait for letters on a bad line
    await window.MathJax.typesetPromise(chunk).catch(() => {}) // they show as text
    clearTimeout(timer)
    if (isStopped) return forget(chunk) // it has remembered them since
    nameFormulas(chunk)
    for (const element of chunk) {
      element.classList.toggle('before-mark', isBeforeMark(element))
      element.querySelectorAll('mjx-container').forEach(wide.add)
      // a rule that says so would look through the whole text whenever the style of anything around it changes
      for (const { classList } of element.querySelectorAll('.math-tex [style*="color"] [style*="color"]'))
        classList.add('within-colour')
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
      for (const { isIntersecting, target } of entries)
        if (isIntersecting && pending.has(target)) near.add(target)
        else near.delete(target)
      void typesetNext()
    },
    { rootMargin: '100% 0px' },
  )

  let timer = setTimeout(show, WAIT_MS, formulas)
  async function start() {
    await nextPaint() // words can be read before the typesetter has loaded
    if (isStopped) return
    try {
      await window.typesetterLoader.isReady()
      if (!isStopped) formulas.forEach(element => observer.observe(element))
    } catch {
      show(formulas)
    }
    clearTimeout(timer)
  }
  void start()

  return () => {
    isStopped = true
    clearTimeout(timer)
    observer.disconnect()
    wide.end()
    rest.end()
    forget(formulas)
  }
}
