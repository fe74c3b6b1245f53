/*
 * Plays a teacher who opens the students' answers to a work order and corrects them, in a browser
 * against the test server. The helpers press and read what is on screen, while `onServer` looks
 * into the database or changes it, as a student would from elsewhere. It is one long run: steps
 * build on the open sheet, the failure or the stored answer that earlier ones have left.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
const see = (words: string) => expect.element(page.getByText(words).last()).toBeVisible()
const people = page.getByRole('table').last()
const listNames = () =>
  [...document.querySelectorAll('table.people td.who')].map(cell => cell.textContent.trim())
const openStudent = (name: string) =>
  page.getByRole('row', { name }).getByRole('button', { name: '查看' }).click()
/**
 * Takes the first three cells in the order of the sheet; the checks below count on `rear1` being
 * second and `items1` third.
 */
const readSheet = () => {
  const cells = document.querySelectorAll<HTMLElement>('.detail-content td[data-field-id]')
  return Array.from(cells, cell => cell.textContent).slice(0, 3)
}
const readSaved = (userId: number) =>
  onServer(({ db }, userId) => {
    const { form } = db.tickets.find(one => one.userId === userId && one.articleId === 1234)!
    return form.find(({ key }) => key === 'items1')!.value
  }, userId)

/** The first of them changes an answer. */
const answerAnew = (key: string, value: string) =>
  onServer(
    ({ db }, key, value) => {
      const { form } = db.tickets.find(one => one.userId === 21 && one.articleId === 1234)!
      form.find(entry => entry.key === key)!.value = value
    },
    key,
    value,
  )

test('a teacher reads and corrects what each student wrote into a work order', async () => {
  await openScreen('/prepare/12/read/1234', { as: 'wang' })
  await press('查看详情')
  await see('已交5人')
  await expect.element(people).toBeVisible()
  await press('学号')
  expect(listNames()).toEqual(['郑书妍', '周晓晴', '宋佳音', '韩雨薇', '许诺'])

  // an answer that comes late belongs to nobody else
  const release = await hold('/ticket/student/answerdetail')
  await openStudent('韩雨薇')
  await press('关闭')
  await expect.element(page.getByText('完成详情')).not.toBeInTheDocument()
  // Her sheet has to read A、B while the first reply is still held; the one of 韩雨薇 would show B、A.
  await openStudent('周晓晴')
  await expect.poll(readSheet).toEqual(['0', '2', 'A、B'])
  await release()

  await press('编辑')
  await press('保存')
  await see('请修改内容后再保存')
  await userEvent.fill(
    document.querySelector('.detail-content [data-field-id="items1"] textarea')!,
    '<b>A</b>',
  )
  await press('关闭')
  await press('继续修改')
  await onServer(server => server.fail('/ticket/student/correct', 500))
  await press('保存')
  // Once the button can be pressed again the failure has been dealt with; a look into the database
  // before that would prove nothing.
  await expect
    .element(page.getByRole('button', { name: '保存', exact: true }))
    .toHaveClass('q-btn--actionable')
  expect(await readSaved(21)).toBe('A、B')
  // Changes a cell that the teacher hasn't touched: saving the corrected `items1` must not put
  // `rear1` back from 1 to 2.
  await answerAnew('rear1', '1')
  await onServer(server => server.fail('/ticket/student/correct', 0))
  await press('保存')
  await see('网络不通，请稍后再试')
  await press('保存')
  await see('保存成功')
  await expect.poll(readSheet).toEqual(['0', '1', '<b>A</b>']) // what the student has changed since stays
  expect([await readSaved(21), await readSaved(23)]).toEqual(['<b>A</b>', 'A、B'])

  await press('编辑')
  await userEvent.fill(document.querySelector('.detail-content [data-field-id="items1"] textarea')!, 'A')
  // B is neither what the teacher's correction started from nor the A typed now, so saving has to
  // ask first.
  await answerAnew('items1', 'B')
  await press('保存')
  await see('该学员刚刚修改了这里的答案，继续保存会替换它。')
  await press('取消')
  expect(await readSaved(21)).toBe('B')
  await press('关闭')
  await press('离开')
  await expect.element(page.getByText('完成详情')).not.toBeInTheDocument()

  await openStudent('韩雨薇')
  await expect.poll(readSheet).toEqual(['0', '2', 'B、A'])
})
