/*
 * Runs sanitised article markup through the whole content pipeline in a real browser and checks
 * what a reader would see or could operate. Each test calls show, which fills a fresh element and
 * keeps the pipeline's clean-up function in a shared variable. That clean-up runs after each test,
 * before the element goes. Much of the behaviour settles later, after imports, observers or
 * placement, so such results are polled instead of read once.
 */
import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { processContent, type ContentContext } from './contentPipeline'
import { sanitizeArticle } from '@/ui/sanitizeArticle'

let text: HTMLElement
let end: () => void

/**
 * Whatever is passed besides openTermsBy becomes part of the article, so a test names only what
 * differs from the default layout opened by click.
 */
function show(
  html: string,
  { openTermsBy = 'click', ...article }: Partial<ContentContext['article'] & ContentContext> = {},
) {
  text.className = `editor-content-body ${article.templatePath}`
  text.replaceChildren(sanitizeArticle(html))
  // A second call overwrites the earlier clean-up, so a test that shows two articles has to call
  // end() between them.
  end = processContent(text, {
    article: { templatePath: 'default', ...article },
    isCodeHighlighted: true,
    openTermsBy,
  })
}
const find = <Found extends HTMLElement = HTMLElement>(selector: string) =>
  text.querySelector<Found>(selector)!
const count = (selector: string) => text.querySelectorAll(selector).length

beforeEach(() => {
  text = document.createElement('div')
  document.body.append(text)
})
afterEach(() => {
  end()
  text.remove()
})

/**
 * The order of the children matters: the explanation comes first, the words in the text second.
 */
const term =
  '<p>轻触<span class="ebook-card" data-ebook-type="mark"><span>一种图书</span><span>数字教材</span></span>看看</p>'

test.each(['click', 'hover'] as const)(
  'a term explains itself on %s, within the screen',
  async openTermsBy => {
    show(term, { openTermsBy })
    const explanation = page.getByText('一种图书')
    const [word, elsewhere] = [find('.ebook-card > :last-child'), find('p')]
    await expect.element(explanation).not.toBeVisible()
    // The way of opening is also the name of the userEvent method, so one test body serves both.
    await userEvent[openTermsBy](word)
    await expect.element(explanation).toBeVisible()
    const popup = () => explanation.element().getBoundingClientRect()
    // The place is computed asynchronously after the popup opens, hence the polling. By default it
    // lies below the word, 10px away.
    await expect.poll(() => popup().top).toBeGreaterThan(word.getBoundingClientRect().bottom)
    expect(popup().left).toBeGreaterThanOrEqual(0)
    const { x, y, width, height } = popup() // below the text, which is clipped there
    expect(document.elementFromPoint(x + width / 2, y + height / 2)).toBe(explanation.element())
    // This point is in the paragraph's corner, before the term. After a hover the popup closes
    // only when 200 ms have passed, which the retrying assertion below waits out.
    await userEvent[openTermsBy](elsewhere, { position: { x: 2, y: 2 } })
    await expect.element(explanation).not.toBeVisible()
  },
)

test('a foldable block opens by its label, and closes by either button', async () => {
  show(
    '<div class="content-collapse-container"><div class="cc-label">答案</div>' +
      '<div class="content-collapse"><p>四十二</p><div class="cc-collapse">收起</div></div></div>',
  )
  const content = page.getByText('四十二')
  await expect.element(content).not.toBeVisible()
  // The steps build on each other: the closing button can be clicked only while the content is
  // open. The last pair shows that the label closes too, and leaves the block folded for the
  // keyboard check.
  for (const [button, isOpen] of [
    ['答案', true],
    ['收起', false],
    ['答案', true],
    ['答案', false],
  ] as const) {
    await userEvent.click(page.getByText(button))
    await (isOpen ? expect.element(content).toBeVisible() : expect.element(content).not.toBeVisible())
  }
  page.getByRole('button', { name: '答案' }).element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(content).toBeVisible()
})

