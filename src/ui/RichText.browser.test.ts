/*
 * Shows HTML through RichText and TypesetText in a real browser, because the results lie in
 * layout, computed colours and scripts that might run. RichText finishes its work after mounting,
 * and partly after loading the code colours, so the tests first wait for a visible sign of that
 * and only then measure. Formulas go through TypesetText, which typesets them later still.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { useGlobalStore } from '@/service/state/globalStore'
import { openScreen } from '../../tests/setup/openScreen'
import '../../tests/setup/pageLibraries'
import { RichText } from './RichText'
import TypesetText from './TypesetText.vue'

test('what somebody wrote stays in its place, whatever its styles ask for', async () => {
  const html = '<p>画图</p><a href="#/" style="position: fixed; inset: 0">提交</a>'
  await openScreen(RichText, { props: { html } })
  await expect.element(page.getByText('画图')).toBeVisible()
  // With `inset: 0` a fixed link would cover the whole window. `contain: paint` on the content
  // makes that box its frame instead, so a point far below the text meets no link.
  expect(document.elementFromPoint(200, 600)?.closest('a')).toBeNull()
})

test('tables and code samples look as they did while they were written', async () => {
  // One row of equal cells. Two cells must still fill the width, twenty must scroll, and eight
  // with words or pictures must not be squeezed until they are unreadable.
  const cells = (count: number, words = '甲') =>
    `<table style="width: 100%"><tr>${`<td>${words}</td>`.repeat(count)}</tr></table>`
  const picture = `<img src="data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' width='200' height='20'/>">`
  const html = `${cells(2)}${cells(20)}${cells(8, '数据结构机房')}${cells(8, picture)}<pre class="language-c"><code>return a &lt; b;</code></pre>`
  await openScreen(RichText, { props: { html } })
  // Colouring is the last step of `finish`, after the tables have got their boxes, so once this
  // word is a keyword the tables can be measured without waiting.
  await expect.element(page.getByText('return', { exact: true })).toHaveClass('keyword')
  const [narrow, wide, week] = document.querySelectorAll('table')
  expect(narrow!.rows[0]!.offsetWidth).toBeGreaterThan(380)
  // The parent is the "table-box" that `finish` puts around each table; it scrolls, not the page.
  expect(wide!.parentElement!.scrollWidth).toBeGreaterThan(wide!.parentElement!.clientWidth)
  expect(week!.offsetHeight).toBeLessThan(80) // two lines
  // The picture has no width until it has loaded, hence the poll.
  await expect.poll(() => document.querySelector('img')!.width).toBeGreaterThan(50)
})

test('samples of HTML keep their lines and spaces', async () => {
  const code = '<a href="x"\n   id="y">甲</a>'
  // Only "<" needs escaping for the parser to give the sample back as text. Colouring then
  // rebuilds the block from that text, and the line break with its three spaces must survive.
  const html = `<pre class="language-markup"><code>${code.replaceAll('<', '&lt;')}</code></pre>`
  await openScreen(RichText, { props: { html } })
  await expect.element(page.getByText('href')).toHaveClass('attr-name')
  expect(document.querySelector('pre')!.innerText).toBe(code)
})

test('a formula that comes as MathML is drawn', async () => {
  const source = '<annotation encoding="application/x-tex">\\frac12</annotation>'
  const html = `已知 <math><semantics><mfrac><mn>1</mn><mn>2</mn></mfrac>${source}</semantics></math> 与 x 的和`
  await openScreen(TypesetText, { props: { html } })
  await expect.element(page.getByRole('img', { name: '2分之1', exact: true })).toBeVisible()
  // "12" is the numerator 1 followed by the denominator 2. The TeX source in the annotation must
  // not show up beside them.
  await expect.element(page.getByText('已知')).toHaveTextContent('已知 12 与 x 的和')
})

// RUN is replaced by a statement that sets `window.ran`, so one flag tells whether any of these
// ran.
test.each([
  '<math><mtext><table><mglyph><style><!--</style><img title="--&gt;&lt;img src onerror=RUN&gt;"></style></table></mtext></math>',
  '<form><math><mtext></form><form><mglyph><style></math><img src onerror="RUN"></style></form></mtext></math>',
  '<math><annotation-xml encoding="text/html"><img src onerror="RUN"></annotation-xml></math>',
  '<math><mtext><svg><style><img src onerror="RUN"></style></svg></mtext></math>',
  '<math href="javascript:RUN"><mi xlink:href="java\tscript:RUN" onclick="RUN">x</mi></math>',
  '<math><mtext>&lt;/mtext&gt;&lt;/math&gt;&lt;img src onerror="RUN"&gt;</mtext></math>',
])('nothing runs that hides in a formula: %s', async html => {
  const win = window as { ran?: boolean }
  await openScreen(TypesetText, {
    props: { html: `${html.replaceAll('RUN', 'window.ran = true')}<p>画图</p>` },
  })
  await expect.element(page.getByText('画图')).toBeVisible()
  await expect.poll(() => document.querySelector('.mathjax-pending')).toBeNull()
  // Links and click handlers act only when pressed, so every element gets a click.
  for (const element of document.body.querySelectorAll('*'))
    element.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  // A picture reports its failure later, not at once, so `onerror` is given time to fire.
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(win.ran).toBeUndefined()
  expect(document.querySelector('.rich-editor-content :is(img, style, [href])')).toBeNull()
})

test('an empty line within a pasted program stays', async () => {
  await openScreen(RichText, { props: { html: '<div>a = 1</div><div></div><div>b = 2</div>' } })
  await expect.element(page.getByText('b = 2')).toBeVisible()
  const [first, empty] = document.querySelectorAll<HTMLElement>('.rich-editor-content div')
  expect(empty!.offsetHeight).toBeGreaterThan(0.8 * first!.offsetHeight)
})

test('a picture that is too wide for the screen keeps its shape, also where its size is written down', async () => {
  const source = `data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' width='2' height='1'/>`
  // Were only the width held to the screen, the written height of 3000px would stay and the shape
  // would be far from 2 to 1.
  const html = `<img style="width: 6000px; height: 3000px" src="${source}">`
  await openScreen(RichText, { props: { html } })
  const readShape = () => {
    const { width, height } = document.querySelector('img')!.getBoundingClientRect()
    return width / height
  }
  await expect.poll(readShape).toBeCloseTo(2)
})

test('words that were written in black can be read in the dark theme, and coloured ones keep their kind', async () => {
  useGlobalStore().setResetPageStyle({ activeFont: '', activeTheme: 'dark' })
  const html =
    '<p style="background: white; color: black">甲<b style="color: navy">乙</b></p><p style="color: red">丙</p>' +
    '<p class="math-tex"><b style="color: blue">a</b></p>' + // as it is once it is typeset
    '<table><tr><td bgcolor="#ffffff"><font color="#000000">丁</font></td></tr></table>'
  await openScreen(RichText, { props: { html }, at: '/reader/12/read/1211' })
  const readColours = () =>
    [...document.querySelectorAll('.rich-editor-content :is([style], font)')].map(element => {
      const { color, backgroundColor, filter } = getComputedStyle(element)
      return [color, backgroundColor, filter]
    })
  const ground = 'rgba(0, 0, 0, 0)'
  // Black becomes the theme's text colour and navy a lighter blue, while red can be read as it is.
  // Blue within the formula keeps its value, for there a filter turns the colours round.
  await expect.poll(readColours).toEqual([
    ['rgb(214, 216, 219)', ground, 'none'],
    ['rgb(107, 107, 255)', ground, 'none'],
    ['rgb(255, 0, 0)', ground, 'none'],
    ['rgb(0, 0, 255)', ground, 'invert(1) hue-rotate(180deg)'],
    ['rgb(214, 216, 219)', ground, 'none'],
    ['rgb(214, 216, 219)', ground, 'none'],
  ])
})
