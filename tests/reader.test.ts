/*
 * Plays readers and teachers who move through books in a browser, and checks where they end up: at
 * which address and scroll position, with which layers open, and with what stored at the server.
 * Most checks poll, because routing, scrolling and storing go on after a click has returned. The
 * server's data is shared with the tests, which change it before a visit and read it afterwards;
 * an answer can also be held back until the test releases it. Where a request, dialog or load
 * follows at once from an action, the wait for it is started together with the action or before
 * it, or it could be missed.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import type { App } from 'vue'
import { missOnce } from './setup/missOnce.ts'
import { signIn } from './setup/signIn.ts'
import { desktop, server, visit } from './setup/visit.ts'

/**
 * The reader's own way out of the book. The browser's Back undoes a single step instead, and
 * several tests below rely on that difference.
 */
const leave = (page: Page) => page.getByRole('navigation').getByRole('button', { name: '返回' }).click()

test.each([
  { user: 'lin', button: '去学习', book: 12, opened: '/reader/12/read/1232' },
  { user: 'wang', button: '去学习', book: 12, opened: '/prepare/12/read/1210?semesterId=51' },
  { user: 'sun', button: '演示', book: 14, opened: '/reader/14/read/1410' },
])('"$user" opens a book from its page by $button, and comes back there', async entrance => {
  const { user, button, book, opened } = entrance
  const page = await visit(`/m/index.html#/vizuDive/details/${book}`, { as: user })
  await page.getByRole('button', { name: button }).click()
  // In the pattern, ** stands for everything before the hash, so only the route within the app is
  // compared.
  await page.waitForURL(`**#${opened}`)
  await leave(page)
  await page.waitForURL(`**#/vizuDive/details/${book}`)
})

/** What the lists of assistants and authors do to open a book. */
const openBook = (page: Page, query: Record<string, string>) =>
  page.evaluate(query => {
    // Vue keeps the app on the element it is mounted on, as __vue_app__. Through it the test
    // reaches the page's event bus and needs none of the lists on screen.
    const { $bus } = (document.querySelector('#q-app') as unknown as { __vue_app__: App }).__vue_app__.config
      .globalProperties
    $bus.emit('gotoReaderEvent', { name: 'Read', params: { bookId: 12 }, query })
  }, query)

// The two users with a query get the preparation mode, with their query kept in the address, and
// for chen the term is added. Without a user name the plain reader opens.
test.each<{ user: string; query: Record<string, string>; opened: string }>([
  {
    user: 'chen',
    query: { from: 'assistant' },
    opened: '/prepare/12/read/1210?from=assistant&semesterId=51',
  },
  { user: 'zhao', query: { isAuthor: 'true' }, opened: '/prepare/12/read/1210?isAuthor=true' },
  { user: '', query: {}, opened: '/reader/12/read/1210' },
])('"$user" reads at $opened, and comes back to the page before', async ({ user, query, opened }) => {
  const page = await visit('/m/index.html#/agreement?name=服务协议&pageKey=protocol-agreement', { as: user })
  // openBook takes the app from its mount element, so the page has to be there before the event is
  // sent.
  await page.getByText('服务协议').first().waitFor()
  await openBook(page, query)
  await page.waitForURL(`**#${opened}`)
  await leave(page)
  await page.waitForURL('**#/agreement*')
})

test('a link opens the preparation mode for the teacher, however late they are known, and leads back to the book', async () => {
  // The answer about the user is kept back until the contents of the book have arrived. The page
  // thus starts at the reader's address without knowing the teacher, and has to change to the
  // preparation mode afterwards.
  const tellUser = server.hold('/user/info')
  const page = await visit('/m/index.html#/reader/12', { as: 'wang' })
  await page.waitForResponse('**/book/contents*')
  tellUser()
  await page.waitForURL('**#/prepare/12/read/1210?semesterId=51')
  // The link was opened directly, so the history holds no page of the book to return to; leaving
  // has to lead there all the same.
  await leave(page)
  await page.waitForURL('**#/vizuDive/details/12')
})