// The icon may stand in a header, in nested boxes or loose before a paragraph; the result has to
// look alike.
test.each([
  '<header>ICON<b>提示</b></header>',
  '<div><div>ICON<b>提示</b></div></div>',
  'ICON<p><b>提示</b></p>',
])('a box has its icon beside its first words: %s', title => {
  const icon = '<span class="tip-icon"><img></span>'
  show(`<h1>标题</h1><div class="ebook-tip tip">${title.replace('ICON', icon)}<p>内容</p></div>`)
  const [sign, words] = ['.tip-icon', 'b'].map(selector => find(selector).getBoundingClientRect())
  expect(sign!.right).toBeLessThanOrEqual(words!.left)
  // Top plus bottom is twice the middle, so a difference below 8 means that the middles are less
  // than 4px apart.
  expect(Math.abs(sign!.top + sign!.bottom - words!.top - words!.bottom)).toBeLessThan(8)
})

test('the caption below a gallery belongs to the picture that is shown', async () => {
  const slide = '<span class="swiper-slide"><img width="40" height="40"></span>'
  const captions = ['甲', '乙'].map(name => `<span class="gallery-name">图${name}</span>`).join('')
  // The extra class "own" is needed: a container whose only class is swiper-container counts as
  // unfinished and is skipped.
  show(
    `<p><span class="ebook-card" data-ebook-type="gallery"><span class="own swiper-container"><span class="swiper-wrapper">${slide}${slide}</span>` +
      `<span class="swiper-pagination"></span><span class="swiper-button-prev"></span><span class="swiper-button-next"></span></span><span>${captions}</span></span></p>`,
  )
  await expect.element(page.getByText('图甲')).toBeVisible()
  await expect.element(page.getByText('图乙')).not.toBeVisible()
  // The carousel comes by a dynamic import, and its buttons do nothing until it has started. The
  // first caption is right even before that.
  await expect.poll(() => count('.swiper-initialized')).toBe(1)
  await userEvent.click(find('.swiper-button-next'))
  await expect.element(page.getByText('图乙')).toBeVisible()
  await expect.element(page.getByText('图甲')).not.toBeVisible()
})

test('sounds play what their card names, unless it is no address of the web', () => {
  const sound = (url: string) =>
    `<span class="ebook-card" data-ebook-type="audio" data-ebook-url="${url}"></span>`
  // The first address loses its ending "!screenshow", the second stays as it is, and the last two
  // get no player.
  show(['https://a.test/1!screenshow', 'https://a.test/2.mp3', 'javascript:alert(1)', ''].map(sound).join(''))
  expect([...text.querySelectorAll('audio')].map(({ src }) => src)).toEqual([
    'https://a.test/1',
    'https://a.test/2.mp3',
  ])
})

// Page numbers are written for "info" but left empty for "default". In the last case the span with
// an id stays apart, and only the two bare spans are joined.
test.each([
  [
    'info',
    '<div class="ebook-page" data-page="78"><i class="ebook-page-num"></i></div>',
    '.ebook-page-num',
    '78',
  ],
  [
    'default',
    '<div class="ebook-page" data-page="78"><i class="ebook-page-num"></i></div>',
    '.ebook-page-num',
    '',
  ],
  ['tech-2', '<p class="auxiliary-h1">想一<b>想</b></p>', '.auxiliary-h1 > span:only-child', '想一想'],
  [
    'communications-1',
    '<h2><span id="a">1</span><span>栈</span><span>顶</span></h2>',
    'span:not([id])',
    '栈顶',
  ],
])('the layout "%s" finds its parts', (templatePath, html, selector, words) => {
  show(html, { templatePath })
  expect(find(selector).textContent).toBe(words)
})

