/*
 * Runs the pages on which a teacher looks after classes, their students and their notices, in a
 * browser against a test server. Besides the plain course of each task, the tests cover what
 * happens when an answer is lost, or when somebody else has changed the data since the screen was
 * opened. For this they alter the server's data between two clicks and then check both the page
 * and the data. Values from a test are handed to onServer as a second argument, for the function
 * to receive after the server.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { useUserStore } from '@/service/state/userStore'
import '@/sign-in/openLoginDialog'
import { lookAway } from '../../../tests/setup/lookAway'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * The semester in the address is 51 for each class, so a class that moves elsewhere no longer
 * agrees with it.
 */
const address = (id: number) => `/room/roomdetails/${id}/2?semesterId=51`

test('a teacher corrects a student’s number, takes another out, and gives the class a new name', async () => {
  await openScreen(address(201), { as: 'wang', width: 1440 })
  const row = page.getByRole('row', { name: /周晓晴/ })
  await row.getByRole('button', { name: '编辑学号' }).click()
  await page.getByRole('textbox', { name: '学号', exact: true }).fill('S-17')
  await button('确认').click()
  await expect.element(row).toHaveTextContent('S-17')

  await page
    .getByRole('row', { name: /吴哲宇/ })
    .getByRole('button', { name: '移除' })
    .click()
  await button('确认').click()
  // The number of students has to follow the removal, not only the row.
  await expect.element(page.getByText('10人')).toBeVisible()
  await expect.element(page.getByText('吴哲宇')).not.toBeInTheDocument()

  await button('修改班级名称').click()
  await page.getByRole('textbox', { name: '班级名称' }).fill('软件1班')
  await button('确认').click()
  await expect.element(page.getByRole('heading', { name: '软件1班' })).toBeVisible()
})

test('a student with a long number can be taken out on a small tablet, too; a refusal says why', async () => {
  await onServer(({ db }) => {
    db.accounts.find(({ nickName }) => nickName === '吴哲宇')!.schoolNo = '202612345678260022'
  })
  await openScreen(address(201), { as: 'wang', width: 620 })
  const remove = page.getByRole('row', { name: /吴哲宇/ }).getByRole('button', { name: '移除' })
  await expect.element(remove).toBeVisible()
  // An element beyond the right edge still counts as visible, so its position is checked as well.
  expect(remove.element().getBoundingClientRect().right).toBeLessThan(620)
  // The reason stands in message while errorMessage is an empty object, which must not be shown in
  // its place.
  const refusal = { errorMessage: {}, message: '该学生已交作业' }
  await onServer((server, body) => server.answer('/room/student/remove', body, 400), refusal)
  await remove.click()
  await button('确认').click()
  // Matched from start to end: title, reason and button, and nothing else.
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/^提示该学生已交作业确定$/)
  await button('确定').click()
})

test('who was ticked before a search isn’t taken out with those chosen after it', async () => {
  await openScreen(address(201), { as: 'wang', width: 1440 })
  const box = page.getByRole('checkbox', { name: '选择周晓晴' })
  await box.click()
  // The first search hides 周晓晴, the empty one brings her back. Her tick has to be gone by then, or
  // she would be removed along with students chosen later.
  for (const name of ['吴哲宇', '']) {
    await page.getByPlaceholder('输入学号或姓名搜索').fill(name)
    await userEvent.keyboard('{Enter}')
    // elements() gives what is there at the moment, without waiting, so it is polled until the
    // list has changed.
    await expect.poll(() => box.elements().length).toBe(name ? 0 : 1)
  }
  await expect.element(box).not.toBeChecked()
})

