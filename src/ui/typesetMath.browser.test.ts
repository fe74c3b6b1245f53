/*
 * Drives the typesetting of formulas in a real page: which ones come first, when work pauses or
 * stops, and what is left to read when it fails. For order and timing `beforeEach` puts a mocked
 * typesetter on `window`; it notes in `chunks` the ids it was given, and `countHidden` tells how
 * many formulas still wait. The last three tests put the real library back to check spoken words,
 * widths and links. `typesetMath` returns the function that ends its work, which several tests
 * leave to `onTestFinished`.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../tests/setup/pageLibraries'
import { typesetMath } from './typesetMath'

/**
 * Taken before `beforeEach` overwrites both. Tests with the real library store `window.MathJax`
 * here again once it has loaded, so the next one gets it loaded.
 */
const library = { MathJax: window.MathJax, typesetterLoader: window.typesetterLoader }

/** What the typesetter was given, chunk by chunk. */
let chunks: string[][]
const root = document.createElement('div')
const typesetPromise = vi.fn()
const typesetClear = vi.fn()

beforeEach(() => {
  chunks = []
  // Also drops one-off behaviour that an earlier test queued and never used.
  typesetPromise.mockReset()
  typesetPromise.mockImplementation(async (elements: Element[]) => {
    // A run left over from an earlier test works on elements that are no longer in the page, and
    // isn't noted.
    if (elements.some(element => element.isConnected)) chunks.push(elements.map(({ id }) => id))
  })
  Object.assign(window, {
    MathJax: { typesetPromise, typesetClear, startup: { document: { getMathItemsWithin: () => [] } } },
    typesetterLoader: { isReady: async () => {} },
  })
  document.body.append(root)
})
afterEach(() => {
  root.remove()
  vi.useRealTimers()
})

/** 40 formulas, of which the last ten are on the screen. */
function show() {
  const formula = (_: unknown, n: number) =>
    `<p style="height: 40px"><span class="math-tex" id="f${n}">\\(x\\)</span></p>`
  root.innerHTML = `${Array.from({ length: 30 }, formula).join('')}<div style="height: 3000px"></div>${Array.from({ length: 10 }, (_, n) => formula(_, n + 30)).join('')}`
  // The browser stops at the end of the page, so f30 to f39 are near and f0 to f29 lie beyond the
  // 3000px gap.
  window.scrollTo({ top: 1e6, behavior: 'instant' })
  return [...root.querySelectorAll('.math-tex')]
}
const countHidden = () => root.querySelectorAll('.mathjax-pending').length

test('formulas near the screen come first, a few at once', async () => {
  const formulas = show()
  const stop = typesetMath(formulas)
  expect(countHidden()).toBe(40)
  await expect.poll(countHidden).toBe(0)
  const [first, second] = chunks
  expect(first).toEqual(formulas.slice(30, 38).map(({ id }) => id))
  // Eight went first, so the two left near the screen open the second chunk; what fills it up is
  // left open.
  expect(second!.slice(0, 2)).toEqual(['f38', 'f39'])
  expect(chunks.flat().sort()).toEqual(formulas.map(({ id }) => id).sort())
  stop()
  expect(typesetClear).toHaveBeenCalledWith(formulas)
})

test('after a tap only formulas near the screen go on, until it has had its effect', async () => {
  // The tap comes while the first chunk is at work. Of the 40 formulas the ten near the screen
  // still get done, which leaves 30.
  typesetPromise.mockImplementationOnce(async () => void dispatchEvent(new Event('pointerdown')))
  onTestFinished(typesetMath(show()))
  await expect.poll(countHidden).toBe(30)
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(countHidden()).toBe(30)
  await expect.poll(countHidden, { timeout: 3000 }).toBe(0)
})

test('in the dark theme a colour within another one is turned round with it, not once more', async () => {
  root.className = 'read-theme dark'
  onTestFinished(() => void (root.className = ''))
  root.innerHTML =
    '<span class="math-tex">\\(x\\)<b style="color: blue">a<b style="color: purple">b</b></b></span>' // as it is then
  onTestFinished(typesetMath(root.querySelectorAll('.math-tex')))
  const readFilters = () => [...root.querySelectorAll('b')].map(part => getComputedStyle(part).filter)
  // A filter on the outer colour covers what it holds, so a second one on the inner would turn it
  // back.
  await expect.poll(readFilters).toEqual(['invert(1) hue-rotate(180deg)', 'none'])
})

test('nothing more is typeset once the text has been left', async () => {
  let finish = () => {}
  // This call is held open until `finish`, and notes nothing itself: an entry in `chunks` would
  // come from a second one.
  typesetPromise.mockImplementationOnce(() => new Promise<void>(resolve => (finish = resolve)))
  const stop = typesetMath(show())
  await expect.poll(() => typesetPromise.mock.calls.length).toBe(1)
  stop()
  finish()
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  expect(chunks).toEqual([])
})

