import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { issueProof } from '../stand-in/model/proofs.ts'
import { loginDialog, signIn } from './setup/signIn.ts'
import { missOnce } from './setup/missOnce.ts'
import { desktop, phone, server, visit } from './setup/visit.ts'

/**
 * WeChat's web view names itself `MicroMessenger` in the user agent; the rest stays that of the
 * phone.
 */
const weChat = { ...phone, userAgent: `${phone.userAgent} MicroMessenger/8.0` }

const tabBar = (page: Page) => page.getByRole('navigation')

test('visitors look around without signing in, and a wrong address shows the store home', async () => {
  const page = await visit('/m/index.html#/reader/12x/read')
  await page.waitForURL('**/m/index.html#/index')
  expect(await page.title()).toBe('首页-Zentova云教材')
  await tabBar(page).getByText('我的').click()
  await page.waitForURL('**#/personal')
  // `count()` doesn't wait, so it is asked once the personal screen has been reached.
  expect(await loginDialog(page).count()).toBe(0)
})

test('a screen’s own styles come after those that all screens share, and so prevail', async () => {
  const page = await visit('/m/index.html#/personal')
  await page.getByText('未登录用户').waitFor()
  const sheets = await page.$$eval('link[rel=stylesheet]', links =>
    links.map(link => link.getAttribute('href')),
  )
  // Among rules of equal weight the later sheet wins, so the shared one has to stand first. With a
  // single sheet the order would prove nothing.
  expect(sheets.length).toBeGreaterThan(1)
  expect(sheets[0]).toContain('/main-')
})

test('the blue of a head doesn’t show along the edges of the sheet below it, though they lie within a pixel', async () => {
  const page = await visit('/m/index.html#/personal') // with 2.75 pixels a point
  // At 2.75 pixels a point, 201 points make 552.75 pixels, so the sheet's height is no whole
  // number of pixels and an edge can fall within one, where the colour behind may show through.
  await page.locator('.over-bar').evaluate(sheet => (sheet.style.height = '201px'))
  const { width, y, height } = (await page.locator('.over-bar').boundingBox())!
  const photograph = (left: number, top: number) =>
    page.screenshot({ clip: { x: left, y: top, width: 4, height: 4 } })
  // Four by four points from well inside the sheet serve as the measure. The next clip reaches
  // from two points above the lower edge to two below it, the last one covers the final four
  // points of the width. Whole images are compared, so one tinted pixel is enough to fail.
  const sheet = await photograph(4, y + 100)
  expect(await photograph(4, y + height - 2)).toEqual(sheet)
  expect(await photograph(width - 4, y + 100)).toEqual(sheet)
})

// Query and hash have to survive the move. The second row starts where it should end: a phone that
// is already on its own page stays at that very address.
test.each([
  { on: 'phones', device: phone, from: '/?from=poster#/about', to: '/m/index.html?from=poster#/about' },
  { on: 'phones', device: phone, from: '/m/#/about', to: '/m/#/about' },
  {
    on: 'desktops',
    device: desktop,
    from: '/m/index.html?from=poster#/about',
    to: '/index.html?from=poster#/about',
  },
])('$on move from $from to their own page', async ({ device, from, to }) => {
  const page = await visit(from, { device })
  await page.waitForURL(server.origin + to)
  await page.getByRole('button', { name: '查看系统信息' }).waitFor()
})

test('a sign-in that the browser does not keep isn’t called one', async () => {
  const page = await visit('/m/index.html#/shelf', {
    prepare: page =>
      page.route('**/account/login*', async route => {
        // `route.fetch` stores the answer's cookies in the browser context, so they are cleared
        // after it; the header is emptied as well, or the page would still receive the session
        // with the answer.
        const answer = await route.fetch()
        await page.context().clearCookies()
        await route.fulfill({ response: answer, headers: { ...answer.headers(), 'set-cookie': '' } })
      }),
  })
  await signIn(page, 'lin')
  await page.getByText('请允许使用 Cookie').waitFor()
  // Asked after the hint about cookies has appeared, when the page has made up its mind about the
  // sign-in.
  expect(await page.getByText('登录成功。').count()).toBe(0)
})

test('a link to the bookshelf asks a visitor to sign in, and then opens it', async () => {
  const page = await visit('/m/index.html#/shelf')
  await loginDialog(page).waitFor()
  await signIn(page, 'lin')
  await page.waitForURL('**#/personal/mybooks')
  await loginDialog(page).waitFor({ state: 'detached' })
})