test('who comes back to a text finds the same lines, not the block that it had opened at', async () => {
  const page = await visit('/m/index.html#/reader/12/read/1232/bi1z7', { as: 'lin' })
  const readTop = () => page.evaluate(() => Math.round(scrollY))
  await expect.poll(readTop).toBeGreaterThan(600)
  // The block named in the address lies beyond 600 px. A place of 300 px can therefore not be
  // mistaken for a fresh start at the block, nor for the top.
  await page.evaluate(() => scrollTo(0, 300))
  await page.getByRole('navigation').getByRole('button', { name: '课堂' }).click()
  await page.waitForURL('**#/reader/12/classroom')
  await page.goBack()
  await expect.poll(readTop).toBe(300)
  // A second look once the network is quiet: content that arrives late must not cause another jump
  // to the block.
  await page.waitForLoadState('networkidle')
  expect(await readTop()).toBe(300)

  await page.reload()
  await expect.poll(readTop).toBe(300)
  await page.getByText('下一节：').tap()
  await page.waitForURL('**#/reader/12/read/1233')
  await expect.poll(readTop).toBe(0)
  await page.evaluate(() => scrollTo(0, 200))
  // The place expected is that of the button, far down, and not the 300 px remembered earlier: the
  // last position before leaving counts.
  await page.goBack()
  await expect.poll(readTop).toBeGreaterThan(1000) // at the button that led on

  await page.getByText('下一节：').tap() // a second visit has a place of its own
  await page.waitForURL('**#/reader/12/read/1233')
  // Section 1233 was left at 200 px the first time. Starting at 0 now shows that a place belongs
  // to one step of the history, not to the address.
  await expect.poll(readTop).toBe(0)
  await page.getByText('下一节：').tap()
  await page.waitForURL('**#/reader/12/read/1234')
  await page.goBack()
  await expect.poll(readTop).toBeGreaterThan(1000)
})

test('who has followed a note into the text comes back to it in the notebook', async () => {
  const page = await visit('/m/index.html#/reader/12/notebook', { as: 'lin' })
  const readTop = () => page.evaluate(() => Math.round(scrollY))
  // At the end of the list the last note is within reach, and the position is far enough from 0 to
  // show whether it is found again.
  await page.getByText('没有更多数据了').scrollIntoViewIfNeeded()
  const top = await readTop()
  expect(top).toBeGreaterThan(500)
  await page.locator('.note-single').last().tap()
  await page.getByText('跳转').tap()
  await page.waitForURL('**#/reader/12/read/**')
  await page.goBack()
  await expect.poll(readTop).toBeGreaterThan(top - 10)
})

/** Adds a line with links at the end of the text. */
async function addLinks(page: Page) {
  // The first link needs the id of a heading, so the text must be there. The line is added to the
  // DOM alone: when the text is rendered anew after a change of page, it is missing and has to be
  // added again.
  await page.locator('#text-wrap h2').first().waitFor()
  await page.evaluate(() => {
    const text = document.getElementById('text-wrap')!
    const links = `<p><a href="#${text.querySelector('h2')!.id}">见上文</a> <a href="#/reader/12/read/1233">见下节</a></p>`
    text.insertAdjacentHTML('beforeend', links)
  })
}