test('a class goes after a question, the last one of a book never', async () => {
  const { router } = await openScreen(address(202), { as: 'wang' })
  await button('删除班级').click()
  await expect.element(page.getByText('请确认是否删除软件工程2班？')).toBeVisible()
  await button('确认').click()
  await expect.poll(() => router.currentRoute.value.name).toBe('MyRoom')

  // Leaves 201 as the last class of its book, before the screen is opened that has to refuse its
  // deletion.
  await onServer(server => (server.db.rooms = server.db.rooms.filter(({ id }) => id === 201 || id === 203)))
  await router.push(address(201))
  await button('删除班级').click()
  await expect.element(page.getByText('每一本教材至少保留一个学期以及一个班级！')).toBeVisible()
})

test('a class whose deletion lost its answer is found gone, and takes nothing else with it', async () => {
  const { router } = await openScreen(address(202), { as: 'wang' })
  await onServer(server => server.fail('/room/delete', 0))
  await button('删除班级').click()
  await button('确认').click()
  // The second click has to find the class gone, so the test waits until the server has really
  // deleted it.
  await expect.poll(() => onServer(({ db }) => db.rooms.some(({ id }) => id === 202))).toBe(false)
  await button('删除班级').click()
  await expect.element(page.getByText('班级删除成功。')).toBeVisible()
  await expect.poll(() => router.currentRoute.value.name).toBe('MyRoom')
  // Class 201 still belongs to this semester. Asking again for a class that is gone must not make
  // it look as if the semester were empty.
  expect(await onServer(({ db }) => db.semesters.some(({ id }) => id === 51))).toBe(true)
})

test('a class that has moved to another semester isn’t said to be deleted', async () => {
  await openScreen(address(202), { as: 'wang' })
  // The screen has to be loaded before the class moves, so that it still takes the old semester
  // for the right one.
  await expect.element(button('删除班级')).toBeVisible()
  await onServer(({ db }) => void (db.rooms.find(({ id }) => id === 202)!.semesterId = 50))
  await button('删除班级').click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('班级已换到别的学期')
})

// With no other class the semester goes too. It stays when "补考班" has been made in the meantime,
// and also when the list that would tell of it can't be had.
test.each([
  { others: [], done: '删除成功。', isKept: false },
  { others: ['补考班'], done: '班级删除成功。', isKept: true },
  { others: ['补考班'], isUnknown: true, done: '班级删除成功。', isKept: true },
])('the last class takes its semester along, unless $others may have been made there since', async visit => {
  const { others, isUnknown, done, isKept } = visit
  // Without 201, class 202 is the last of semester 51, which makes the question below warn that
  // the semester goes as well.
  await onServer(server => (server.db.rooms = server.db.rooms.filter(({ id }) => id !== 201)))
  await openScreen(address(202), { as: 'wang' })
  await button('删除班级').click()
  await expect.element(page.getByText(/则该学期也一并删除/)).toBeVisible()
  // Made after the question is shown, so the list that the screen has loaded doesn't hold this
  // class. Going by that list would delete the semester with a new class in it.
  for (const name of others)
    await onServer(
      (server, name) => server.callAs('wang', 'POST', '/room/create', { semesterId: 51, name }),
      name,
    )
  // Fails only from here on, so that it meets the check that follows the confirmation.
  if (isUnknown) await onServer(server => server.fail('/room/listbysemester'))
  await button('确认').click()
  await expect.element(page.getByText(done, { exact: true })).toBeVisible()
  expect(await onServer(({ db }) => db.semesters.some(({ id }) => id === 51))).toBe(isKept)
})

test('an assistant without the rights only looks, and reads beside the book which class it is', async () => {
  await openScreen(`${address(202)}&from=assistant`, { as: 'chen', width: 1440 })
  // Once a student shows, the page has loaded, and the missing buttons mean missing rights and not
  // a page still on its way.
  await expect.element(page.getByText('曹沐阳')).toBeVisible()
  await expect.element(button('删除班级')).not.toBeInTheDocument()
  await expect.element(button('批量移除')).not.toBeInTheDocument()
  await button('学情报告').click()
  await expect.element(page.getByRole('banner').first().getByTitle('软件工程2班')).toBeVisible()
})

