import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { loginDialog, signIn } from './setup/signIn.ts'
import { server, visit } from './setup/visit.ts'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('a guest who wants to do a paper gets the task of their own class', async () => {
  const page = await visit('/m/index.html#/reader/12/work')
  await button(page, '去做题').first().click()
  await signIn(page, 'lin')
  await page.getByRole('radio').first().click()
  await page.getByRole('checkbox').first().click()
  // The wait has to begin before the click, or the request could be gone before anybody listens.
  const [saved] = await Promise.all([
    page.waitForRequest('**/exam/save'),
    button(page, '暂存').click(), // only for what counts
  ])
  const { paperResultId } = saved.postDataJSON() as { paperResultId: number }
  expect(server.db.sheets.find(({ id }) => id === paperResultId)).toMatchObject({ userId: 5, roomId: 201 })
})

test.each([
  ['lin', '/reader/12/read/1232', { userId: 5, roomIds: [201] }],
  ['wang', '/prepare/12/read/1232?semesterId=51', { userId: 7 }],
])(
  'what a guest has written goes with whoever signs in to save it, and to their class: %s',
  async (userName, address, written) => {
    const page = await visit('/m/index.html#/reader/12/read/1232')
    const text = page.locator('#text-wrap p').first()
    // Selects the first six characters of the paragraph's first text node, in place of a finger's
    // drag.
    await text.evaluate(({ firstChild }) => getSelection()!.setBaseAndExtent(firstChild!, 0, firstChild!, 6))
    await button(page, '写笔记').tap()
    await page.getByPlaceholder('请写下你的笔记').fill('先移动再写入')
    await button(page, '添加笔记').tap()
    await signIn(page, userName)
    await page.getByText('登录成功。').waitFor()
    // The first tap, as a guest, led to the sign-in; the note is stored by this second one. Its
    // text has to outlast the sign-in, as it isn't typed again.
    await button(page, '添加笔记').tap()
    await page.getByText('创建成功').waitFor()
    await page.waitForURL(`**#${address}`)
    expect(server.db.notes.at(-1)).toMatchObject({ ...written, body: '先移动再写入' })
  },
)

test('who reads a legal text on the way to a page comes back to the sign-in, and then to that page', async () => {
  const page = await visit('/m/index.html#/personal/myerrata')
  await loginDialog(page).getByRole('button', { name: '服务协议' }).last().click()
  await page.waitForURL('**#/agreement**')
  await page.goBack()
  // `signIn` doesn't open the dialog, so this also proves that going back has brought it up again.
  await signIn(page, 'lin')
  await page.waitForURL('**#/personal/myerrata')
})

test.each(['the user stays there', 'nobody can say who it is'])(
  'somebody else signs in on a page, and %s: nothing on it is stored as theirs',
  async what => {
    server.signIn('lin')
    const page = await visit('/m/index.html#/personal/feedback')
    // Listens before anything can ask. With a listener Playwright no longer closes such questions
    // itself, so it has to dismiss this one, or the page would hang; dismissing means staying.
    const isAsked = new Promise<void>(resolve =>
      page.on('dialog', question => question.dismiss().then(resolve)),
    )
    await page.getByRole('textbox').fill('我的意见')
    // The session ends behind the page's back: the server forgets it and the cookie no longer
    // fits, while the page still shows lin's form.
    server.db.sessions = {}
    await page.context().addCookies([{ name: 'sid', value: 'expired', url: server.origin }])
    await page.getByRole('button', { name: '提交' }).click()
    await loginDialog(page).waitFor()
    if (what !== 'the user stays there') server.fail('/user/info')
    await signIn(page, 'wang')
    await loginDialog(page).waitFor({ state: 'detached' })
    // Only this case counts on the question; in the other one the wait might never end.
    if (what === 'the user stays there') await isAsked
    await page.getByRole('button', { name: '提交' }).click()
    await button(page, '重新加载').waitFor()
    expect([await page.getByRole('textbox').inputValue(), server.db.feedbacks]).toEqual(['我的意见', []])
  },
)

test('a college’s site knows who has signed in on the main one: nothing there goes in another name', async () => {
  const mainSite = `${server.origin.replace('//', '//zentova.')}/m/index.html`
  // Puts one more label before the main site's host, which makes the college's site a subdomain of
  // it.
  const college = mainSite.replace('//', '//art.')
  const page = await visit('/m/index.html')
  await page.goto(`${mainSite}#/shelf`)
  await signIn(page, 'lin')
  await page.waitForURL('**#/personal/mybooks')
  // A second tab in the same context, so it shares its cookies with the first.
  const ofLin = await page.context().newPage()
  await ofLin.goto(`${college}#/personal/feedback`)
  await ofLin.getByRole('textbox').fill('小满的意见')

  await page.bringToFront()
  await page.goto(`${mainSite}#/setting`)
  await button(page, '退出登录').click()
  const isLoadedAgain = page.waitForEvent('load')
  await button(page, '确认').click()
  await isLoadedAgain
  await page.getByRole('navigation').getByText('书架').click()
  await signIn(page, 'student21')
  await page.waitForURL('**#/personal/mybooks')
  // This tab hasn't been loaded again since lin wrote in it, while the shared session is now
  // student21's.
  await ofLin.bringToFront()
  await button(ofLin, '提交反馈').click()
  await ofLin.getByText('现在登录的是另一个账号').waitFor()
  expect(server.db.feedbacks).toEqual([])

  // Nobody signs in on this page: the stored `userId` of 21 shows that the college's site goes by
  // the main site's sign-in.
  const next = await page.context().newPage()
  await next.goto(`${college}#/personal/feedback`)
  await next.getByRole('textbox').fill('我的意见')
  await button(next, '提交反馈').click()
  await next.getByText('提交成功').waitFor()
  expect(server.db.feedbacks).toMatchObject([{ userId: 21, content: '我的意见' }])
})