test('a link within the text is a step like others: Back leads to its line, and “返回” out of the book', async () => {
  const page = await visit('/m/index.html#/vizuDive/details/12', { as: 'lin' })
  await page.getByRole('button', { name: '去学习' }).click()
  await page.waitForLoadState('networkidle')
  await addLinks(page)
  const readTop = () => page.evaluate(() => Math.round(scrollY))
  const link = page.getByText('见上文')
  await link.scrollIntoViewIfNeeded()
  const top = await readTop()
  await link.tap()
  await expect.poll(readTop).toBeLessThan(top - 500)

  await page.getByRole('button', { name: '作业' }).click()
  const [list, paper] = [page.getByText('全部状态'), page.getByText('暂存')]
  await page.getByRole('dialog').getByRole('button', { name: '去完成' }).click()
  // The paper was opened from the list and lies above it. Waiting for the list in the second round
  // shows that the first Back closed only one layer.
  for (const layer of [paper, list]) {
    await layer.waitFor()
    await page.goBack()
    await layer.waitFor({ state: 'hidden' })
  }
  // With both layers closed, the next Back undoes the jump to the heading and must restore the
  // exact position.
  await page.goBack()
  await expect.poll(readTop).toBe(top)
  await page.getByText('见下节').tap()
  await page.waitForURL('**#/reader/12/read/1233')
  await page.goBack()
  await expect.poll(readTop).toBeGreaterThan(top - 100) // without the added line

  await addLinks(page)
  // Two jumps within the text add steps to the history. Leaving must pass over all of them and not
  // stop at an earlier line.
  for (let times = 0; times < 2; times++) await link.tap()
  await leave(page)
  await page.waitForURL('**#/vizuDive/details/12')
})

test('Back leads to the link that opened a fold above it, also from another page', async () => {
  // The same 40 paragraphs stand before the fold, in it, and on both sides of the link. Opening
  // the fold puts the hidden 40 above the link and pushes it down, so a remembered scroll position
  // alone would no longer lead to it.
  const words = '<p>四十二</p>'.repeat(40)
  const htmlBody = `${words}<div class="content-collapse-container"><div class="cc-label">解答</div>
    <div class="content-collapse" style="display: none"><p id="answer">答</p>${words}<div class="cc-collapse">收起</div></div></div>
    ${words}<p data-block-id="link"><a href="#answer">见解答</a></p>${words}`
  Object.assign(server.db.articleChanges, { 1232: { htmlBody } })
  const page = await visit('/#/reader/12/read/1232', { as: 'lin' })
  const link = page.getByText('见解答')
  // Measures where the link stands in the window, not how far the page is scrolled, since the
  // height above it changes with the fold.
  const readTop = async () => Math.round((await link.boundingBox())!.y)
  await link.scrollIntoViewIfNeeded()
  const top = await readTop()
  await link.tap()
  await expect.poll(readTop).toBeGreaterThan(1000)
  await page.goBack()
  await expect.poll(readTop).toBe(top)
  await page.getByRole('button', { name: '课堂' }).tap()
  await page.waitForURL('**#/reader/12/classroom')
  await page.goBack()
  await expect.poll(readTop).toBe(top)

  // Without exact, the label 解答 and the link 见解答 would match as well.
  const answer = page.getByText('答', { exact: true })
  // An element that isn't visible has no box, which counts as 0 here. If the fold were closed on
  // return, the answer would not be found at its former place.
  const readAnswerTop = async () => Math.round((await answer.boundingBox())?.y ?? 0)
  await answer.scrollIntoViewIfNeeded()
  const answerTop = await readAnswerTop()
  await page.getByRole('button', { name: '课堂' }).tap()
  await page.waitForURL('**#/reader/12/classroom')
  await page.goBack()
  await expect.poll(readAnswerTop).toBe(answerTop)
})

