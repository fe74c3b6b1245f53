/*
 * Covers the lists of books in the personal area: the user's shelf, books of classes, favourites
 * and votes, the books of teachers and assistants, and past applications. Each test opens a screen
 * as a certain user and compares the titles on the cards with what the server holds. Several are
 * about timing: quick double taps, lost answers, and pages of a list that shift while books are
 * removed.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import { useGlobalStore } from '@/service/state/globalStore'

/**
 * Reads the titles in the order of the cards, so comparisons check the order, too.
 */
const names = () => Array.from(document.querySelectorAll('.shelf-card h2'), title => title.textContent.trim())
const button = (name: string) => page.getByRole('button', { name, exact: true })

test('books leave the shelf, and every one that is left shows exactly once', async () => {
  await openScreen('/personal/mybooks', { as: 'lin' })
  await expect.poll(names).toHaveLength(15)
  // Waits for each card to go before the next click, since `first()` then means another book.
  for (const left of [14, 13, 12]) {
    await button('移出').first().click()
    await expect.poll(names).toHaveLength(left)
  }
  await expect.element(page.getByText('共有教材 21 本')).toBeVisible()
  // Scrolls again at every poll, because each batch that loads makes the page longer.
  const scrollDown = () => {
    window.scrollTo(0, document.body.scrollHeight)
    return document.body.textContent
  }
  await expect.poll(scrollDown).toContain('没有更多数据了～')
  // Three of 21 books are gone. Counting on from the 15 first loaded would bring only the last 3
  // of the 18 left, making 15 in all, and skip the three that moved up.
  expect(names()).toHaveLength(18)
  expect(new Set(names()).size).toBe(18)
})

test('the second of two quick taps doesn’t take the next book off the shelf', async () => {
  await openScreen('/personal/mybooks', { as: 'lin' })
  const remove = button('移出').first()
  await expect.element(remove).toBeVisible()
  // Measured before the tap, as the button is gone afterwards; what matters is which button then
  // lies at the same point.
  const { left, top, width, height } = remove.element().getBoundingClientRect()
  const findTapped = () =>
    document.elementFromPoint(left + width / 2, top + height / 2)?.closest('button')?.textContent
  const list = document.querySelector('.card-grid:has(h2)')!
  // The observer reports as soon as the cards change, which is when a second tap could hit the
  // book that moves up.
  const tapped = new Promise(resolve => {
    new MutationObserver(() => resolve(findTapped())).observe(list, { childList: true })
  })
  expect(findTapped()).toBe('移出')
  await remove.click()
  // No button may lie there at that moment; a little later the next book can be removed as usual.
  expect(await tapped).toBeUndefined()
  await expect.poll(findTapped).toBe('移出')
})

test('nobody reads that the shelf is empty before it has come', async () => {
  await onServer(server => server.fail('/my/books', 500))
  await openScreen('/personal/mybooks', { as: 'lin' })
  await expect.element(button('重新加载')).toBeVisible()
  await expect.element(page.getByText('共有教材')).not.toBeVisible()
  // The failure was meant for one request, so loading again brings the shelf.
  await button('重新加载').click()
  await expect.element(page.getByText('共有教材 21 本')).toBeVisible()
})

test('a class keeps its book on the shelf, and one reads what its end means', async () => {
  const { router } = await openScreen('/personal/mybooks', { as: 'lin' })
  await page.getByRole('tab', { name: '已加入班级' }).click()
  await expect.poll(names).toEqual(['数据结构与算法基础', 'Web前端开发实战'])
  // Books that come with a class can't be removed by the student.
  await expect.element(button('移出')).not.toBeInTheDocument()
  await button('结束').click()
  await expect.element(page.getByText('学期结束，学生可以查看教材', { exact: false })).toBeVisible()
  await button('我知道了').click()
  await button('去学习').first().click()
  await expect.poll(() => router.currentRoute.value.path).toMatch(/^\/reader\/12\/read/)
})