test('a class is made once, also when the answer got lost, and its name stays until it is given up', async () => {
  await openScreen('/personal/myroomdetails/12/51/room', { as: 'wang' })
  await button('新建班级').click()
  await page.getByRole('textbox', { name: '班级名称' }).fill('软件3班')
  // Closing a form with something in it asks first; "继续填写" leads back to it with the name still
  // there.
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await button('继续填写').click()

  // The class is made on the server though the form shows an error. The second confirmation has to
  // find it and close the form, leaving one class of that name and not two.
  await onServer(server => server.fail('/room/create', 0))
  await button('确认').click()
  await expect.element(page.getByRole('alert')).toBeVisible()
  await expect.element(page.getByRole('link', { name: '软件3班' })).toBeVisible() // for whoever gives up now
  await button('确认').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(await onServer(({ db }) => db.rooms.filter(({ name }) => name === '软件3班').length)).toBe(1)
})

test('older notices follow when the list is scrolled to its end', async () => {
  // 45 copies of one notice, each with its own id and name, are more than the list loads at once.
  await onServer(({ db }) => {
    const [first] = db.notices
    db.notices = Array.from({ length: 45 }, (_, index) => ({
      ...first!,
      id: index + 1,
      name: `通知${index + 1}`,
    }))
  })
  await openScreen('/personal/myroomdetails/12/51/notice', { as: 'wang' })
  await expect.element(page.getByText('通知45', { exact: true })).toBeVisible()
  await expect
    .poll(() => {
      // Scrolled anew at each poll: every batch that arrives makes the page longer, so one scroll
      // would reach only the end of the first.
      scrollTo(0, document.body.scrollHeight)
      return document.querySelectorAll('li.card').length
    })
    .toBe(45)
})

test('a notice that is gone already leaves the list when somebody deletes it again', async () => {
  await openScreen('/personal/myroomdetails/12/51/notice', { as: 'wang' })
  const notice = page.getByRole('listitem').filter({ hasText: '期中复习要点' })
  await expect.element(notice).toBeVisible()
  // Taken away after the list has shown it, so that the deletion is refused. That refusal has to
  // clear the row just as a success would.
  await onServer(({ db }) => void (db.notices = db.notices.filter(({ id }) => id !== 3)))
  await notice.getByRole('button', { name: '删除' }).click()
  await button('确定').click()
  await expect.element(page.getByText('通知不存在')).toBeVisible()
  await expect.element(notice).not.toBeInTheDocument()
})

test('a notice whose teacher has to sign in again stays, and comes back after it has gone without a question', async () => {
  // Used twice: once to begin the notice, and again after unmounting to see whether its title is
  // still known.
  const write = async () => {
    const { app } = await openScreen('/personal/myroomdetails/12/51/notice', { as: 'wang' })
    await button('发放').first().click()
    return { app, title: page.getByLabelText('标题') }
  }
  const { app, title } = await write()
  await title.fill('改到周五')
  await onServer(({ db }) => void (db.sessions = {})) // from then on the browser is a guest's
  await button('保存').click()
  await expect.element(page.getByPlaceholder('请输入手机号')).toBeVisible()
  // The form of the notice lies beneath; the sign-in dialog opened after it, so its button is the
  // last.
  await button('关闭').last().click()
  await expect.element(page.getByPlaceholder('请输入手机号')).not.toBeInTheDocument()
  // Giving up the sign-in turns the user into a guest, and the form has to outlast that too.
  await expect.poll(() => useUserStore().isAuth).toBe(false)
  await lookAway(70)
  await new Promise(resolve => setTimeout(resolve, 500)) // in which the classes are asked for
  await expect.element(title).toHaveValue('改到周五')
  // Taking the app down drops the state of its components, so the title can return only from what
  // was kept outside them.
  app.unmount()
  await expect.element((await write()).title).toHaveValue('改到周五')
})