test.each([
  async (page: Page) => {
    // The first way to take over uses no form: the server is told of the other user and the page
    // is loaded again. The second signs out and in through the pages.
    server.signIn('student21')
    await page.reload()
  },
  async (page: Page) => {
    await page.goto(`${server.origin}/m/index.html#/setting`)
    await page.getByRole('button', { name: '退出登录' }).click()
    // The wait starts before the click that confirms, because the load may begin at once and its
    // event would be missed.
    const isLoadedAgain = page.waitForEvent('load')
    await page.getByRole('button', { name: '确认' }).click()
    await isLoadedAgain
    await page.waitForLoadState('networkidle') // a guest has the reader's code by now
    await page.getByRole('navigation').getByText('书架').click()
    await signIn(page, 'student21')
    // The name of the class shows that the sign-in has gone through before the text is opened.
    await page.getByText('软件工程1班').first().waitFor()
    await page.goto(`${server.origin}/m/index.html#/reader/12/read/1232`)
  },
])(
  'who takes over the browser of another reader begins at the top, and has read nothing yet',
  async takeOver => {
    const page = await visit('/m/index.html#/reader/12/read/1232', { as: 'lin' })
    const readTop = () => page.evaluate(() => scrollY)
    const listPercents = (userId: number) =>
      server.db.readings
        .filter(one => one.userId === userId && one.articleId === 1232)
        .map(one => one.percent)
    await page.locator('#text-wrap p').first().waitFor()
    await page.waitForLoadState('networkidle')
    const before = listPercents(5)
    await page.evaluate(() => scrollTo({ top: 1300, behavior: 'instant' }))
    // The first reader's progress has to be stored before the change, or there would be nothing
    // that could pass to the next one.
    await expect.poll(() => listPercents(5)).not.toEqual(before)
    await takeOver(page)
    // Expects exactly one reading with 0 percent, so an empty list isn't enough: the new reader's
    // visit must have been recorded, without the former progress.
    await expect.poll(() => listPercents(21), { timeout: 20_000 }).toEqual([0]) // the page loads twice until then
    expect(await readTop()).toBe(0)
  },
)

test('a chapter chosen in the phone’s navigation begins at its top, and hasn’t been read when the sheet is closed', async () => {
  // 200 paragraphs make the chapter much longer than 1300 px. In a short one, a position carried
  // over from the section before could go unnoticed.
  Object.assign(server.db.articleChanges, { 1240: { htmlBody: '<p>四十二</p>'.repeat(200) } })
  const page = await visit('/m/index.html#/reader/12/read/1232', { as: 'lin' })
  const readTop = () => page.evaluate(() => scrollY)
  await page.waitForLoadState('networkidle')
  await page.evaluate(() => scrollTo({ top: 1300, behavior: 'instant' }))
  await page.getByRole('button', { name: '导航' }).tap()
  await page.getByRole('tab', { name: '目录' }).tap()
  await page.getByRole('button', { name: '第四章 树与二叉树', exact: true }).tap()
  await page.waitForURL('**#/reader/12/read/1240')
  await page.getByText('四十二').first().waitFor()
  await page.goBack() // closes the sheet
  await page.getByRole('tab', { name: '目录' }).waitFor({ state: 'hidden' })
  await page.waitForLoadState('networkidle')
  expect(await readTop()).toBe(0)
  const isRead = ({ userId, articleId, percent }: (typeof server.db.readings)[number]) =>
    userId === 5 && articleId === 1240 && percent > 0
  // By now the network is quiet. An entry with 0 percent would be fine; only progress above 0
  // counts as having read.
  expect(server.db.readings.some(isRead)).toBe(false)
})

test('in an opened book, Back turns to the page with the link that was followed, and the page’s words outlive it', async () => {
  const page = await visit('/#/reader/12/read/1232', { as: 'lin', device: desktop })
  await addLinks(page)
  await page.getByRole('button', { name: '专注' }).click()
  await page.getByText('专注模式').click()
  const next = page.getByRole('button', { name: '下一页' })
  // Turns to the last page, where the added links stand. The button is hidden only there, so from
  // here on its presence tells whether the reader is on the last page or an earlier one.
  while (await next.isVisible()) await next.click()
  const link = page.getByText('见上文')
  await link.click()
  await next.waitFor()
  await page.goBack()
  await next.waitFor({ state: 'hidden' })
  await page.getByText('见下节').click()
  await page.waitForURL('**#/reader/12/read/1233')
  await next.waitFor()
  await page.goBack()
  await next.waitFor({ state: 'hidden' })
  await page.goForward()
  await next.waitFor()
  await page.getByText('退出', { exact: true }).click()
  // Outside the focus mode the text scrolls, so the place remembered as a page has to show as a
  // scroll position near the end, beyond 1000 px.
  const expectScrolled = () => expect.poll(() => page.evaluate(() => scrollY)).toBeGreaterThan(1000)
  for (const comeBack of ['goBack', 'reload'] as const) {
    await page[comeBack]() // to a text that is scrolled
    await expectScrolled()
  }
})