test('whoever closes the sign-in of such a link gets the store home', async () => {
  const page = await visit('/m/index.html#/shelf')
  await page.getByRole('button', { name: '关闭' }).click()
  await page.waitForURL('**#/index')
  await tabBar(page).waitFor()
})

test('a link that is opened above a dialog closes it, and leads where it says', async () => {
  const page = await visit('/m/index.html#/shelf')
  for (const [path, title] of [
    ['/about', '关于数字教材'],
    ['/tenantlist', '学院列表'],
  ] as const) {
    await loginDialog(page).waitFor()
    // Changing the hash moves to another screen without loading the page anew, so the dialog has
    // to go by the page's own doing. `void` keeps the assigned value from being returned.
    await page.evaluate(path => void (location.hash = path), path)
    await loginDialog(page).waitFor({ state: 'detached' })
    expect([page.url(), await page.title()]).toEqual([
      `${server.origin}/m/index.html#${path}`,
      `${title}-Zentova云教材`,
    ])
    // Back to the address that asks for a sign-in, so that the second pass starts with an open
    // dialog as the first did.
    await page.evaluate(() => void (location.hash = '/shelf'))
  }
})

test('the link to another task opens that one, also from the first', async () => {
  const page = await visit('/m/index.html#/group/detail/505', { as: 'wang' })
  await page.getByText('分组画出栈与队列的应用').waitFor()
  // Nothing but the id changes, from 505 to 509, so the screen has to fetch its task again
  // although it is already open.
  await page.evaluate(() => void (location.hash = '/group/detail/509'))
  await page.getByText('为校园食堂设计排队系统').waitFor()
})

test('the authoring site sends its visitors here to sign in; who is signed in already goes straight back', async () => {
  const address = `/m/index.html?returnUrl=${encodeURIComponent(`${server.origin}/authoring/book/12`)}`
  await loginDialog(await visit(address)).waitFor()
  // The same address is opened twice: first by a visitor, who gets the dialog, then after this
  // sign-in, when the page passes the user on without asking.
  server.signIn('wang')
  const page = await visit(address)
  await page.waitForURL('**/authoring/book/12')
})

test('a sign-in that was declined has no effect on the page, nor on the next one', async () => {
  const address = `/m/index.html?returnUrl=${encodeURIComponent(`${server.origin}/authoring/book/12`)}`
  const page = await visit(address)
  await page.getByRole('button', { name: '关闭' }).click()
  await tabBar(page).getByText('书架').click() // while the first one slides away
  // Two dialogs can be in the page at this moment. The selector leaves out the seamless one, which
  // is on its way out, and closes the new one.
  await page.locator('#login-dialog:not(.q-dialog--seamless)').getByRole('button', { name: '关闭' }).click()
  await expect.poll(() => loginDialog(page).count()).toBe(0)
  expect(await page.title()).toBe('首页-Zentova云教材')

  // Had the declined sign-in left its return address behind, this one would lead to the authoring
  // site instead of the bookshelf.
  await tabBar(page).getByText('书架').click()
  await signIn(page, 'lin')
  await page.waitForURL('**#/personal/mybooks')
  await page.getByText('去学习').first().waitFor()
  // Ends every session on the server while the page still takes lin for signed in; the next tab's
  // request has to bring the dialog back.
  server.db.sessions = {}
  await page.getByRole('tab', { name: '已加入班级' }).click()
  await loginDialog(page).waitFor()
})

/**
 * Opens a screen whose code comes in a file of its own, `Agreement*.js`. The tests that use this
 * first drop that file, hold it back or cut the network.
 */
const openAgreement = (page: Page) =>
  page.evaluate(() => void (location.hash = '#/agreement?name=服务协议&pageKey=protocol-agreement'))

/** A new release without the files in question, until the page has loaded again `reloads` times. */
async function release(page: Page, files: string, reloads = 1) {
  // The handler looks at `reloads` on each request. With 1, the files are missing until the page
  // has loaded once more, and are served from then on.
  await page.route(files, route => (reloads > 0 ? route.fulfill({ status: 404 }) : route.continue()))
  // A script that fetches the index page gets a changed text, by which a new release can be told.
  // A reload asks for the same address as a document and is let through, so the page really starts
  // again.
  await page.route('**/m/index.html', route =>
    route.request().resourceType() === 'fetch' ? route.fulfill({ body: '新版本' }) : route.continue(),
  )
  // Counts from the moment of the call, so `release` has to be called after `visit` has loaded the
  // page; otherwise that first load would use up one of the reloads.
  page.on('domcontentloaded', () => reloads--)
}

