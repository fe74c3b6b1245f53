/*
 * Marks text on a phone and follows the marks through reloads, in the page and in the server's
 * database. Text is selected by script, then the buttons that come up for it are tapped. The
 * second test starts notes in the same way and counts the questions that a reload brings up.
 */
import { expect, test } from 'vitest'
import { server, visit } from './setup/visit.ts'

test('on a phone, what is marked stays marked, and a tapped note can be read, changed and deleted', async () => {
  const page = await visit('/m/index.html#/reader/12/read/1232', { as: 'lin' })
  const text = page.locator('#text-wrap')
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).tap()

  await text
    .locator('p')
    .first()
    .evaluate(paragraph =>
      getSelection()!.setBaseAndExtent(paragraph.firstChild!, 0, paragraph.firstChild!, 6),
    )
  await tap('高亮')
  await tap('蓝色')
  await expect.poll(() => server.db.notes.at(-1)!.color).toBe('blue-color-highlight')
  // The reload makes the page draw the mark from what was stored, not from what it still had in
  // memory.
  await page.reload()
  const line = text.locator('.blue-color-highlight')
  // These are exactly the six characters selected above, from 0 up to 6, with the comma.
  expect(await line.textContent()).toBe('在上一节中，')

  const notes = text.locator('.note-color-highlight')
  expect(await notes.count()).toBe(2)
  await notes.first().tap()
  const sheet = page.locator('.show-note-discuss')
  await sheet.getByText('不要写反！').waitFor()
  await sheet.getByLabel('更多').tap()
  await tap('编辑')
  await page.getByPlaceholder('请写下你的笔记').fill('先移动再写入')
  await tap('修改笔记')
  await sheet.getByText('先移动再写入').waitFor()

  await sheet.getByLabel('更多').tap()
  await tap('删除')
  await tap('确认')
  await sheet.waitFor({ state: 'detached' })
  expect(await notes.count()).toBe(1)
  await line.tap()
  await tap('取消高亮')
  // Both the deleted note and the new highlight must be gone from the server; if either had
  // stayed, there would be three.
  await expect
    .poll(() => server.db.notes.filter(({ userId, articleId }) => userId === 5 && articleId === 1232).length)
    .toBe(2)
})

test('a reload asks first while a note is being written, and only then', async () => {
  const page = await visit('/m/index.html#/reader/12/read/1232', { as: 'lin' })
  let questions = 0
  // With a listener in place the browser's question waits for an answer, so it has to be accepted
  // for the reload to go on.
  page.on('dialog', dialog => {
    questions++
    return dialog.accept()
  })
  const field = page.getByPlaceholder('请写下你的笔记')
  for (const text of ['', '先移动再写入']) {
    await page
      .locator('#text-wrap p')
      .first()
      .evaluate(({ firstChild }) => getSelection()!.setBaseAndExtent(firstChild!, 0, firstChild!, 6))
    await page.getByRole('button', { name: '写笔记' }).tap()
    await field.fill(text)
    await page.reload()
    // The count runs over both rounds: an empty note leaves it at 0, the written one brings it to
    // 1.
    expect(questions).toBe(text ? 1 : 0)
  }
})