test('Back closes what was opened last, a link all of it; Back leaves the page when nothing is open any more', async () => {
  const page = await visit('/m/index.html#/vizuDive/details/12', { as: 'lin' })
  await page.getByRole('button', { name: '去学习' }).click()
  await page.waitForURL('**#/reader/12/read/1232')
  const picture = page.locator('.viewer-in')
  await page.locator('#text-wrap figure img').first().click()
  await picture.waitFor()
  await page.goBack()
  await picture.waitFor({ state: 'hidden' })

  const sheet = page.getByRole('tab', { name: '我的笔记' })
  const editor = page.getByText('修改笔记').first()
  // Opens three layers, one from the other: the menu, the sheet with the notes and the editor.
  // Each is a step that Back can undo.
  async function openNote() {
    await page.getByRole('button', { name: '更多' }).click()
    await page.getByRole('button', { name: '笔记' }).click()
    await page.getByRole('button', { name: '编辑' }).first().click()
    await editor.waitFor()
  }
  await openNote()
  // A changed hash acts like a link to another page while three layers are open. All dialogs must
  // go with it, not just the uppermost.
  await page.evaluate(() => void (location.hash = '/about'))
  await page.waitForURL('**#/about')
  await expect.poll(() => page.locator('.q-dialog').count()).toBe(0)
  await page.goBack()

  await openNote()
  const menu = page.getByRole('button', { name: '设置' })
  // Runs from the layer opened last to the first. Each is awaited before Back, which shows that
  // the step before closed no more than one.
  for (const layer of [editor, sheet, menu]) {
    await layer.waitFor()
    await page.goBack()
    await layer.waitFor({ state: 'hidden' })
  }
  // Three times Back have closed three layers and left the address alone; only the fourth leaves
  // the text.
  expect(page.url()).toMatch(/read.1232$/)
  await page.goBack()
  await page.waitForURL('**#/vizuDive/details/12')
})

test('a teacher who chooses another class goes on preparing the book for that one, also after a look elsewhere', async () => {
  const page = await visit('/m/index.html#/prepare/12/read/1232', { as: 'wang', device: desktop })
  await page.locator('header').getByText('软件工程1班').click()
  await page.getByRole('option', { name: '软件工程2班' }).click()
  await page.waitForRequest('**/task/listofbook?*roomId=202*')
  await page.locator('header').getByText('软件工程2班').waitFor()

  const address = page.url().replace('/prepare/', '/reader/') // as students and links name it
  // Going to an address that differs only in its hash would not load the page again. The blank
  // page in between forces a fresh start, so the class must come from what was remembered.
  await page.goto('about:blank')
  await page.goto(address)
  await page.locator('header').getByText('软件工程2班').waitFor()
  await page.locator('header a[href$="mynotification"]').click()
  await page.waitForURL('**#/personal/mynotification')
  await page.goBack()
  await page.locator('header').getByText('软件工程2班').waitFor()

  await page.locator('header').getByText('报告').click()
  await page.getByRole('button', { name: '切换班级' }).click()
  await page.getByText('软件工程1班（上届）').click()
  await page.locator('header .room').getByText('软件工程1班（上届）').waitFor()
  await page.goBack()
  // Class 200, chosen in the report, belongs to another term. Back returns to term 51, for which
  // class 202 must still be the chosen one.
  await page.waitForURL('**#/prepare/12/read/1232?semesterId=51')
  await page.locator('header').getByText('软件工程2班').waitFor()
  await Promise.all([page.waitForRequest('**/task/listofbook?*roomId=202*'), page.reload()])
  await page.locator('header').getByText('软件工程2班').waitFor()

  // The term in the address decides which choice applies: 51 leads to class 202, and 50 to class
  // 200, picked in the report a moment ago.
  await page.goto(page.url().replace('semesterId=51', 'semesterId=50')) // the term before
  await Promise.all([page.waitForRequest('**/task/listofbook?*roomId=200*'), page.reload()])
  await page.locator('header').getByText('软件工程1班（上届）').waitFor()
})