test('formulas show as text when they or the typesetter fail, and no later than after five seconds', async () => {
  typesetPromise.mockRejectedValueOnce(new Error('unknown command'))
  typesetMath(show())
  await expect.poll(countHidden).toBe(0)

  window.typesetterLoader = { isReady: () => Promise.reject(new Error('offline')) }
  typesetMath(show())
  await expect.poll(countHidden).toBe(0)

  // The clock is faked before the call, so that the five seconds are counted on it: at 4900 ms all
  // 40 still wait, at 5000 none.
  vi.useFakeTimers()
  window.typesetterLoader = { isReady: () => new Promise(() => {}) }
  typesetMath(show())
  vi.advanceTimersByTime(4900)
  expect(countHidden()).toBe(40)
  vi.advanceTimersByTime(100)
  expect(countHidden()).toBe(0)
})

test('a triple click chooses a paragraph with its formulas', async () => {
  root.innerHTML =
    '<p>因为<span class="math-tex"><mjx-container><span style="line-height: 1">x</span></mjx-container></span>大于零</p><p>下一段</p>'
  await userEvent.tripleClick(root.querySelector('p')!, { position: { x: 5, y: 10 } })
  await expect.poll(() => String(getSelection()).replaceAll('\n', '')).toBe('因为x大于零')
})

test('a formula that is wider than its place shows that it goes on, until one has scrolled to its end', async () => {
  // Draws one line of 900px that flex can't shrink, so that it is wider than its place.
  typesetPromise.mockImplementation(async ([formula]: Element[]) => {
    formula!.innerHTML = '<mjx-container><span style="flex: none; width: 900px">∑</span></mjx-container>'
  })
  root.innerHTML = '<span class="math-tex">\\(x\\)</span>'
  onTestFinished(typesetMath(root.children))
  const drawing = () => root.querySelector('mjx-container')
  await expect.poll(() => drawing()?.className).toBe('goes-on')
  drawing()!.scrollLeft = 900
  await expect.poll(() => drawing()!.className).toBe('')
})

// A binomial is a fraction without a line, hence 上 and 下 instead of 分之; "ab" is two letters, read
// with a space between.
test.each([
  ['O(n^2)', 'O(n的平方)'],
  ['a_{i+1}^k', 'a下标(i+1)的k次方'],
  ['\\sum_{i=1}^n \\frac{i+1}{2}', '∑从i=1到n，2分之(i+1)'],
  ["f'(x) = ab\\sqrt[3]{x^2+1}", 'f撇(x)=a b 3次根号(x的平方+1)'],
  ['\\lim_{n\\to\\infty} \\log_2 n', 'lim(n→∞)log下标2 n'],
  ['\\binom{n}{k} \\bar x', '(上n下k)x上横线'],
  ['\\begin{pmatrix}1 & 2 \\\\ 3 & 4\\end{pmatrix}', '(1，2；3，4)'],
])('a screen reader reads %j as “%s”', async (tex, words) => {
  Object.assign(window, library)
  await window.typesetterLoader.isReady()
  library.MathJax = window.MathJax
  root.innerHTML = `<span class="math-tex">\\(${tex}\\)</span>`
  onTestFinished(typesetMath(root.children))
  await expect.poll(() => root.querySelector('mjx-container')?.ariaLabel).toBe(words)
})

test('a formula that fits gets no scrollbar, in an option or a table either', async () => {
  Object.assign(window, library)
  await window.typesetterLoader.isReady()
  library.MathJax = window.MathJax
  const formulas =
    '<span class="math-tex">\\(O(n)\\)</span>，<span class="math-tex">\\(\\overline{AB}\\)</span>'
  root.innerHTML = `<p>${formulas}</p><p style="display: flex">${formulas}</p><table><tr><td>${formulas}</td></tr></table>`
  onTestFinished(typesetMath(root.querySelectorAll('.math-tex')))
  // What exceeds the visible width could be scrolled. Two formulas in three places make six
  // numbers.
  const readSurplus = () =>
    [...root.querySelectorAll('mjx-container')].map(drawing => drawing.scrollWidth - drawing.clientWidth)
  await expect.poll(readSurplus).toEqual([0, 0, 0, 0, 0, 0])
})

test('a link in a formula leads somewhere, and never runs', async () => {
  Object.assign(window, library)
  await window.typesetterLoader.isReady()
  library.MathJax = window.MathJax
  // Browsers drop a tab within an address and control signs before it, so the last three all mean
  // `javascript:`.
  const addresses = [
    'https://a.test/',
    '#more',
    'javascript:alert()',
    'java\tscript:alert()',
    '\u0001javascript:alert()',
  ]
  root.innerHTML = addresses
    .map((address, n) => `<span class="math-tex">\\(\\href{${address}}{${n}}\\)</span>`)
    .join('')
  onTestFinished(typesetMath(root.children))
  await expect.poll(() => root.querySelectorAll('mjx-container').length).toBe(addresses.length)
  expect([...root.querySelectorAll('a')].map(link => link.getAttribute('href'))).toEqual(
    addresses.slice(0, 2),
  )
})