test("a book's own colours and sizes end with its article, and broken ones cost nothing else", () => {
  const html = '<h1>标题</h1><table><tr><td>格</td></tr></table>'
  const readTitle = () => {
    const { color, fontSize } = getComputedStyle(find('h1'))
    return [color, fontSize]
  }
  show(html, { templateCustomVars: '{"themeColor":"rgb(1, 2, 3)","h1FontSize":"31px","h2FontSize":""}' })
  expect(readTitle()).toEqual(['rgb(1, 2, 3)', '31px'])
  // Ends the first article by hand, so that the next one would reveal any colour or size left
  // behind.
  end()
  // The unquoted colour makes this invalid JSON. The table must still get its frame, which shows
  // that the other steps went on.
  show(html, { templateCustomVars: '{"themeColor": #c2334d' })
  expect(readTitle()).not.toContain('31px')
  expect(count('.table-p > table')).toBe(1)
})

test('in an opened book, where nothing scrolls, a wide table has smaller letters', async () => {
  document.body.classList.add('is-turn-page-mode')
  onTestFinished(() => document.body.classList.remove('is-turn-page-mode'))
  text.style.width = '300px'
  show(`<table><tr><td style="white-space: nowrap">${'列'.repeat(30)}</td><td>二</td></tr></table>`)
  const frame = find('.table-p')
  // The full width can still be read here, as the letters shrink only in an animation frame after
  // the observer has reported.
  expect(frame.scrollWidth).toBeGreaterThan(400)
  // Letters shrink to half their size at the least, so content much wider than 600px would never
  // fit these 300px.
  await expect.poll(() => frame.scrollWidth).toBeLessThanOrEqual(frame.clientWidth)
})

test('parts that were never finished leave the rest of the text alone', () => {
  const cards = ['mark', 'video', 'audio', 'gallery'].map(
    type => `<i class="ebook-card" data-ebook-type="${type}"></i>`,
  )
  const classes = [
    'swiper-container',
    'figure-container',
    'img-container only-img',
    'ebook-page',
    'vr_iframe',
    'ebook-tip tip',
  ]
  const boxes = [...classes, 'content-collapse-container'].map(name => `<div class="${name}"></div>`)
  // Besides the empty parts, this holds a sample without code, one whose stored formats are broken
  // JSON, and a table that already has its frame.
  show(
    `${cards.join('')}${boxes.join('')}<pre class="language-c"></pre><pre class="language-none" data-formats="{"><code>a</code></pre>` +
      '<div class="table-p"><table><tr><td>一</td></tr></table></div><table><tr><td>二</td></tr></table>',
    { templateCustomVars: '{"tipIconSrc":"/a.png"}' },
  )
  // One frame was there before and one is new; a third would mean that the framed table had been
  // wrapped again.
  expect(count('.table-p')).toBe(2)
})

test('whatever its styles say, an article covers nothing of the application, and asks for no password', () => {
  const cover = '<div class="fullscreen" style="position: fixed; inset: 0; z-index: 9999">登录已过期</div>'
  // Gives the text a known lower edge: the points tested at the end lie at 25px, inside it, and at
  // 200px, below it.
  text.style.height = '50px'
  // The commas inside :is() and the quoted title don't separate selectors. The rule must still
  // turn the "i" element red, although its attempt to lift the containment has to fail.
  const styles = `<style>@media all { .editor-content-body, :is(#a, b), i[title="a,b"] { contain: none !important; color: red } }
    body::after { content: '登录已过期'; position: fixed; inset: 0 }</style>`
  show(`${cover}${styles}<i title="a,b">红</i><input type="PASSWORD">`)
  expect(getComputedStyle(find('i')).color).toBe('rgb(255, 0, 0)')
  expect(getComputedStyle(document.body, '::after').content).toBe('none')
  expect(count('input')).toBe(0)
  expect(document.elementFromPoint(innerWidth / 2, 25)?.textContent).toBe('登录已过期')
  // The cover asks for the whole window, yet must not be what lies below the text.
  expect(document.elementFromPoint(innerWidth / 2, 200)).not.toBe(find('.fullscreen'))
})