test('a page from before the last release opens the screens whose files have gone since', async () => {
  const page = await visit('/m/index.html')
  await release(page, '**/assets/Agreement*.js')
  await openAgreement(page)
  await page.getByText('服务协议').first().waitFor()
})

test('what such a page has no file for comes with a reload, which happens by itself only once', async () => {
  const page = await visit('/m/index.html')
  // With 2, the first tap ends in a reload by itself. The second tap misses the file again and
  // gets a button instead of another reload, which could go on without end. Pressing it loads the
  // page for the second time, and the third tap opens the dialog.
  await release(page, '**/assets/Login-*.js', 2)
  // The wait is set up before the tap that causes the event; set up later, it could miss it.
  const isLoadedAgain = page.waitForEvent('domcontentloaded')
  await tabBar(page).getByText('书架').click()
  await isLoadedAgain
  await tabBar(page).getByText('书架').click()
  await page.getByRole('button', { name: '重新加载' }).click()
  await tabBar(page).getByText('书架').click()
  await loginDialog(page).waitFor()
})

test('an activity that is announced after a release is announced again by the new page', async () => {
  const page = await visit('/m/index.html', { as: 'lin' })
  await release(page, '**/assets/LiveActivity-*.js')
  // The old page has to be connected before the activity is created, or the announcement wouldn't
  // reach it and nothing would send it for the missing file.
  await expect.poll(() => server.hubs.connections.size).toBe(1)
  const isLoadedAgain = page.waitForEvent('domcontentloaded')
  const attendance = { bookId: 12, semesterId: 51, roomIds: [201], duration: 300, lateDuration: 0 }
  await server.callAs('wang', 'POST', '/teaching/attendance/create', attendance)
  await isLoadedAgain
  await page.getByText('教学签到活动').waitFor()
})

test('so is an exam that a page from before the release has announced, but can’t open', async () => {
  const page = await visit('/m/index.html', { as: 'lin' })
  await release(page, '**/assets/paper-*.js')
  await expect.poll(() => server.hubs.connections.size).toBe(1)
  const exam = { type: 'Exam', name: '', paperId: '832726', bookId: 12, semesterId: 51, roomIds: [201] }
  await server.callAs('wang', 'POST', '/teaching', { ...exam, isPublish: true })
  const isLoadedAgain = page.waitForEvent('domcontentloaded')
  const open = page.getByRole('button', { name: '去完成' })
  await open.click()
  // while the notice is on its way out, the page only offers to load anew
  await Promise.race([isLoadedAgain, page.getByRole('button', { name: '重新加载' }).click()])
  await isLoadedAgain
  // A locator is looked up anew at each use, so this presses the button of the notice that the
  // reloaded page shows.
  await open.click()
  await page.getByText('一、判断与选择').waitFor()
})

test('after a bad line, too, the page hears of live activities', async () => {
  await visit('/m/index.html', { as: 'lin', prepare: missOnce(/liveHub-/) })
  // The page shows nothing of its connection, so the server is asked. The wait is long because the
  // file has to be tried again first.
  await expect.poll(() => server.hubs.connections.size, { timeout: 15_000 }).toBe(1)
})

test('where something is being typed, the reload waits for the user', async () => {
  const page = await visit('/m/index.html#/shelf')
  await release(page, '**/assets/ResetPassword-*.js')
  await page.getByRole('tab', { name: '密码登录' }).click()
  await page.getByPlaceholder('请输入账号').fill('lin')
  await page.getByText('忘记密码').click()
  await page.getByRole('button', { name: '重新加载' }).waitFor()
  // The typed name is still there, so the page has not been loaded anew; it left that to the
  // button.
  expect(await page.getByPlaceholder('请输入账号').inputValue()).toBe('lin')
})

