import { expect, test } from 'vitest'
import { desktop, visit } from './setup/visit.ts'

test('Back closes the page of another site, and leaves what was written below it', async () => {
  const page = await visit('/#/classquiz?bookId=12&semesterId=51', { as: 'wang', device: desktop })
  await page.getByText('单题快速测验').click()
  await page.getByLabel('活动名称').fill('栈的小测')
  await page.getByRole('button', { name: '从题库选择' }).click()
  const bank = page.getByTitle('题库选题')
  await bank.waitFor()
  await page.evaluate(() => history.back())
  await bank.waitFor({ state: 'detached' })
  expect(await page.getByLabel('活动名称').inputValue()).toBe('栈的小测')
  expect(await page.getByText('确定要离开当前页面吗？').count()).toBe(0)
})
