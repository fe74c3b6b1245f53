/*
 * Works through the page on which a teacher manages the semesters and settings of a book, with a
 * server whose records the tests change behind the page's back. Much of it is about answers that
 * get lost after the server has done its work, and about changes from another device that a save
 * must not undo. Other tests cover books that are tried out, assistants, and what the page says
 * where a count or a class is missing. The helpers find a semester by the text of its card.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { readBookExtendedSettings } from '@/service/book/extendedSettings'
import { useGlobalStore } from '@/service/state/globalStore'
import { hold, onServer } from '../../../tests/setup/onServer'
import { setDate } from '../../../tests/setup/deviceClock'
import { openScreen } from '../../../tests/setup/openScreen'

const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * Matches any part of the card's text, so a short name can find several cards. Narrow it where one
 * is needed, as `card('学期').first()` does.
 */
const card = (name: string) => page.getByRole('article').filter({ hasText: name })
const press = (name: string, action: string) => card(name).getByRole('button', { name: action }).click()
const listSemesters = () =>
  onServer(({ db }) => db.semesters.filter(({ bookId }) => bookId === 12).map(({ name }) => name))

test('a teacher makes a semester once, renames it, and deletes it; one with students stays', async () => {
  await openScreen('/personal/myroom/12', { as: 'wang' })
  await button('新建学期').click()
  await button('确定').click()
  await expect.element(page.getByText('请输入学期名称')).toBeVisible()
  await page.getByLabelText('学期名称').fill('暑期班')
  // Status 0 stands for a lost answer: the semester is made all the same, as its card shows below.
  // Confirming again must not make a second one, hence the count of exactly one.
  await onServer(server => server.fail('/semester/createoredit', 0))
  await button('确定').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  await expect.element(card('暑期班')).toBeVisible() // for whoever gives up now
  await button('确定').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect((await listSemesters()).filter(name => name === '暑期班')).toHaveLength(1)

  await press('暑期班', '编辑')
  await expect.element(page.getByLabelText('学期名称')).toHaveValue('暑期班')
  await page.getByLabelText('学期名称').fill('暑期提高班')
  // The end changes after the dialog has been filled. Renaming must leave it alone, so a dialog
  // that sends its old copy of the end fails here.
  await onServer(({ db }) => {
    db.semesters.find(({ name }) => name === '暑期班')!.endTime = '2099-08-31T23:59:59' // from another device
  })
  await button('确定').click()
  await expect.element(card('暑期提高班')).toBeVisible()
  const findEnd = () => onServer(({ db }) => db.semesters.find(({ name }) => name === '暑期提高班')?.endTime)
  expect(await findEnd()).toBe('2099-08-31T23:59:59')

  // carried out, but the answer gets lost, and the teacher thinks better of it
  await press('暑期提高班', '编辑')
  await page.getByLabelText('学期名称').fill('暑假班')
  await onServer(server => server.fail('/semester/createoredit', 0))
  await button('确定').click()
  await expect.poll(listSemesters).toContain('暑假班')
  // This is the name that the dialog opened with, while the server has 暑假班 by now. Skipping the
  // save because nothing differs from the start would leave the wrong name.
  await page.getByLabelText('学期名称').fill('暑期提高班')
  await button('确定').click()
  await expect.poll(listSemesters).toContain('暑期提高班')
  await expect.element(page.getByLabelText('学期名称')).not.toBeInTheDocument()

  await press('暑期提高班', '删除')
  // The cards behind the question have buttons of the same name; the one that confirms comes last
  // in the page.
  await button('删除').last().click()
  await expect.element(page.getByText('删除学期成功')).toBeVisible()
  expect(await listSemesters()).not.toContain('暑期提高班')

  await press('班级2', '删除')
  await expect.element(page.getByText('该学期下的班级中还有学生，无法删除')).toBeVisible()
})

test('a semester made while a book is tried out shows beside the others of the trial, once, also after a reload', async () => {
  await onServer(server => server.callAs('wang', 'POST', '/user/ensuresuperrolerecord?bookId=13'))
  const { app } = await openScreen('/personal/teacherbook', { as: 'wang' })
  await press('演示', '教学管理')
  await expect.element(card('演示学期')).toBeVisible()
  await button('新建学期').click()
  await page.getByLabelText('学期名称').fill('试一试')
  await onServer(server => server.fail('/semester/createoredit', 0))
  await button('确定').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  await button('确定').click()
  await expect.element(card('试一试')).toBeVisible()
  // One is 演示学期, the other 试一试, which was sent twice but may be there only once.
  await expect.element(page.getByRole('article')).toHaveLength(2)

  app.unmount()
  // A reload would lose the store's mark as well. `useSemesters` then has to learn from the
  // history entry that the book is tried out, and puts the mark back before it asks for the list.
  useGlobalStore().removeDemoBookId(13)
  await openScreen('/personal/myroom/13', { as: 'wang' })
  await expect.element(page.getByRole('article')).toHaveLength(2)
})