test('a tab whose user another tab has replaced saves nothing in their name', async () => {
  server.signIn('lin')
  const page = await visit('/m/index.html#/personal/feedback')
  const text = page.getByRole('textbox')
  await text.fill('我的意见')
  // From here on wang is signed in, while the first tab was loaded for lin and still holds her
  // text.
  server.signIn('wang')
  // A page of the same context shares cookies and storage with the first, as two tabs of one
  // browser do.
  const other = await page.context().newPage()
  await other.goto(`${server.origin}/m/index.html#/personal`)
  await other.getByText('认证教师').waitFor()

  await page.getByRole('button', { name: '重新加载' }).waitFor()
  await page.getByRole('button', { name: '提交' }).click()
  // Lets any request that the button may have sent arrive, so that the empty list below means that
  // nothing was saved.
  await page.waitForLoadState('networkidle')
  expect(await text.inputValue()).toBe('我的意见')
  expect(server.db.feedbacks).toEqual([])
})

test('what one tab has learnt of its user is not taken back by another tab of theirs, nor on return to it', async () => {
  // JSON leaves out fields that are undefined, so `/user/info` says nothing about `isAssistant`.
  // The page has to learn it elsewhere, and mustn't take the silence for a no.
  server.speakOtherwise((path, answer) =>
    path === '/user/info' ? { ...(answer as object), isAssistant: undefined } : answer,
  )
  const page = await visit('/m/index.html#/about', { as: 'chen' })
  await page.waitForLoadState('networkidle')
  const centre = await page.context().newPage()
  await centre.goto(`${server.origin}/m/index.html#/personal`)
  await centre.getByText('助教用书').waitFor()
  await centre.waitForLoadState('networkidle')
  // The event stands for a return to the tab, upon which the page asks for the user again. The
  // wait for that answer is listed first, so that it is in place when the event is sent.
  await Promise.all([
    centre.waitForResponse('**/user/info').then(answer => answer.finished()),
    centre.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))),
  ])
  // One more frame gives the page time to draw what it made of the answer; `isVisible()` looks at
  // once and doesn't wait.
  await centre.evaluate(() => new Promise(requestAnimationFrame))
  expect(await centre.getByText('助教用书').isVisible()).toBe(true)
})

test('who signs in on somebody else’s page finds nothing of theirs', async () => {
  server.signIn('lin')
  const page = await visit('/m/index.html#/personal/feedback')
  // Accepts whatever the browser asks, so that a question about unsaved text can't hold up the
  // reload.
  page.on('dialog', question => question.accept())
  await page.getByRole('textbox').fill('我的意见')
  server.db.sessions = {}
  // The browser still sends a cookie, but one for which the server has no session, as after a
  // session has run out.
  await page.context().addCookies([{ name: 'sid', value: 'expired', url: server.origin }])
  await page.getByRole('button', { name: '提交' }).click()
  await page.getByRole('button', { name: '关闭' }).click() // the page goes on without anybody
  await loginDialog(page).waitFor({ state: 'detached' })
  // The page belongs to nobody now and still holds lin's text. Sending it asks for a sign-in
  // again, and since wang is the one who signs in, the page loads anew and the text is gone.
  await page.getByRole('button', { name: '提交' }).click()
  await loginDialog(page).waitFor()
  const isLoadedAgain = page.waitForEvent('domcontentloaded')
  await signIn(page, 'wang')
  await isLoadedAgain
  expect(await page.getByRole('textbox').inputValue()).toBe('')
})

test('a file that the network has lost once comes with the next try', async () => {
  const page = await visit('/m/index.html')
  // A broken connection, unlike the 404 in `release`: the page speaks of the network, and the next
  // tap fetches the file without a reload.
  await page.route('**/assets/Login-*.js', route => route.abort())
  const book = tabBar(page).getByText('书架')
  await book.click()
  await page.getByText('网络不通，请稍后再试').waitFor()
  await page.unroute('**/assets/Login-*.js')
  await book.click()
  await loginDialog(page).waitFor()
})

// The three are lost at different stages of the start: the main script, the settings, and the code
// of the screen in the address. The notice and its button have to work even where the main script
// never ran.
test.each([
  { lost: 'its own files', files: '**/assets/main-*.js' },
  { lost: 'the site’s settings', files: '**/settings.js' },
  { lost: 'its first screen', files: '**/assets/Agreement*.js' },
])('a page that loses $lost on the way says so, and a tap brings them', async ({ files }) => {
  const page = await visit('/m/index.html#/agreement?name=服务协议&pageKey=protocol-agreement', {
    prepare: page => page.route(files, route => route.abort()),
  })
  const again = page.getByRole('button', { name: '重新加载' })
  await again.waitFor()
  // Lifted before the tap, so that the new attempt finds the files.
  await page.unroute(files)
  await again.click()
  await page.getByRole('heading', { name: '服务协议' }).waitFor()
  expect(await again.count()).toBe(0)
})

