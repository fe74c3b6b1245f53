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
