/*
 * Drives the task dialog in a browser, from loading a task over a failure to finishing it. Each
 * test first prepares the server's answer or the preview script, because opening the dialog starts
 * the loading, and then works through buttons and visible text. The failures are answered once or
 * put right, so that 重新加载 can be seen to recover.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import { settings } from '@/service/settings'
import { fetchTaskToOpen } from '@/tasks/fetchTaskToOpen'
import { useTaskDialog } from '@/tasks/useTaskDialog'

const [READING, MARKDOWN, PDF] = [122150, 122251, 121250]
const { openTaskDialog, closeTaskDialog } = useTaskDialog()
afterEach(closeTaskDialog)
const dialog = page.getByRole('dialog')
const getButton = (name: string) => dialog.getByRole('button', { name, exact: true })
/**
 * Only the last test replaces the default reader and address.
 */
async function open(id: number, as = 'lin', address = '/reader/12/read/1221') {
  await openScreen(address, { as })
  openTaskDialog((await fetchTaskToOpen({ id, from: 'read', roomId: 201 }))!)
}

test('a recommended article ends as a task once its last line was seen', async () => {
  await onServer(server => server.fail('/article/details?id=1291'))
  await open(READING)
  await getButton('重新加载').click()
  await expect.element(dialog.getByText('尺子上的零')).toBeVisible()
  const text = dialog.getByText('尺子上的零').element()
  const scroller = text.closest('.scroller')!
  // Only a text longer than its scroller has an unseen last line. Without this wait, the missing
  // button below could merely mean that the article isn't laid out yet.
  await vi.waitFor(() => expect(scroller.scrollHeight).toBeGreaterThan(scroller.clientHeight))
  await expect.element(getButton('完成任务')).not.toBeInTheDocument()
  // The inner wait is short, so that a failed attempt soon scrolls to the new end.
  await vi.waitFor(async () => {
    scroller.scrollTo(0, scroller.scrollHeight) // pictures make it longer
    await expect.element(getButton('完成任务'), { timeout: 100 }).toBeVisible()
  })

  // A refused finish has to leave the button in place, so that the second click can succeed.
  await onServer(server => server.fail('/task/done?taskId=122150'))
  await getButton('完成任务').click()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await getButton('完成任务').click()
  await expect.element(getButton('完成任务')).not.toBeInTheDocument()
})

test('a markdown file reads like an article, and a failed one can be asked for again', async () => {
  await onServer(server => server.fail('/file/cdnsecure'))
  await open(MARKDOWN)
  await expect.element(dialog.getByText('md 文件预览失败，请点击下载查看')).toBeVisible()
  await getButton('重新加载').click()
  await expect.element(dialog.getByText('第一步：画出三个结点')).toBeVisible()
  await expect.element(getButton('完成任务')).toBeVisible()
})

test('a markdown file that an older editor has saved reads like any other', async () => {
  // The bytes CA B5 D1 E9 are 实验 in GB18030. In UTF-8, CA B5 would pass as one character, but E9
  // can't follow D1, so the strict decoder throws and readWords falls back.
  await onServer(server => server.answer('/file/cdnsecure', 'data:text/markdown,%23 %CA%B5%D1%E9 1'))
  await open(MARKDOWN)
  await expect.element(dialog.getByRole('heading', { name: '实验 1' })).toBeVisible()
})

test('a document that the preview service could not draw can be asked for again', async () => {
  const failure = dialog.getByText('文档预览失败，请稍后再试')
  settings.officePreviewScript = '/libs/missing.js'
  await open(PDF)
  await expect.element(failure).toBeVisible()
  // Set only after the failure, so the retry passes only if it reads the setting and loads the
  // script anew.
  settings.officePreviewScript =
    'data:text/javascript,officePreview = { config: () => ({ setToken() {}, destroy() {} }) }'
  await getButton('重新加载').click()
  await expect.element(failure).not.toBeInTheDocument()
})

test('a document that may not be seen says so; the book’s teacher has nothing to finish', async () => {
  // The refusal's own message must appear, not the general failure text.
  await onServer(server => server.fail('/file/generatewebofficetokensecure', 403, '您没有查看权限'))
  await open(PDF, 'wang', '/prepare/12/read/1221?semesterId=51') // where readers' addresses lead teachers
  await expect.element(dialog.getByText('您没有查看权限')).toBeVisible()
  await expect.element(getButton('完成任务')).not.toBeInTheDocument()
})