test('who has joined a class comes to the books of classes, the newest first', async () => {
  // The address alone picks the tab and the order; no click is needed.
  await openScreen('/personal/mybooks?type=room&sort=addTime', { as: 'lin' })
  await expect.poll(names).toHaveLength(2)
  await expect.element(button('按照加入日期排列')).toBeVisible()
})

test('taking a mark back happens once, also when its answer gets lost', async () => {
  await openScreen('/personal/myfavbooks', { as: 'lin' })
  const takeBack = button('取消收藏').first()
  await expect.element(takeBack).toBeVisible()
  await onServer(server => server.fail('/bookfav/toggle/12', 0))
  // Two clicks on the element itself, with no wait between them, so the page can't redraw in the
  // meantime. The request is a toggle: sent twice, it would set the mark again.
  const element = takeBack.element() as HTMLElement
  element.click()
  element.click()
  await expect.element(page.getByTitle('数据结构与算法基础')).not.toBeInTheDocument()
  // Only the other favourite is left, so the toggle went out once and its lost answer didn't bring
  // the book back.
  expect(await onServer(server => server.db.bookFavs)).toEqual([{ userId: 5, bookId: 14 }])

  await page.getByRole('tab', { name: '点赞' }).click()
  await button('取消点赞').click()
  await expect.element(page.getByText('已取消点赞。')).toBeVisible()
  await expect.element(page.getByText('暂无数据～')).toBeVisible()
  expect(await onServer(server => [server.db.bookFavs.length, server.db.bookVotes.length])).toEqual([1, 0])
})

test('teachers manage their own books, assistants those of their teachers', async () => {
  const own = await openScreen('/personal/teacherbook', { as: 'wang' })
  await button('教学管理').click()
  await expect.poll(() => own.router.currentRoute.value.fullPath).toBe('/personal/myroom/12')
  // Otherwise the first screen would stay in the document, and its button 教学管理 would be found
  // along with that of the second.
  own.app.unmount()

  const { router } = await openScreen('/personal/assistantbook', { as: 'chen' })
  await button('教学管理').click()
  await expect.poll(() => router.currentRoute.value.fullPath).toBe('/personal/myroom/12?from=assistant')
  expect(useGlobalStore().assistantUserId).toBe(7)
  // The id of the teacher is kept in the history entry as well as in the store; the entry outlasts
  // a reload of the page.
  expect(router.options.history.state.assistantUserId).toBe(7)
})

test('a running lesson can be gone back to', async () => {
  await onServer(({ db }) => {
    // Without an end and with a sign-in time far in the future, the lesson counts as running
    // whenever the test is run.
    const lesson = db.lessons[3]!
    Object.assign(lesson, { endTime: undefined, lastSignTime: '2999-01-01T00:00:00' })
  })
  const { router } = await openScreen('/personal/teacherbook', { as: 'wang' })
  await page.getByText('去课堂 >').click()
  await expect
    .poll(() => router.currentRoute.value)
    .toMatchObject({
      name: 'ClassPPT',
      params: { id: '4' },
      query: { state: 'class', classroomId: '4', bookId: '12', name: '遥控器' },
    })
})

test.each([
  [
    'auditing',
    ['操作系统原理与实践', 'Python程序设计'],
    [/^申请时间: \d{4}\/\d\d\/\d\d$/, /^反馈: 申请理由/],
  ],
  ['outofdate', ['数据库系统及应用'], []],
])('the history of applications shows those of type %s', async (type, books, states) => {
  await openScreen(`/personal/myapplied?type=${type}`, { as: 'wang' })
  await expect.poll(names).toEqual(books)
  await expect.element(button('教学管理')).not.toBeInTheDocument()
  // `elements()` doesn't wait; the titles polled above show that the list has come. Comparing
  // whole lists also catches a line too many, such as any at all for `outofdate`.
  const shown = page.getByText(/^(申请时间|反馈): /).elements()
  expect(shown.map(({ textContent }) => textContent.trim())).toEqual(
    states.map(text => expect.stringMatching(text)),
  )
})
