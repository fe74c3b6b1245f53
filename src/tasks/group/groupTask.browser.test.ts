import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import GroupMembersDialog from '../GroupMembersDialog.vue'
import { openGroupTask } from '../openGroupTask'

const [TO_DO, WAITING, GRADED, PAPER] = [509, 513, 514, 515]
const Blank = { render: () => null }
const dialog = page.getByRole('dialog')
const field = dialog.getByPlaceholder('请输入提交内容')
const getButton = (name: string | RegExp) => dialog.getByRole('button', { name, exact: true })
const open = async (id: number, userName = 'lin') => {
  await openScreen(Blank, { as: userName })
  await openGroupTask({ teachingActivityId: id })
}

test('one member hands in for all, and the others read it', async () => {
  await open(TO_DO)
  await getButton('提交').click()
  await expect.element(page.getByText('请填写提交内容或上传至少一个附件')).toBeVisible()
  await field.fill('三个窗口各排一队，叫号取餐。')
  await getButton('关闭').click()
  await getButton('继续填写').click()

  const release = await hold('/server/upload')
  await onServer(server => server.answer('/oss/policy', {})) // no object store
  await userEvent.upload(document.querySelector('input[type=file]')!, new File(['x'], '叫号流程.txt'))
  await getButton('提交').click()
  await expect.element(page.getByText('附件未上传完毕，请稍后提交')).toBeVisible()
  await release()
  await expect.element(getButton('移除叫号流程.txt')).toBeVisible()
  await getButton('提交').click()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await getButton('关闭').click()
  await expect.element(dialog).not.toBeInTheDocument()

  await open(TO_DO, 'student21')
  await expect.element(dialog.getByText('三个窗口各排一队')).toBeVisible()
  await expect.element(getButton('下载附件')).toBeVisible()
  await expect.element(field).not.toBeInTheDocument()
  await getButton('关闭').click()
})

test('a server error never opens an empty form over the group’s work', async () => {
  await onServer(server => server.fail('/teaching/teamtask/result'))
  await open(WAITING)
  await expect.element(page.getByText('获取分组任务完成情况失败')).toBeVisible()
  await expect.element(dialog).not.toBeInTheDocument()
})

test('a graded answer shows its score and comment, and takes no more words', async () => {
  await open(GRADED)
  await expect.element(dialog.getByText('92分')).toBeVisible()
  await expect.element(dialog.getByText('思路清楚')).toBeVisible()
  await expect.element(field).not.toBeInTheDocument()
  await getButton('关闭').click()
})

test('a group’s paper opens as such, with the group above it', async () => {
  await open(PAPER)
  await expect.element(getButton('第一小组（4人）')).toBeVisible()
  await expect.element(dialog.getByText('讨论后由一人提交')).toBeVisible()
  await expect.element(getButton('提交')).toBeVisible()
  await getButton('关闭').click()
})

test('a teacher reads who is in a group, and a phone number when it is needed', async () => {
  const members = { modelValue: true, teachingActivityId: TO_DO, groupId: 2011 }
  const { app } = await openScreen(GroupMembersDialog, { as: 'wang', props: members })
  const leader = dialog.getByRole('listitem').filter({ hasText: '组长' })
  await expect.element(leader).toHaveTextContent('周晓晴')
  await leader.getByTitle('点击查看完整手机号').click()
  await expect.element(leader.getByText('13800000021')).toBeVisible()
  await app.setProps({ groupId: 99 } as object)
  await expect.element(page.getByText('未找到该小组的成员信息')).toBeVisible()
  await expect.element(dialog.getByText('暂无成员数据')).toBeVisible()
})
