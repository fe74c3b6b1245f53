/*
 * Renders markdown in a real browser page and checks what a reader would see, click and copy.
 * `show` puts the output into one shared box, which tests then query as elements, since browsers
 * repair and reinterpret markup once they parse it. The box keeps its click listener from test to
 * test and is taken out of the page after each.
 */
import { afterEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { createApp } from 'vue'
import { installKit } from './installKit'
import { copyTappedCode, renderMarkdown } from './renderMarkdown'

// The notification that copying brings up needs the installed kit; the application itself is never
// mounted.
installKit(createApp({}))
const box = document.createElement('div')
box.addEventListener('click', copyTappedCode)
afterEach(() => box.remove())

function show(text: string) {
  box.innerHTML = renderMarkdown(text)
  document.body.append(box)
  return box
}

test('markdown keeps what authors mean: bold beside Chinese signs, line breaks, addresses before a comma', () => {
  const { innerHTML } = show('**注意：**先看图\n再看 https://a.test/1.pdf，然后做题')
  expect(innerHTML).toContain('<strong>注意：</strong>先看图<br>')
  const link = box.querySelector('a')!
  expect([link.href, link.target, link.rel]).toEqual([
    'https://a.test/1.pdf',
    '_blank',
    'noopener noreferrer',
  ])
})

test('where formulas are expected, they stay as they are written; elsewhere a backslash only guards a sign', () => {
  const text = '设 \\(x_k * y_k\\)，*则* \\[1\\]'
  // The same text is read twice: with `hasTex` the brackets keep their backslashes, without it
  // they become plain brackets.
  expect(renderMarkdown(text, { hasTex: true })).toBe('<p>设 \\(x_k * y_k\\)，<em>则</em> \\[1\\]</p>\n')
  expect(show(text).textContent).toContain('设 (x_k * y_k)，则 [1]')
})

test('tags and signs that aren’t marked as code are words, and what stands around them is still markdown', () => {
  const { innerText } = show(
    '用 vector<int>，若 a<b && c>d 用 <img>\n\n<p> 是**段落**\n<h1> 是标题\n\n- <a>：[链接](/)',
  )
  expect(innerText.replace(/\n+/g, '\n')).toBe(
    '用 vector<int>，若 a<b && c>d 用 <img>\n<p> 是段落\n<h1> 是标题\n<a>：链接',
  )
  expect(show('见图 <img src="/a.png"" alt="栈">').querySelector('img')!.alt).toBe('栈')
  // For browsers a slash doesn't close an anchor, so without the added end tag 下文 would stand
  // inside it.
  expect(show('<a name="top" />下文').querySelector('a')!.textContent).toBe('')
  expect(show('<table>\n<tr><td>**一**</td></tr>\n</table>').querySelector('td')!.textContent).toBe('**一**')
})

test('nothing in a text runs or reaches beyond it', () => {
  const parts = [
    '<img src="/no.png" onerror="alert(1)">',
    '[link](javascript:alert(1)) <a href="javascript:alert(1)">link</a>',
    '<style>body { display: none }</style><form action="/logout"><input></form><iframe src="/"></iframe>',
    '<input type="Password"><p popover="auto" id="a">一</p><button popovertarget="a">二</button>',
    '```"><img/src=x/onerror=alert(1)>\n</code><script>alert(1)</script>\n```',
  ]
  // Handlers and addresses count inside a tag only: the code sample may show them as escaped text.
  expect(show(parts.join('\n\n')).innerHTML).not.toMatch(
    /<[^>]*(\son|javascript:)|<(style|form|iframe|script|input type="p)|popover/i,
  )
})

test('code has its colours, can be folded away and copied as it was written', async () => {
  show('```js\nconst a = 1 < 2\n```')
  expect(box.querySelector('.token.keyword')!.textContent).toBe('const')
  await userEvent.click(box.querySelector('button')!) // only a real click may write to the clipboard
  await expect.poll(() => document.querySelector('.q-notification')?.textContent).toContain('复制成功！')
  expect(box.querySelector('details')!.open).toBe(true)
  box.querySelector('summary')!.click()
  // Folded code stays in the document, so its visibility is asked for and not its presence.
  expect(box.querySelector('code')!.checkVisibility()).toBe(false)
})