// The settings arrive, but `{ "a" "b" }` is a syntax error, so the script sets nothing. That
// differs from a lost file, as the request itself succeeds. Each of the three pages has to notice
// it and recover with a reload.
test.each(['/m/index.html', '/ai-chat/#/lumex/ai-chat', '/editor/plugins/ebookformula/index.html'])(
  '%s does nothing with settings that can’t be read',
  async address => {
    const page = await visit(address, {
      prepare: page =>
        page.route('**/settings.js', route => route.fulfill({ body: 'window.appSettings = { "a" "b" }' })),
    })
    await page.getByText('网络不通，请稍后再试').waitFor()
    await page.unroute('**/settings.js')
    await page.getByRole('button', { name: '重新加载' }).click()
    await page.getByText('网络不通，请稍后再试').waitFor({ state: 'detached' })
    expect(await page.getByRole('button', { name: '重新加载' }).count()).toBe(0)
  },
)

test('where site data is forbidden the store opens all the same', async () => {
  const page = await visit('/m/index.html', {
    prepare: page =>
      page.addInitScript(() => {
        // The getter sits on `window`, so the mere mention of either storage throws, before a
        // method is called. Code that guards just `getItem` would still fail.
        const get = () => {
          throw new DOMException('Access is denied for this document.', 'SecurityError')
        }
        for (const name of ['localStorage', 'sessionStorage'])
          Object.defineProperty(window, name, { get, configurable: true })
      }),
  })
  await page.getByRole('link', { name: '数据结构' }).first().click()
  await page.getByText('教师用书申请').first().waitFor()
})

test('a screen that is long on its way says so', async () => {
  const page = await visit('/m/index.html')
  // Empty until the request has been caught; the handler then puts in the `resolve` that lets the
  // file through. Within this test the name hides the helper `release` above.
  let release = () => {}
  await page.route('**/assets/Agreement*.js', async route => {
    await new Promise<void>(resolve => (release = resolve))
    await route.continue()
  })
  await openAgreement(page)
  await page.getByRole('progressbar', { name: '正在打开页面' }).waitFor()
  release()
  await page.getByRole('heading', { name: '服务协议' }).waitFor()
  expect(await page.getByRole('progressbar').count()).toBe(0)
})

test('without a network the user stays where they are, and learns why', async () => {
  const page = await visit('/m/index.html')
  // What the page loads by itself has to be in before the network goes, so that the new screen is
  // what fails.
  await page.waitForLoadState('networkidle')
  await page.context().setOffline(true)
  await openAgreement(page)
  await page.getByText('网络不通，请稍后再试').waitFor()
  // The tab bar is still there: the failed screen hasn't taken the place of the one shown before.
  await tabBar(page).waitFor()
})

test('WeChat brings a known user back signed in, on the college site that they had left', async () => {
  // Issues the code with which WeChat would send the user back. Its `openId` is that of lin's
  // account, hence the user id 5 below.
  const code = issueProof(server.db, { weixin: { openId: 'wx-lin', nickName: '小满' } })
  const page = await visit(`/m/index.html?subsite=art&code=${code}&state=login#/about`, { device: weChat })
  await page.getByRole('alert').getByText('微信登录成功').waitFor()
  expect(page.url()).toBe(`${server.origin.replace('//', '//art.')}/m/index.html#/about`)
  expect(Object.values(server.db.sessions)).toMatchObject([{ userId: 5 }])
})

test('on a college’s site live lessons are heard of from its own host', async () => {
  // The settings name the main host for the API; the socket has to go to the college's host all
  // the same.
  server.db.settings = { apiOrigin: server.origin }
  const page = await visit('/m/index.html#/about', { as: 'lin' })
  const college = server.origin.replace('//', '//art.')
  const [hub] = await Promise.all([
    page.waitForEvent('websocket'),
    page.goto(`${college}/m/index.html#/about`),
  ])
  expect(hub.url()).toContain(college.replace('http', 'ws'))
})

