import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openScreen } from '../../tests/setup/openScreen'
import { RichText } from './RichText'

test('what somebody wrote stays in its place, whatever its styles ask for', async () => {
  const html = '<p>画图</p><a href="#/" style="position: fixed; inset: 0">提交</a>'
  await openScreen(RichText, { props: { html } })
  await expect.element(page.getByText('画图')).toBeVisible()
  expect(document.elementFromPoint(200, 600)?.closest('a')).toBeNull()
})

test('tables and code samples look as they did while they were written', async () => {
  const cells = (count: number) =>
    `<table style="width: 100%"><tr>${'<td>甲</td>'.repeat(count)}</tr></table>`
  const html = `${cells(2)}${cells(20)}<pre class="language-c"><code>return a &lt; b;</code></pre>`
  await openScreen(RichText, { props: { html } })
  await expect.element(page.getByText('return', { exact: true })).toHaveClass('keyword')
  const [narrow, wide] = document.querySelectorAll('table')
  expect(narrow!.rows[0]!.offsetWidth).toBeGreaterThan(380)
  expect(wide!.parentElement!.scrollWidth).toBeGreaterThan(wide!.parentElement!.clientWidth)
})
