/*
 * Walks through the class workspace in a browser: finding slides, showing them to students,
 * starting to teach, and previewing. The tests open the screen by its address as a certain user,
 * and act through visible names and labels. Where a lesson has to run, it is put straight into the
 * server's data.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const deck = (name: string) => page.getByRole('listitem').filter({ hasText: name })

test('slides are found by chapter, name and folder, shown to students, and taught with once a lesson runs', async () => {
  const { router } = await openScreen('/personal/myroomdetails/12/51/class', { as: 'wang' })
  const tree = deck('二叉树的形状')
  await tree.getByRole('button', { name: '更多' }).click()
  await page.getByText('设置可见').click()
  await expect.element(tree.getByTitle('学生可见')).toBeVisible()

  await page.getByLabelText('请输入名称搜索').fill('习题')
  await expect.element(tree).not.toBeInTheDocument()
  await page.getByRole('tab', { name: '互动工具' }).click()
  await page.getByRole('tab', { name: '课堂教学' }).click()
  // The words must outlast a change of tab.
  await expect.element(page.getByLabelText('请输入名称搜索')).toHaveValue('习题')
  await page.getByText('习题讲评').click()
  // This name doesn't contain the words still searched for, so they must not narrow what the
  // opened folder shows.
  await expect.element(deck('括号匹配')).toBeVisible()
  await button('返回上一级').click()
  await page.getByLabelText('请输入名称搜索').fill('')

  await tree.getByRole('button', { name: '上课' }).click()
  await expect.element(page.getByText('请到PC端创建课堂')).toBeVisible()
  await onServer(({ db }) => {
    // The time is written as UTC+8 without a zone: 16:00 UTC becomes 00:00 of the next day. The
    // cut at 19 characters drops the milliseconds and the "Z".
    const now = new Date(Date.now() + 8 * 3_600_000).toISOString().slice(0, 19)
    // Without an end the copied lesson counts as running, so the same button that was refused
    // above now leads into lesson 99.
    db.lessons.push({ ...db.lessons[0]!, id: 99, coursewareId: 5, endTime: undefined, lastSignTime: now })
  })
  await tree.getByRole('button', { name: '上课' }).click()
  await expect.poll(() => router.currentRoute.value.query.classroomId).toBe('99')
})

test('an assistant does what their rights allow', async () => {
  await openScreen('/personal/myroomdetails/12/51/class?from=assistant', { as: 'chen' })
  await deck('二叉树的形状').getByRole('button', { name: '预览' }).click()
  await expect.element(page.getByText('您没有操作权限')).toBeVisible()
  await expect.element(page.getByText('班级通知')).not.toBeInTheDocument()
})

test('classes without a semester have slides, but no tools and notices', async () => {
  const { router } = await openScreen('/personal/myroomdetails/12/0/class?roomId=206', { as: 'wang' })
  await expect.element(page.getByText('竞赛集训班 3人')).toBeVisible()
  // Counting starts at 0, so this is a third tab.
  await expect.element(page.getByRole('tab').nth(2)).not.toBeInTheDocument()
  await deck('二叉树的形状').getByRole('button', { name: '预览' }).click()
  await expect.poll(() => router.currentRoute.value.query).toMatchObject({ semesterId: '0', roomId: '206' })
})

// Unlike in the test before, the address names no class. It has to be remembered from the choice
// made on the screen, or coming back would lose it.
test('who has looked at a class’s slides comes back to that class', async () => {
  const { router } = await openScreen('/personal/myroomdetails/12/0/class', { as: 'wang' })
  await page.getByLabelText('班级', { exact: true }).click()
  await page.getByRole('option', { name: '竞赛集训班' }).click()
  await deck('二叉树的形状').getByRole('button', { name: '预览' }).click()
  await expect.poll(() => router.currentRoute.value.name).toBe('PreviewPPT')
  await button('返回').click()
  await expect.element(page.getByText('竞赛集训班 3人')).toBeVisible()
})
