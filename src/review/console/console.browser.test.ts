/*
 * Drives the review console in a real browser, while `onServer` changes the records, answers and
 * failures of the server behind it. The tests open a screen by its address, act as a reviewer
 * would, and check what is seen, in places also session storage or the server's records. Much of
 * it is about answers that get lost after the work was done, and about what other reviewers do in
 * the meantime: the page must then show how things stand, not repeat or overwrite.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const button = (name: string | RegExp) => page.getByRole('button', { name })
/**
 * Signs in as `zhao` unless told otherwise; the last test passes `lin`, who may not review.
 */
const open = (address: string, as = 'zhao') => openScreen(address, { as, width: 1440 })

test('a textbook that is turned down needs a reason, and leaves the queue and its count', async () => {
  const { router } = await open('/admin/publishReview')
  await button('教材审核').first().click()
  await page.getByText('不通过', { exact: true }).click()
  await button('确认').click()
  await expect.element(page.getByText('审核意见不能为空')).toBeVisible()

  const field = page.getByPlaceholder('请输入审核意见')
  await field.fill('缺少实训视频')
  // A plain failure comes first: the dialog must keep the typed reason, so that it can be sent
  // again.
  await onServer(server => server.fail('/publishreview/review', 500))
  await button('确认').click()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await expect.element(field).toHaveValue('缺少实训视频')
  await onServer(server => server.fail('/publishreview/review', 0)) // carried out, but the answer gets lost
  await button('确认').click()
  await expect.element(page.getByText('审核不通过')).toBeVisible()
  await expect.element(page.getByText('新能源汽车构造与检修')).not.toBeInTheDocument()

  await router.push('/admin')
  // The rows may not be there yet when the route has changed, hence the polling and the `?.`.
  await expect.poll(() => document.querySelector('.rows')?.textContent).toContain('本社教材审核9')
})

test('a reviewer who comes back from an application finds the filter and all pages again', async () => {
  const { router } = await open('/admin/teacherCert')
  const last = page.getByText('陆知夏').first() // on the third page
  await expect
    .poll(() => {
      // Each round scrolls to the end again, as the list grows with every page that loads. `query`
      // gives null until the entry is there, which keeps the polling going.
      scrollTo(0, document.body.scrollHeight)
      return last.query()
    })
    .toBeTruthy()
  await last.click()
  await expect.element(page.getByText('申请信息')).toBeVisible()
  router.back()
  await expect.element(page.getByPlaceholder('请输入姓名或用户名')).toBeVisible()
  await expect.element(last).toBeInTheDocument()
  // Leaving for anything but an entry's details drops the kept place, so the next visit starts on
  // the first page.
  await router.push('/admin')
  expect(sessionStorage.getItem('admin_teacherCert_state')).toBeNull()
})

test('a page that fails on the way back leaves no gap in the queue', async () => {
  // As if the reviewer had left from page 3: the queue fetches pages 1, 2 and 3 in turn when it
  // opens.
  sessionStorage.setItem('admin_teacherCert_state', '{"pageNum":3}')
  // Held before the screen opens, so that the failure is in place before the walk through the
  // pages can get ahead of it.
  const release = await hold('/application/list')
  await open('/admin/teacherCert')
  await onServer(server => server.fail('/application/list', 500))
  await release()
  await button('重新加载').click()
  // Had the walk gone on to page 3 after the failure, this entry would be missing.
  await expect.element(page.getByText('吕明远').first()).toBeInTheDocument() // on the second page
})

test('a revision whose id comes under its other name can be opened', async () => {
  // There is no `id` here: `withIds` has to take 1000 from `revisionId`, or the details have no
  // address.
  const items = [{ revisionId: 1000, objectName: '甲', reviewStatus: 0, createTime: '2000-10-01T08:00:00' }]
  const answer = { items, hasNextPage: false, totalCount: 1 }
  await onServer((server, answer) => server.answer('/revisereview/list', answer), answer)
  await open('/admin/revision')
  await page.getByText('查看详情').click()
  await expect.element(page.getByText('新能源汽车构造与检修')).toBeVisible()
})

test('lecture notes go to the editor who is chosen and in sight, and a lost answer shows in the queue', async () => {
  await open('/admin/lectureNotes')
  await button('分配工单').first().click()
  await page.getByText('方若琳').click()
  // The filter hides the editor chosen just before. A choice out of sight must not be confirmed,
  // so the button is disabled until someone visible is picked.
  await page.getByRole('textbox').fill('韩')
  await expect.element(page.getByText('方若琳')).not.toBeInTheDocument()
  await expect.element(button('确认')).toBeDisabled()
  await page.getByText('韩知夏').click()
  await onServer(server => server.fail('/publishreview/assignreviewtask', 0))
  await button('确认').click()
  await expect.poll(() => document.querySelector('.work-order')?.textContent).toContain('审核人韩知夏')
})

test('a teacher with an unknown school is certified once the school is put right', async () => {
  await open('/admin/teacherCert/501')
  await button(/修改信息/).click()
  await page.getByRole('combobox', { name: '学校' }).fill('东江信息职业')
  await page.getByRole('option', { name: '东江信息职业技术学院' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await button('继续修改').click()
  await onServer(({ db }) => {
    // Changed while the dialog is open; the check for 软件工程 below shows that saving the school
    // doesn't put the old value back.
    db.applications.find(({ id }) => id === 501)!.specialty = '软件工程' // by another reviewer
  })
  // carried out, but the answer gets lost: the page tells, and the dialog stays
  await onServer(server => server.fail('/application/edit', 0))
  await button('确认').click()
  await expect.element(page.getByText('学校检查通过')).toBeVisible()
  await button('确认').click()
  await expect.element(page.getByText('修改信息成功')).toBeVisible()
  await expect.element(page.getByText('软件工程')).toBeVisible()
  // Anchored, because 不同意 contains 同意 too.
  await button(/^同意/).click()
  await button('确认').click()
  await expect.element(button('取消认证')).toBeVisible()
  // The page alone could be mistaken, so the teacher's account is read from the server as well.
  expect(await onServer(({ db }) => db.accounts.find(({ id }) => id === 14)!.isConfirmed)).toBe(true)
})

test('what another reviewer has decided meanwhile shows, and is offered no more', async () => {
  await open('/admin/publishReview')
  await button('教材审核').first().click()
  // State 1 is 已通过: every order is decided behind the back of the open dialog.
  await onServer(({ db }) => db.workOrders.forEach(order => (order.reviewStatus = 1)))
  await button('确认').click()
  await expect.element(page.getByText('该工单已审核')).toBeVisible()
  await expect.element(button('教材审核')).not.toBeInTheDocument()
})

test('a teacher who was turned down isn’t turned down again because the answer got lost', async () => {
  await open('/admin/teacherCert/500')
  await button(/^不同意/).click()
  await page.getByPlaceholder('请简述理由').fill('照片不清楚')
  await onServer(server => server.fail('/application/notconfirmteacher', 0))
  await button('确认').click()
  await expect.element(page.getByText('已拒绝')).toBeVisible()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // The refusal was carried out, so a network error here would invite the reviewer to send it
  // twice.
  await expect.element(page.getByText('网络不通')).not.toBeInTheDocument()
})

test('whoever may not review reads so, and sees nothing that could be judged', async () => {
  await open('/admin/teacherCert/501', 'lin')
  await expect.element(page.getByText('您没有审核权限')).toBeVisible()
  // Not anchored on purpose: it matches both 同意 and 不同意, and neither may show.
  await expect.element(button(/同意/)).not.toBeInTheDocument()
})
