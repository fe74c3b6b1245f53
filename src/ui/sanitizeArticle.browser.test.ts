/*
 * Puts cleaned articles into the live page and checks both sides: hostile samples don't run, and
 * the listed markup comes through unchanged. Samples report to `page.ran` when they run, so the
 * test wants an empty array. Markup to be kept is compared with the browser's own parse of the
 * same text. `root` stays in the document throughout, because frames, focus and names on
 * `document` take effect just there, and is emptied after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { sanitizeArticle } from './sanitizeArticle'

const page = window as unknown as { ran: string[] }
const root = document.createElement('div')
document.body.append(root)
afterEach(() => root.replaceChildren())

const hostile = {
  picture: '<img src="missing" onerror="RUN">',
  link: '<a href="java\nscript:RUN">链接</a>',
  button: '<form><button formaction="javascript:RUN">提交</button></form>',
  focus: '<input autofocus onfocus="RUN">',
  opening: '<details open ontoggle="RUN">详情</details>',
  frame: '<iframe src="javascript:RUN"></iframe>',
  frameText: '<iframe srcdoc="<script>RUN</script>"></iframe>',
  drawing:
    '<svg onload="RUN"><script>RUN</script><a xlink:href="javascript:RUN"><text y="20">图</text></a></svg>',
  animation:
    '<svg><a><animate attributeName="href" values="javascript:RUN"/><text y="20">动画</text></a></svg>',
  formula:
    '<math><mtext><table><mglyph><style><img src="missing" onerror="RUN"></style></mglyph></table></mtext></math>',
}

test('nothing in an article runs, not even when it is clicked', async () => {
  page.ran = []
  // RUN becomes a push of the sample's name, so a failure tells which one ran; in a frame, whose
  // window has no `ran`, it goes to the parent's array.
  const parts = Object.entries(hostile).map(([name, html]) =>
    html.replaceAll('RUN', `(window.ran ?? parent.ran).push('${name}')`),
  )
  root.replaceChildren(sanitizeArticle(parts.join('')))
  root.addEventListener('submit', event => event.preventDefault())
  // Drawings have no `click()`, so the event is dispatched; it still follows links and submits
  // forms.
  for (const element of root.querySelectorAll('*'))
    element.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  // Failed pictures, toggles and frames report later than the click.
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(page.ran).toEqual([])
})

test.each([
  '<p id="title" data-block-id="title" contenteditable="true" style="color: red">段落</p>',
  `<pre class="language-c" data-formats='[{"text":"a[0]>b"}]'><code>a[0]&gt;b</code></pre>`,
  '<p><iframe class="vr_iframe" data-width="16" src="https://a.test/" allowfullscreen=""></iframe></p>',
  '<svg viewBox="0 0 9 9"><foreignObject width="9" height="9"><p>字</p></foreignObject></svg>',
  '<math><mfrac><mn>1</mn><mi>x</mi></mfrac></math><input type="radio" name="q1" value="A"><o:p>旧</o:p>',
  '<video poster="/a.jpg" controls=""><source src="/a.mp4"></video><a href="mailto:a@b.test" rel="noopener">信</a>',
])('keeps %s', html => {
  const before = document.createElement('div')
  before.innerHTML = html
  root.replaceChildren(sanitizeArticle(html))
  expect(root.innerHTML).toBe(before.innerHTML)
})

test.each([
  '<a href="//a.test" target="_blank" rel="opener nofollow">链接</a>',
  '<a href="//a.test" target="work">链接</a>',
  '<svg><a href="//a.test" target="_blank" rel="OPENER"><text>图</text></a></svg>',
  '<form action="//a.test" target="work" rel="opener"></form>',
])('a page opened by %s gets no hold of the reader’s window', html => {
  root.replaceChildren(sanitizeArticle(html))
  // Compared as whole words, because "noopener" contains "opener": "opener nofollow" becomes
  // "nofollow noopener".
  const kinds = root.querySelector('a, form')!.getAttribute('rel')!.split(' ')
  expect(kinds).toContain('noopener')
  expect(kinds).not.toContain('opener')
})

test('an article cannot take the place of what the page itself uses', () => {
  root.replaceChildren(sanitizeArticle('<img name="body"><form name="querySelector"></form>'))
  // `root` was appended to the real body, so its parent is known without asking `document.body`.
  expect(document.body).toBe(root.parentElement)
  expect(document.querySelector('body')).toBe(document.body)
})