test('a teacher who stays for a reply that they are writing goes on answering the same class', async () => {
  const page = await visit('/m/index.html#/prepare/12/discuss', { as: 'wang', device: desktop })
  await page.locator('.topic').first().click()
  const answer = async (index: number, text: string) => {
    await page.getByRole('button', { name: '回复' }).nth(index).click()
    await page.getByLabel('回复内容').fill(text)
  }
  await answer(0, '这个问题很好')
  // Dismissing the question means staying. Playwright dismisses dialogs by itself only while
  // nobody listens, and the wait for the dialog below is a listener, so it has to be answered
  // here.
  page.on('dialog', dialog => dialog.dismiss())
  await page.locator('header .room').click()
  await Promise.all([page.waitForEvent('dialog'), page.getByRole('option', { name: '软件工程2班' }).click()])

  const text = '下节课我们一起用链表再写一遍，比较这两种做法。'
  await answer(1, text)
  await page.getByRole('button', { name: '提交' }).click()
  await expect
    .poll(() => server.db.replies.at(-1))
    .toMatchObject({ body: expect.stringContaining(text), roomId: 201 })
})

test('who leaves while a film is on its way can go on at once, and no film opens there', async () => {
  const page = await visit('/m/index.html#/vizuDive/details/12', { as: 'lin', device: desktop })
  await page.getByRole('button', { name: '去学习' }).click()
  const release = server.hold('/file/video')
  await page.locator('.kind-video').getByRole('button', { name: '播放' }).first().click()
  await page.locator('.q-loading').waitFor()
  await page.goBack()
  // A trial click makes all the checks of a real one without clicking. It fails if the loading
  // layer still covers the button.
  await page.getByRole('button', { name: '去学习' }).click({ trial: true })
  await Promise.all([page.waitForResponse('**/file/video*'), release()])
  // That something doesn't open can't be awaited, so a fixed time has to pass after the film's
  // answer has arrived.
  await page.waitForTimeout(300) // in which it would open
  expect(await page.locator('.viewer').count()).toBe(0)
})

test('who chooses an answer that a bar half covers stays at its question', async () => {
  const page = await visit('/#/reader/14/read/1412', { as: 'lin', device: desktop })
  const option = page.locator('.answer-card .option').first()
  await option.waitFor()
  // Puts the option's upper edge 14 px above the bar, so that the bar covers the rest of it.
  const top = await page.locator('.reader-footer').evaluate(footer => footer.getBoundingClientRect().top - 14)
  const readTop = () => option.evaluate(one => one.getBoundingClientRect().top)
  // Scrolls by the remaining distance in each round until the option stays there. A precision of
  // -1 allows for less than 5 px of difference.
  await expect
    .poll(() =>
      option.evaluate((one, top) => scrollBy(0, one.getBoundingClientRect().top - top), top).then(readTop),
    )
    .toBeCloseTo(top, -1) // formulas and pictures may still move it
  // 6 px below the upper edge is within the 14 px that the bar leaves free, so the click meets the
  // option.
  await option.click({ position: { x: 200, y: 6 } })
  expect(await option.locator('input').isChecked()).toBe(true)
  expect(await readTop()).toBeCloseTo(top, -1)
})

