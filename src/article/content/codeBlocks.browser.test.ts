/*
 * Runs sample markup through highlighting and then line numbering, with the article's real styles,
 * and compares what the browser made of it. Highlighting must keep the authors' formats and the
 * exact text of the code. Numbering depends on the layout, so many checks poll until the numbers
 * have settled, and some compare positions on the screen.
 */
import { afterEach, expect, test } from 'vitest'
import './article.css'
import { highlightCodeBlocks } from './codeBlocks'
import { numberCodeLines } from './lineNumbers'

/**
 * One element serves all the tests; show() replaces its classes and content each time.
 */
const text = document.createElement('div')
document.body.append(text)
/**
 * Holds the way to stop the latest numbering, so that it doesn't go on working on the shared
 * element during the next test.
 */
let end = () => {}
afterEach(() => end())

/**
 * Colours first and numbers second, the order in which the code's final markup is ready before its
 * lines are counted. Returns the first sample's code.
 */
function show(html: string, { isHighlighted = true, layout = 'default' } = {}) {
  text.className = `editor-content-body ${layout}`
  text.innerHTML = html
  highlightCodeBlocks(text, isHighlighted)
  end = numberCodeLines(text)
  return text.querySelector('code')!
}
/**
 * Gives one string for each sample, "" for a sample without numbers, so a single comparison also
 * shows which ones were left out.
 */
const readNumbers = () =>
  [...text.querySelectorAll('pre')].map(pre =>
    [...pre.querySelectorAll<HTMLElement>('[data-line]')].map(row => row.dataset.line).join(' '),
  )

const coloured = '<code><span class="token keyword">int</span> a;</code>'
// Positions count characters from 0: "nt a" at 1 in "int a;" starts inside the keyword and ends
// beyond it, so the format has to cross the edge of a coloured word.
test.each([
  [
    'stored formats',
    `<pre class="language-c" data-formats='[{"text":"int","formats":["b"],"textPosition":0}]'><code>int a;</code></pre>`,
    'b',
    'int',
  ],
  [
    'a format across words',
    `<pre class="language-c" data-formats='[{"text":"nt a","formats":["i","u"],"textPosition":1}]'><code>int a;</code></pre>`,
    'i > u',
    'nt a',
  ],
  ['formats in the code', '<pre class="language-c"><code>int <u>a</u>;</code></pre>', 'u', 'a'],
  [
    'a format around the block',
    '<em><strong><pre class="language-c"><code>int a;</code></pre></strong></em>',
    'pre.has-bold-format.has-italic-format',
    'int a;',
  ],
])('colours keep %s', (_, html, selector, words) => {
  const code = show(html)
  expect(code.querySelector('.token.keyword')?.textContent).toBe('int')
  expect(code.textContent).toBe('int a;')
  // Joined, because a format that crosses coloured words may be cut into several elements.
  expect([...text.querySelectorAll(selector)].map(part => part.textContent).join('')).toBe(words)
})

test('a book without colours shows its code plain, with the formats of its authors', () => {
  const formats = `data-formats='[{"text":"a","formats":["b"],"textPosition":4}]'`
  const code = show(`<pre class="language-c" ${formats}>${coloured}</pre>`, { isHighlighted: false })
  // The stored colours are gone, and position 4 still falls on the a, since it counts text and not
  // markup.
  expect(code.innerHTML).toBe('int <b>a</b>;')
})

test('stored formats cannot bring in other elements', () => {
  const code = show(
    `<pre class="language-c" data-formats='[{"text":"a","formats":["script"],"textPosition":4}]'><code>int a;</code></pre>`,
  )
  expect(code.querySelector('script')).toBeNull()
})

