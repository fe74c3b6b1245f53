/*
 * Drives `CodingDialog` in a real browser against a test server, with `openDialog` giving each
 * test a fresh screen and a spy on what the dialog saves. The tests cover running and saving, code
 * that changes from outside, indenting with Tab, and closing with a run still on its way. Changing
 * `initialCode` or `modelValue` through `app.setProps` plays the part of the surrounding paper.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import CodingDialog from './CodingDialog.vue'

const button = (name: string | RegExp) => page.getByRole('button', { name })
const code = () => page.getByLabelText('代码区')

async function openDialog(props = {}) {
  const onSave = vi.fn()
  // `props` comes last, so a test can replace these defaults.
  const first = { modelValue: true, questionId: 1, initialCode: 'print("栈顶")', onSave, ...props }
  const { app } = await openScreen(CodingDialog, { as: 'lin', props: first })
  return { app, onSave }
}

test('a program is run, scored and saved, and says what went wrong', async () => {
  const { onSave } = await openDialog()
  await button('运行').click()
  await expect.element(page.getByText('栈顶', { exact: true })).toBeVisible()
  // Blanks alone count as no code.
  await code().fill('  ')
  await button('打分').click()
  await expect.element(page.getByText('请先输入代码')).toBeVisible()
  await onServer(server => server.fail('/coding/run', 0))
  await code().fill('print("1")')
  await button('运行').click()
  await expect.element(page.getByText('[运行出错]')).toBeVisible()
  await button('保存').click()
  expect(onSave).toHaveBeenLastCalledWith('print("1")')
})

test('a program that another device has changed shows as it is now, and nothing that was undone stays in the paper', async () => {
  const { app, onSave } = await openDialog()
  await app.setProps({ initialCode: 'print("栈底")' } as object)
  await expect.element(code()).toHaveValue('print("栈底")')
  await code().fill('print("试")')
  // Nobody has pressed 保存 here: typing alone must reach the paper.
  await expect.poll(() => onSave.mock.lastCall).toEqual(['print("试")']) // time may run out
  await code().fill('print("栈底")')
  await button('关闭').click()
  // The paper already got 试, so going back to 栈底 has to be saved as well.
  expect(onSave).toHaveBeenLastCalledWith('print("栈底")')
})

test('the Tab key indents the line, or all chosen ones, which can be undone', async () => {
  await openDialog({ initialCode: 'if a:\nb()\nc()\n' })
  const field = code().element() as HTMLTextAreaElement
  field.focus()
  // Offset 6 is just after `if a:` and its line break, before `b()`.
  field.setSelectionRange(6, 6)
  await userEvent.keyboard('{Tab}')
  await expect.element(code()).toHaveValue('if a:\n    b()\nc()\n')
  // Offset 12 lies inside `b()`, and 18 is the empty last line, which must stay unindented. Two
  // Tabs add eight spaces to each chosen line, so `b()` has twelve and `c()` eight.
  field.setSelectionRange(12, 18) // from within a line to the beginning of the last one
  await userEvent.keyboard('{Tab}{Tab}')
  await expect.element(code()).toHaveValue('if a:\n            b()\n        c()\n')
  // One undo for each of the three Tabs.
  await userEvent.keyboard('{Control>}zzz{/Control}')
  await expect.element(code()).toHaveValue('if a:\nb()\nc()\n')
})

test('closing asks before a program is lost, and what comes late belongs to no other question', async () => {
  const onUpdate = vi.fn()
  const { app, onSave } = await openDialog({ 'onUpdate:modelValue': onUpdate })
  await code().fill('print("新")')
  // Closing must still ask, although the prop now equals what was typed.
  await app.setProps({ initialCode: 'print("新")' } as object) // the paper has it
  expect(isNetworkReloadSuppressed()).toBe(true)
  await button('关闭').click()
  await button('继续编写').click()
  expect(onUpdate).not.toHaveBeenCalled()
  await button('关闭').click()
  await button('不保存').click()
  // The paper gets back the program from the opening, in place of what was typed.
  await expect.poll(() => onSave.mock.lastCall).toEqual(['print("栈顶")'])

  // Held back, the answer arrives only when question 2 is open.
  const release = await hold('/coding/run')
  await button('运行').click()
  await app.setProps({ modelValue: false } as object)
  await app.setProps({ modelValue: true, questionId: 2, initialCode: '' } as object)
  await release()
  // Neither code nor output of question 1 may show up here.
  await expect.element(code()).toHaveValue('')
  await expect.element(page.getByText('运行后显示输出结果')).toBeVisible()
})