test('answers in the text are stored, also those of a page that is closed at once', async () => {
  const page = await visit('/m/index.html#/reader/12/read/1231', { as: 'lin' })
  const blank = page.locator('#text-wrap [data-fill-id] [contenteditable]').first()
  await blank.fill('后进先出')
  // The page is closed right after the typing and without running its beforeunload handlers, so
  // storing the answer can't depend on them. Afterwards only the server's data can tell.
  await page.close({ runBeforeUnload: false })
  const isStored = () => JSON.stringify(server.db.tickets).includes('后进先出')
  await expect.poll(isStored).toBe(true)
})

test('what a bad line has kept back of the reader opens as soon as the line is good again', async () => {
  let isLineBad = true
  // Aborts three files of code that are loaded on demand. The variable is read at each request, so
  // the line can turn good without a new route.
  const treat = (page: Page) =>
    page.route(/(PanelSheet|AskBookDialog|paper)-.*js$/, route =>
      isLineBad ? route.abort() : route.continue(),
    )
  const page = await visit('/m/index.html#/reader/12/read/1232', { as: 'lin', prepare: treat })
  const openTask = () => page.locator('#text-wrap').getByRole('button', { name: '去完成' }).last().click()
  // The browser reports a failed import on its console, which shows that the file was really asked
  // for and missed while the line was bad.
  const whenMissed = (file: string) =>
    page.waitForEvent('console', message => RegExp(`imported module.*${file}`).test(message.text()))
  await Promise.all([whenMissed('paper-'), openTask()])
  await Promise.all([whenMissed('AskBookDialog-'), page.getByTitle('AI助手').click()])
  await page.getByText('网络不通，请稍后再试').waitFor()
  isLineBad = false

  // The page isn't loaded again in between: the same buttons must now fetch the files whose import
  // has failed before.
  await page.getByTitle('AI助手').click()
  await page.getByRole('complementary').getByRole('button', { name: '关闭' }).click()
  await openTask()
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await page.getByRole('button', { name: '导航' }).click()
  await page.getByRole('tab', { name: '目录' }).click()
})

test('formulas and pictures come once the line is good again, whichever of their files it has kept back', async () => {
  const missed = new Set<string>()
  const prepare = missOnce(/\/(libs|figure)\//, missed)
  const page = await visit('/m/index.html#/reader/12/read/1232', { as: 'lin', prepare })
  await page.locator('#text-wrap mjx-container').first().waitFor({ timeout: 30_000 })
  // A font is listed as soon as it is declared; only the status tells whether its file has
  // arrived.
  const fonts = await page.evaluate(() =>
    [...document.fonts].filter(({ status }) => status === 'loaded').map(({ family }) => family),
  )
  expect(fonts).toEqual(expect.arrayContaining(['MJX-NCM-ZERO', 'MJX-NCM-N']))
  // Makes sure that more than four files were really kept back, or the test would prove nothing.
  expect(missed.size).toBeGreaterThan(4)
  // naturalWidth stays 0 as long as a picture is not loaded, even if its element is already in the
  // page.
  const readWidth = () =>
    page
      .locator('#text-wrap figure img')
      .first()
      .evaluate((image: HTMLImageElement) => image.naturalWidth)
  await expect.poll(readWidth).toBeGreaterThan(0)
})

test('letters of a formula lie side by side in phone apps that enlarge those of a page', async () => {
  const page = await visit('/m/index.html#/reader/12/read/1232', { as: 'lin' })
  await page.locator('#text-wrap mjx-c').first().waitFor()
  await page.evaluate(() => document.body.style.setProperty('text-size-adjust', '150%')) // as they do it
  // Compares the drawn width of each letter with its box. A letter of 15 px in a box of 10 gives 5
  // and would run into its neighbour; less than 1 px is rounding. The wait above ensures there is
  // a letter, since the maximum of an empty list is -Infinity and would pass.
  const overlaps = await page.locator('#text-wrap mjx-c').evaluateAll(letters =>
    letters.map(letter => {
      const range = document.createRange()
      range.selectNodeContents(letter)
      return range.getBoundingClientRect().width - letter.getBoundingClientRect().width
    }),
  )
  expect(Math.max(...overlaps)).toBeLessThan(1)
})