test('lines are numbered on from the sample before, and folded ones when they open', async () => {
  const sample = (lines: number, attributes = '') =>
    `<pre class="language-c new-textbook line-numbers" ${attributes}><code>${'a;\n'.repeat(lines - 1)}a;</code></pre>`
  show(
    `${sample(2)}${sample(3, 'data-continue-numbering="true"')}<div style="display: none">${sample(2)}</div>` +
      '<pre class="language-c line-numbers"><code>a;</code></pre>',
  )
  // The second sample goes on at 3 after the two lines before it, and the third starts again at 1.
  // Hidden, it has no height to measure and shows a single number until it is opened. The last
  // lacks the new-textbook class and gets none.
  await expect.poll(readNumbers).toEqual(['1 2', '3 4 5', '1', ''])
  text.querySelector<HTMLElement>('[style]')!.style.display = ''
  await expect.poll(readNumbers).toEqual(['1 2', '3 4 5', '1 2', ''])
})

test.each(['', 'new-textbook line-numbers'])(
  'the numbers with which a sample was stored stay, and stand left of its code (%s)',
  async classes => {
    // Starts at 6, so that numbers counted afresh from 1 would be noticed.
    const rows = '<div class="line-numbers-rows"><span data-line="6"></span><span data-line="7"></span></div>'
    const code = show(
      `<pre class="language-c ${classes}">${coloured.replace('</code>', `\nint b;${rows}</code>`)}</pre>`,
    )
    const number = code.querySelector('[data-line]')!.getBoundingClientRect()
    const word = code.querySelector('.token')!.getBoundingClientRect()
    expect(number.right).toBeLessThanOrEqual(word.left)
    expect(Math.abs(number.top - word.top)).toBeLessThan(10)
    expect(readNumbers()).toEqual(['6 7'])
  },
)

test('the scrollbar below a long line is no line', async () => {
  const border = 'border-bottom: 17px solid' // takes the same room: browsers show no scrollbar in tests
  show(`<pre class="language-c new-textbook line-numbers"><code style="${border}">a;\na;</code></pre>`)
  await expect.poll(readNumbers).toEqual(['1 2'])
})

test('some layouts number every sample but those whose authors said no', async () => {
  const sample = (attributes = '') => `<pre class="language-c" ${attributes}><code>a;\na;</code></pre>`
  // Here the layout alone brings the numbers, without any class on the sample, and the bare
  // attribute is enough to refuse them.
  show(sample() + sample('data-line-numbers-choice'), { layout: 'tech-2' })
  await expect.poll(readNumbers).toEqual(['1 2', ''])
})

// Different heights move the column's end to different points in the code, and the font size
// changes with them: 296 gives 14.8px, 344 gives 17.2px.
test.each([296, 320, 344])(
  'numbers stand beside their lines where code runs over a column of %i px',
  async height => {
    const lines = [...'abcdefghijkl']
    const page = document.createElement('div')
    page.className = 'is-turn-page-mode'
    // The wrapper takes the text's place in the document first, and then takes the text in.
    text.replaceWith(page)
    page.append(text)
    text.style.cssText = `columns: 2; column-fill: auto; height: ${height}px`
    text.style.setProperty('--cl-code-font-size', `${height / 20}px`) // of which no line has been measured yet
    show(
      `<div style="padding: 40px 0"><pre class="language-c new-textbook line-numbers"><code>${lines.join('\n')}</code></pre></div>`,
    )
    await expect.poll(readNumbers).toEqual([lines.map((_, n) => n + 1).join(' ')])

    const code = text.querySelector('code')!
    const rows = [...code.querySelectorAll('[data-line]')]
    const word = new Range()
    for (const [n, line] of lines.entries()) {
      // Each line is one letter and a line break, so line n begins at 2n: "c", with n = 2, spans 4
      // to 5. This needs the whole code to be a single text node.
      word.setStart(code.firstChild!, n * 2)
      word.setEnd(code.firstChild!, n * 2 + 1)
      const [drawn, number] = [word.getBoundingClientRect(), rows[n]!.getBoundingClientRect()]
      expect(Math.abs(drawn.top - number.top), line).toBeLessThan(10)
      // A number left behind in the first column would be much further than this from a line that
      // had moved to the second.
      expect(drawn.left - number.right, line).toBeLessThan(20)
    }
  },
)
