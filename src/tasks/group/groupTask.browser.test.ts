/*
 * Drives the dialog of a group task in a browser against a test server, as different members and
 * as a teacher. open() signs a user in on an empty screen and opens one task. handInElsewhere and
 * onServer change the server's data behind the page, so that a test can bring about a conflict, a
 * missed deadline or a changed group while the dialog is up. The steps within a test build on one
 * another, so their order matters.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import GroupMembersDialog from '../GroupMembersDialog.vue'
import { openGroupTask } from '../openGroupTask'

const [TO_DO, WAITING, GRADED, PAPER] = [509, 513, 514, 515]
/**
 * Renders nothing, so that the dialog is all there is to find.
 */
const Blank = { render: () => null }
const dialog = page.getByRole('dialog')
const field = dialog.getByPlaceholder('请输入提交内容')
/**
 * Exact names matter, as 提交 is also part of 继续提交.
 */
const getButton = (name: string | RegExp) => dialog.getByRole('button', { name, exact: true })
const open = async (id: number, userName = 'lin') => {
  await openScreen(Blank, { as: userName })
  await openGroupTask({ teachingActivityId: id })
}

test('one member hands in for all, and the others read it', async () => {
  await open(TO_DO)
  await expect.element(dialog.getByText('待提交')).toBeVisible()
  await expect.element(dialog.getByText('截止时间：')).toBeVisible()
  await getButton('提交').click()
  await expect.element(page.getByText('请填写提交内容或上传至少一个附件')).toBeVisible()
  await field.fill('三个窗口各排一队，叫号取餐。')
  // Closing with unsent words asks first; the next answer goes back to the form, and the words are
  // still there to be handed in.
  await getButton('关闭').click()
  await getButton('继续填写').click()

  // The upload is held so that the press on 提交 falls while the file is still on its way.
  const release = await hold('/server/upload')
  await onServer(server => server.answer('/oss/policy', {})) // no object store
  await userEvent.upload(document.querySelector('input[type=file]')!, new File(['x'], '叫号流程.txt'))
  await getButton('提交').click()
  await expect.element(page.getByText('附件未上传完毕，请稍后提交')).toBeVisible()
  await release()
  await expect.element(getButton('移除叫号流程.txt')).toBeVisible()
  // The failure is for one call only: the second press below goes through without any reset.
  await onServer(server => server.fail('/teaching/teamtask/submit', 0))
  await getButton('提交').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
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

test('a group that has missed the deadline reads so, and has nothing to fill in', async () => {
  await onServer(({ db }, id) => {
    db.activities.find(one => one.id === id)!.endTime = '2000-01-01T18:00:00'
  }, TO_DO)
  await open(TO_DO)
  await expect.element(dialog.getByText('已过期')).toBeVisible()
  await expect.element(field).not.toBeInTheDocument()
  await getButton('关闭').click()
})

const handInElsewhere = (userName: string, submissionContent: string) =>
  onServer((server, name, body) => server.callAs(name, 'POST', '/teaching/teamtask/submit', body), userName, {
    teachingActivityId: TO_DO,
    groupId: 2011,
    submissionContent,
    files: [],
  })
const see = (words: string | RegExp) => expect.element(page.getByText(words)).toBeVisible()

test('what the same member has handed in elsewhere is replaced on purpose only', async () => {
  await handInElsewhere('lin', '第一稿')
  await open(TO_DO)
  await expect.element(field).toHaveValue('第一稿')
  // Nothing has been typed since 第一稿 was loaded, so the press on 提交 takes in the newer text
  // instead of asking or sending.
  await handInElsewhere('lin', '手机上的第二稿')
  await getButton('提交').click()
  await see('已有更新的提交，请查看后再提交')
  await expect.element(field).toHaveValue('手机上的第二稿')

  await field.fill('电脑上的第三稿')
  await handInElsewhere('lin', '手机上的第四稿')
  await getButton('提交').click()
  const question = page.getByText('已在别处提交了新的内容，继续提交会替换它。')
  await expect.element(question).toBeVisible()
  // Declining sends nothing. The newer answer is shown for comparison, and the next press asks
  // again before it replaces that answer.
  await page.getByRole('button', { name: '取消' }).last().click()
  // Waits until the button takes clicks again, since the form is busy while the question is being
  // settled.
  await expect.element(getButton('提交')).toHaveClass('q-btn--actionable')
  await see('手机上的第四稿')
  await getButton('提交').click()
  await page.getByRole('button', { name: '继续提交' }).click()
  await see('提交成功')
  await expect.element(page.getByText('手机上的第四稿')).not.toBeInTheDocument()
  await getButton('关闭').click()
})

test('what was typed stays when it can’t be handed in, also when the phone ends the page', async () => {
  // Called without a time, it takes the deadline away.
  const setDeadline = (endTime?: string) =>
    onServer(
      ({ db }, id, time) => void (db.activities.find(one => one.id === id)!.endTime = time),
      TO_DO,
      endTime,
    )
  await open(TO_DO)
  await field.fill('两条队列')
  await setDeadline('2000-01-01T18:00:00')
  await getButton('提交').click()
  await see('已超过截止时间，不能提交')
  // Plays the phone ending the page: storage is copied right after pagehide, before the regular
  // way out through 离开 can change it, and is put back below as a reopened page would find it.
  dispatchEvent(new Event('pagehide'))
  const left = { ...localStorage }
  await getButton('关闭').click()
  await getButton('离开').click()
  await expect.element(dialog).not.toBeInTheDocument()

  Object.assign(localStorage, left)
  await setDeadline()
  await openGroupTask({ teachingActivityId: TO_DO })
  await expect.element(field).toHaveValue('两条队列')
  // The deadline is gone by now, so what refuses this attempt is the other member's answer.
  await handInElsewhere('student21', '一条队列就够')
  await getButton('提交').click()
  await see('小组的答案已提交，不能再修改')
  await expect.element(field).toHaveValue('两条队列')
  await see('一条队列就够')
  await see('待批阅')
  await getButton('关闭').click()
  await getButton('离开').click()
})

test('a server error never opens an empty form over the group’s work', async () => {
  // An empty result would mean that the group has handed in nothing yet, so a failed request must
  // not be taken for one.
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

test.each([TO_DO, PAPER])(
  'who joined the class after its groups were made reads so at once: %i',
  async id => {
    await onServer(({ db }) => {
      // Member 5 is lin, whom open() signs in by default. Taken out of every group, this user is
      // in the class but belongs nowhere.
      for (const { groups = [] } of db.activities)
        for (const group of groups) group.memberIds = group.memberIds.filter(member => member !== 5)
    })
    await open(id)
    await see('未找到所属小组，无法提交')
    await expect.element(dialog.getByText(/任务要求/)).toBeVisible()
    await expect.element(field).not.toBeInTheDocument()
    await getButton('关闭').click()
  },
)

test('who was put into another group while writing hands in for that one', async () => {
  await open(TO_DO)
  await field.fill('给新的小组')
  await onServer(({ db }, id) => {
    // The second group is skipped: the member moves from the first to the third while the dialog
    // was opened for the first. That is why the answer is looked for at index 2 below.
    const [first, , third] = db.activities.find(one => one.id === id)!.groups!
    first!.memberIds = first!.memberIds.filter(member => member !== 5)
    third!.memberIds.push(5)
  }, TO_DO)
  await getButton('提交').click()
  await see('提交成功')
  const answers = await onServer(
    ({ db }, id) => db.activities.find(one => one.id === id)!.groups!.map(({ answer }) => answer?.content),
    TO_DO,
  )
  expect(answers[2]).toBe('给新的小组')
  await getButton('关闭').click()
})

test('a teacher reads who is in a group, and a phone number when it is needed', async () => {
  await onServer(({ db }) => {
    // The first character takes two UTF-16 units, so cutting the name with [0] would leave half a
    // letter. The expected text is that letter once for the picture, then the full name.
    db.accounts.find(({ nickName }) => nickName === '周晓晴')!.nickName = '𠮷田晴'
  })
  const members = { modelValue: true, teachingActivityId: TO_DO, groupId: 2011 }
  const { app } = await openScreen(GroupMembersDialog, { as: 'wang', props: members })
  const leader = dialog.getByRole('listitem').filter({ hasText: '组长' })
  await expect.element(leader).toHaveTextContent('𠮷𠮷田晴') // the letter stands in place of a picture, too
  await leader.getByTitle('点击查看完整手机号').click()
  await expect.element(leader.getByText('13800000021')).toBeVisible()
  // Changes the group in the mounted dialog, so the new number has to be looked up without
  // reopening it.
  await app.setProps({ groupId: 99 } as object)
  await expect.element(page.getByText('未找到该小组的成员信息')).toBeVisible()
  await expect.element(dialog.getByText('暂无成员数据')).toBeVisible()
})