test('a sign-in by WeChat leads to the screen that was asked for, or back to the site that had sent the user', async () => {
  async function signInByWeChat(page: Page) {
    await page.getByRole('checkbox').first().click()
    await page.getByRole('button', { name: '微信登录' }).click()
    await page.getByText('小满').click()
  }
  const page = await visit('/m/index.html', { device: weChat })
  await tabBar(page).getByText('书架').click()
  await signInByWeChat(page)
  await page.waitForURL('**#/personal/mybooks')

  // Here a return address is given, so the same steps lead out to the authoring site and not to a
  // screen of the store.
  const guest = await visit('/m/index.html?returnUrl=/authoring/book/12', { device: weChat })
  await signInByWeChat(guest)
  await guest.waitForURL('**/authoring/book/12')
})

test('a guest finds the way in where the platform says nothing of who is signed in, and nothing of a cookie', async () => {
  // An answer without any fields becomes null, every other passes unchanged. The page has to read
  // null as nobody signed in instead of failing on it.
  server.speakOtherwise((_, answer) => (Object.keys(answer as object).length ? answer : null))
  const page = await visit('/m/index.html#/shelf', { device: weChat })
  await signIn(page, 'lin')
  await page.waitForURL('**#/personal/mybooks')

  const code = issueProof(server.db, { weixin: { openId: 'wx-lin', nickName: '小满' } })
  const other = await visit(`/m/index.html?code=${code}&state=login#/about`, { device: weChat })
  await other.getByText('微信登录成功').waitFor()
})

test('who comes from WeChat for the first time is asked for an account, and for nothing else', async () => {
  const code = issueProof(server.db, { weixin: { openId: 'wx-new', nickName: '新同学' } })
  const address = `/m/index.html?returnUrl=${encodeURIComponent(`${server.origin}/authoring/book/12`)}`
  const page = await visit(`${address}&code=${code}&state=login#/shelf`, { device: weChat })
  await page.getByText('使用第三方登录的用户需要绑定账号').waitFor()
  // The hash asks for the bookshelf, which would want a sign-in of its own. Once the network is
  // quiet a second dialog would have shown, so a count of 1 means that the account is all that is
  // asked for.
  await page.waitForLoadState('networkidle')
  expect(await loginDialog(page).count()).toBe(1)
  await page.getByRole('button', { name: '关闭' }).click()
  // Closing removes the code and the state but keeps `returnUrl` and the hash; the user isn't sent
  // on to the authoring site.
  await page.waitForURL(`${server.origin}${address}#/shelf`)
})

test('a sign-in that WeChat does not vouch for says why', async () => {
  // No proof was issued for this code, so the sign-in is refused. The address is cleared of it
  // nonetheless, and the reason is shown.
  const page = await visit('/m/index.html?code=foreign&state=login', { device: weChat })
  await page.waitForURL(`${server.origin}/m/index.html#/index`)
  await page.getByRole('alert').getByText('授权已失效，请重新操作').waitFor()
})

test('a sign-in link of somebody else asks first whoever is signed in', async () => {
  server.signIn('lin')
  const weixin = { openId: 'wx-stranger', nickName: '别人' }
  // Ties the other WeChat identity to wang's account, so that the code would sign in wang in place
  // of lin.
  server.db.accounts.find(({ userName }) => userName === 'wang')!.weixin = weixin
  const code = issueProof(server.db, { weixin })
  const address = `/m/index.html?code=${code}&state=login#/about`
  const page = await visit(address, { device: weChat })
  await page.getByRole('button', { name: '保持当前账号' }).click()
  await page.waitForURL(`${server.origin}/m/index.html#/about`)
  expect(Object.values(server.db.sessions)).toMatchObject([{ userId: 5 }])

  // The same code is used once more and works, so keeping the current account mustn't have used it
  // up.
  await page.goto(server.origin + address)
  await page.getByRole('button', { name: '改用微信账号' }).click()
  await page.getByText('微信登录成功').waitFor()
})

test('a binding whose answer got lost is looked up', async () => {
  server.signIn('wang')
  const code = issueProof(server.db, { weixin: { openId: 'wx-new', nickName: '小满' } })
  // The page gets no usable answer to its request to bind, so it can announce success only after
  // asking how the account stands.
  server.fail('/oauth/weixin/bind', 0)
  const page = await visit(`/m/index.html?code=${code}&state=bind#/about`, {
    device: weChat,
    // The mark says that the binding was asked for in this browser. It is set before the page's
    // own scripts run, since they meet the code as soon as they start.
    prepare: page => page.addInitScript(() => sessionStorage.setItem('weixinBinding', '1')),
  })
  await page.getByText('微信绑定成功').waitFor()
})

