/*
 * Follows a student's works for one task from choosing files to handing them in, and on to their
 * grading. Files go through real file inputs, and the tests reopen the dialog to see what was kept
 * on the device and what the server has. Some change the server's records in between, to stand for
 * the teacher or for a failing request.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import { fetchTaskToOpen } from '../fetchTaskToOpen'
import { useTaskDialog } from '../useTaskDialog'

const TREE = 124150
const { openTaskDialog, closeTaskDialog } = useTaskDialog()
afterEach(closeTaskDialog)
const dialog = page.getByRole('dialog')
/**
 * The exact match keeps a button whose longer label contains the name from being taken for it.
 */
const getButton = (name: string) => dialog.getByRole('button', { name, exact: true })
/**
 * The place counts the file inputs of the whole document from 0, one for each work that is asked
 * for.
 */
const choose = (place: number, name: string) =>
  userEvent.upload(document.querySelectorAll('input[type=file]')[place]!, new File(['x'], name))

const enter = () => openScreen('/reader/12/read/1241', { as: 'lin' })
/**
 * The task is fetched anew at each opening, so changes made on the server in between reach the
 * dialog.
 */
async function open() {
  openTaskDialog((await fetchTaskToOpen({ id: TREE, from: 'read', roomId: 201 }))!)
}

/** As phones do for their camera. */
async function endPage() {
  dispatchEvent(new Event('pagehide'))
  // Copied before the dialog closes, as an orderly closing may clear what was kept. Writing it
  // back leaves the storage as an ended page would have.
  const left = { ...localStorage }
  closeTaskDialog()
  await expect.element(dialog).not.toBeInTheDocument()
  Object.assign(localStorage, left)
}

test('works are handed in together, and are there again when the task is opened once more', async () => {
  await enter()
  await open()
  await expect.element(getButton('提交')).toBeVisible()
  // This name has no extension, which is why the message below has a gap where one would stand.
  await choose(0, '照片')
  await expect.element(page.getByText('不支持  格式文件，请压缩成zip后上传！')).toBeVisible()
  await choose(0, '二叉树.png')
  await expect.element(getButton('删除')).toBeVisible()
  await endPage()
  await open()
  await expect.element(dialog.getByText('二叉树.png')).toBeVisible()
  await getButton('提交').click()
  await expect.element(page.getByText('请上传任务 2 的作品')).toBeVisible()

  // Keeps the upload under way until release is called, so that 提交 and 关闭 are both tapped while a
  // file is still being sent.
  const release = await hold('/server/upload')
  await choose(1, '说明.txt')
  await getButton('提交').click()
  await expect.element(page.getByText('还有正在上传的文件，请稍后提交。')).toBeVisible()
  await getButton('关闭').click()
  // 继续 stays in the form: the same dialog shows the file once the upload is let go.
  await page.getByRole('button', { name: '继续' }).click()
  await release()
  await expect.element(dialog.getByText('说明.txt')).toBeVisible()
  await getButton('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await expect.element(dialog).not.toBeInTheDocument()

  // The failure isn't lifted by hand, yet 重新加载 below succeeds, so it doesn't outlast the first
  // loading.
  await onServer(server => server.fail('/artifact/result'))
  await open()
  await expect.element(getButton('提交')).not.toBeInTheDocument() // one new file would replace both
  await getButton('重新加载').click()
  await expect.element(dialog.getByText('说明.txt')).toBeVisible()
  await expect.element(getButton('提交')).toBeVisible()
})

test('what the teacher asks for since the first files were chosen can be handed in beside them', async () => {
  await enter()
  await open()
  await expect.element(getButton('提交')).toBeVisible()
  await choose(0, '二叉树.png')
  await expect.element(getButton('删除')).toBeVisible()
  await endPage()
  await onServer(({ db }) => {
    // The third work is added after the draft was kept, so the restored form has to make room for
    // it beside the files chosen earlier.
    const { artifacts } = db.tasks.find(({ id }) => id === 124150)!
    artifacts!.push({ id: 3, name: '源文件', description: '', files: [] })
  })
  await open()
  await expect.element(dialog.getByText('二叉树.png')).toBeVisible()
  for (const [place, name] of [
    [1, '说明.txt'],
    [2, '源文件.zip'],
  ] as const) {
    // Each name is awaited before going on, because 提交 is refused while an upload is still
    // running.
    await choose(place, name)
    await expect.element(dialog.getByText(name)).toBeVisible()
  }
  await getButton('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
})

test('graded works can only be downloaded', async () => {
  await onServer(({ db }) => {
    db.files.push({ id: 77, key: 'uploads/a.png', name: '二叉树.png', size: 1, ownerId: 5 })
    const file = { id: 77, name: '二叉树.png', fileKey: 'uploads/a.png', fileExt: '.png', fileSize: 1 }
    // The items hold one list of files for each work, in order; here the same file serves for
    // both.
    db.works.push({ taskId: 124150, roomId: 201, userId: 5, items: [[file], [file]] })
    db.progress.push({ taskId: 124150, roomId: 201, userId: 5, runs: 0, review: 'reviewed', score: 90 })
  })
  await enter()
  await open()
  await expect.element(dialog.getByText('该任务已批阅，无法再次提交')).toBeVisible()
  await expect.element(getButton('下载').first()).toBeVisible()
  // Checked after the notice has appeared. Before that the inputs could be absent just because the
  // dialog was still loading.
  expect(document.querySelector('input[type=file]')).toBeNull()
})