test('the last semester of a book stays, also beside old ones without classes', async () => {
  // Without rooms the old semester has no classes, so `useSemesters` hides it. One semester is
  // left to see, and the hidden one must not count as a reason to let it be deleted.
  await onServer(({ db }) => {
    db.rooms = []
    const [first] = db.semesters.filter(({ bookId }) => bookId === 12)
    db.semesters = db.semesters.filter(({ id }) => id !== first!.id)
    db.semesters.push({ ...first!, id: 0, name: '旧学期', isOld: true })
  })
  await openScreen('/personal/myroom/12', { as: 'wang' })
  await button('删除').click()
  await expect.element(page.getByText('每一本教材至少保留一个学期！')).toBeVisible()
  await expect.element(page.getByText('学期结束')).not.toBeInTheDocument()
})

test('a semester whose classes aren’t counted shows, and has not 0 of them', async () => {
  await onServer(server => {
    const semester = server.db.semesters.find(({ bookId }) => bookId === 12)!
    server.db.semesters.push({
      ...semester,
      id: 0,
      name: '旧学期',
      isOld: true,
      endTime: '2099-01-01T00:00:00',
    })
    // The count becomes null for each semester. `roomCount !== 0` still holds for null, so the old
    // one stays in the list, and its card has a dash where 0 would be a false statement.
    server.speakOtherwise((path, answer) =>
      path === '/semester/listByBook'
        ? { items: (answer as { items: object[] }).items.map(one => ({ ...one, roomCount: null })) }
        : answer,
    )
  })
  await openScreen('/personal/myroom/12', { as: 'wang' })
  await expect.element(card('旧学期').getByText('班级-')).toBeVisible()
})

test('an assistant sees the semesters of the teacher whose book this is, and can change nothing', async () => {
  await onServer(({ db }) => {
    db.semesters.push({
      id: 90,
      bookId: 12,
      teacherId: 12,
      name: '周老师的学期',
      endTime: '2099-01-01T00:00:00',
    })
    db.teamMembers.push({ bookId: 12, semesterId: 90, userId: 8, permissionNames: [] })
  })
  const { router } = await openScreen('/personal', { as: 'chen' })
  // The store names teacher 7, the history entry teacher 12. `useSemesters` lets the entry win and
  // asks for user 12, whose one semester on this book is number 90. Going by the store would list
  // somebody else's.
  useGlobalStore().setAssistantUserId(7)
  const state = { assistantUserId: 12 }
  await router.push({ path: '/personal/myroom/12', query: { from: 'assistant' }, state })
  await expect.element(card('周老师的学期')).toBeVisible()
  await expect.element(page.getByRole('article')).toHaveLength(1)
  // The link has to carry the role on, since the next page takes it from the address.
  await expect
    .element(page.getByRole('link', { name: '周老师的学期' }))
    .toHaveAttribute('href', expect.stringContaining('from=assistant'))
  for (const name of ['教材设置', '新建学期', '编辑', '删除'])
    await expect.element(button(name)).not.toBeInTheDocument()
})

test('teaching settings are saved only over those that were there, and hold at once', async () => {
  await onServer(server => {
    // The first request fails, so opening the settings has to ask again. The second one is held to
    // show that nothing can be saved before it has come.
    server.fail('/book/getextendedsettings', 500)
    // In floating point 0.29 * 100 is 28.999999999999996, so the field shows 29 only if the
    // product is rounded.
    server.db.bookSettings[12]!.videoCompletePercent = 0.29
  })
  await openScreen('/personal/myroom/12', { as: 'wang' })
  await expect.element(card('学期').first()).toBeVisible()
  const release = await hold('/book/getextendedsettings')
  await button('教材设置').click()
  await expect.element(page.getByText('数据加载中')).toBeVisible()
  await expect.element(button('保存')).not.toBeInTheDocument()
  await release()
  await expect.element(page.getByLabelText('百分比')).toHaveValue(29)

  await page.getByLabelText('百分比').fill('150')
  await page.getByText('内嵌正文作答').click()
  await page.getByText('允许倍速').click()
  await button('保存').click()
  await expect.element(page.getByText('视频完成标准应在0到100%之间')).toBeVisible()
  await page.getByLabelText('百分比').fill('')
  // The form was filled while this was still on, and the user hasn't touched it. The save must
  // keep the false instead of writing back the older value.
  await onServer(({ db }) => (db.bookSettings[12]!.allowDragProgress = false)) // from another device
  await button('保存').click()
  await expect.element(page.getByText('设置保存成功')).toBeVisible()
  const saved = {
    teacherPaperInteractive: 'embed',
    allowDragProgress: false,
    allowSpeedControl: false,
  }
  // The reader's own copy has to agree with the server's. `bookSimulationInteractive` isn't among
  // the choices of this form, so it is there only if the save keeps the rest of the settings.
  expect(readBookExtendedSettings(12)).toMatchObject({ ...saved, bookSimulationInteractive: 'embed' })
  const stored = await onServer(({ db }) => db.bookSettings[12])
  expect(stored).toMatchObject(saved)
  // An emptied field means that no percentage is set, so the property has to go; 0 or the former
  // 0.29 would be wrong.
  expect(stored).not.toHaveProperty('videoCompletePercent')
})

test('a semester that begins on 31 August ends with February', async () => {
  // Six months on would be 31 February. Plain date arithmetic turns that into 3 March 2027, so the
  // day has to be cut to the month's last one, the 28th.
  await setDate(new Date('2026-08-31T10:00:00'))
  await openScreen('/personal/myroom/12', { as: 'wang' })
  await button('新建学期').click()
  await expect.element(page.getByLabelText('截止日期')).toHaveValue('2027-02-28 23:59')
})