// Both rows use an equally valid code for `wx-new`. With the mark lin's account changes to it;
// without the mark it keeps `wx-lin`, so a link sent by somebody else can't bind their WeChat to
// the account.
test.each([
  { link: 'that the user asked for', mark: '1', openId: 'wx-new' },
  { link: 'from somebody else', mark: '', openId: 'wx-lin' },
])('a link $link leaves the account bound to $openId', async ({ mark, openId }) => {
  server.signIn('lin')
  const code = issueProof(server.db, { weixin: { openId: 'wx-new', nickName: '别人' } })
  const page = await visit(`/m/index.html?code=${code}&state=bind#/about`, {
    device: weChat,
    prepare: async page => {
      if (mark) await page.addInitScript(() => sessionStorage.setItem('weixinBinding', '1'))
    },
  })
  await page.waitForURL(`${server.origin}/m/index.html#/about`)
  expect(server.db.accounts.find(({ userName }) => userName === 'lin')?.weixin?.openId).toBe(openId)
})

test('the editor falls back to its build for old web views, and says when neither loads', async () => {
  const load = async (builds: string) => {
    const page = await visit('/m/index.html', {
      // An empty script loads without an error but defines nothing, so the page can't rely on the
      // load event to tell whether the editor is there.
      prepare: page =>
        page.route(builds, route => route.fulfill({ contentType: 'text/javascript', body: '' })),
    })
    return page.evaluate(async () => {
      // The second callback turns a rejection into `false`, so that the flags can still be read
      // when neither build works.
      const isReady = await window.editorLoader.isReady().then(
        () => true,
        () => false,
      )
      const { editorLoaded, editorNeedsCompat, editorLoadError } = window
      return { isReady, editorLoaded, editorNeedsCompat, editorLoadError }
    })
  }
  expect(await load('**/hugerte.min.js')).toEqual({
    isReady: true,
    editorLoaded: true,
    editorNeedsCompat: true,
  })
  // This pattern also covers the build for old web views. `toEqual` passes over undefined fields,
  // so the flags that aren't listed have to be unset.
  expect(await load('**/hugerte*.js')).toEqual({ isReady: false, editorLoadError: true })
})

test('one can write once the line is good again, whichever of the editor’s files it has kept back', async () => {
  // Collects the files that were held back. The pattern matches those in folders below `hugerte/`,
  // not the ones that lie directly in it.
  const missed = new Set<string>()
  const page = await visit('/index.html#/personal/myroomdetails/12/51/notice', {
    as: 'wang',
    device: desktop,
    prepare: missOnce(/hugerte\/\w+\//, missed),
  })
  await page.getByRole('button', { name: '发通知' }).click()
  await page.frameLocator('.tox iframe').locator('body').fill('下周停课')
  await page.getByRole('button', { name: '粗体' }).waitFor()
  // At least ten files were missed, so the test can't pass merely because the pattern matched
  // nothing.
  expect(missed.size).toBeGreaterThan(9)
})

test('crash reports, measurements and recordings tell what happened, but no token', async () => {
  server.db.settings = { crashReportsOfWeb: `${server.origin.replace('//', '//key@')}/1` }
  const page = await visit('/m/index.html?code=secret#/about?token=secret', {
    prepare: newPage =>
      newPage.addInitScript(() => {
        Math.random = () => 0 // every visit is measured and recorded
        Reflect.deleteProperty(window, 'CompressionStream') // recordings come as text
      }),
  })
  await page.waitForLoadState('networkidle')
  // Thrown from a timer, the error reaches the page's own handlers; thrown directly, it would
  // reject this call instead.
  await page.evaluate(() =>
    setTimeout(() => {
      throw new Error('broken at /auth?returnUrl=%2F%3Ftoken%3Dsecret')
    }),
  )
  const tells = (part: string) => server.db.crashReports.join().includes(part) // recordings are too long to print
  // Here the token sits in an address within an address: `%2F%3Ftoken%3D` reads `/?token=`. The
  // value has to be cut there too, while the rest of the report stays legible.
  for (const part of ['returnUrl=%2F%3Ftoken%3D…', '"type":"span"', '"type":"replay_recording"'])
    await expect.poll(() => tells(part), { timeout: 20_000, message: part }).toBe(true)
  // Asked last, when all three kinds of report are in; an empty list would pass as well.
  expect(tells('secret')).toBe(false)
})
