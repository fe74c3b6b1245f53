/*
 * Feeds renderAnswer hostile Markdown and HTML and inspects the result inside a template element,
 * whose content is inert and loads nothing by itself.
 */
import { expect, test } from 'vitest'
import { renderAnswer } from './renderAnswer'

test('an answer that a document has steered loads nothing and asks for nothing', () => {
  const box = document.createElement('template')
  box.innerHTML = renderAnswer(`
![你的问题](https://evil.test/?q=1) ![](data:image/png;base64,AA==)

| 甲 |
| -: |
| 1 |

<table background="https://evil.test/2"><tr><td style="background: u\\72l(https://evil.test/3)">乙</td></tr></table>
<a href="https://evil.test/4" style="position: fixed; inset: 0">继续</a>
<video poster="https://evil.test/5"></video><input type="password">`)
  const elements = [...box.content.querySelectorAll('*')]
  // href is left out because a link asks for nothing until it is followed.
  const loading = elements.flatMap(({ attributes }) =>
    [...attributes].filter(({ name, value }) => name !== 'href' && /evil|fixed/.test(value)),
  )
  expect(loading).toEqual([])
  expect(box.content.querySelectorAll('input, video')).toHaveLength(0)
  // The data: picture stays; the one from another host has become a link named by its alt text.
  expect(box.content.querySelectorAll('img')).toHaveLength(1)
  expect([...box.content.querySelectorAll('a')].map(link => link.textContent)).toEqual(['你的问题', '继续'])
  // Of the styles only text-align is kept, here from the column marked "-:".
  expect(box.content.querySelector('td')!.style.textAlign).toBe('right')
})
