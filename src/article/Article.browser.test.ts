/*
 * Checks how an article is opened, read, left and opened again, both as a scrolling text and as a
 * book with pages. `open` mounts a page that stands in for the reader around the article and
 * returns `goTo`, which changes the place or, without one, removes the article. The tests wait for
 * `whenReady`, then scroll, press keys or change the platform's data and look at the text, the
 * stores and the stored progress. Scroll position, session storage and the stores outlive a single
 * test, so `beforeEach` resets what the next one relies on.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { h } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { getArticleHighlights } from '@/service/api/articles'
import { getBookContents } from '@/service/api/books'
import { turnToBlock } from '@/service/nav/turnToBlock'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { lookAway } from '../../tests/setup/lookAway'
import { onServer } from '../../tests/setup/onServer'
import Article from './Article.vue'
import { useContentReady } from '@/service/book/contentReady'
import { loadTextParts } from './textParts'

// Awaited before the tests are registered, so the time this loading takes doesn't count against
// any of them.
await loadTextParts()

/**
 * `anchor` is the id of an element in the text. `_translateXNum` is either a number, the position
 * of an opened book, or the id of a block to go to, as the tests below use both.
 */
interface Place {
  articleId: number
  anchor?: string
  _translateXNum?: number | string
}

const globalStore = useGlobalStore()
const focusStore = useFocusStore()
const { articleReady, cardsReady } = useContentReady()

/** A read page. Without a place the reader has left the text. */
const Page = ({ place }: { place?: Place }) => place && h(Article, { bookId: 12, ...place })
Page.props = ['place']

/**
 * Mounts a new host with a router of its own; `query` becomes the query of the address. Calling
 * `open` twice in a test needs a `goTo()` in between, or two texts with the same id would be on
 * the page.
 */
async function open(place: Place, query = {}) {
  const routes = [{ path: '/', name: 'ReaderRead', component: Article }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push({ path: '/', query })
  history.pushState({}, '') // each place is a step of the tab's history
  const host = mount(Page, { props: { place }, attachTo: document.body, global: { plugins: [router] } })
  function goTo(next?: Place) {
    history.pushState({}, '')
    return host.setProps({ place: next })
  }
  // Leaving the article after the test takes place while lin is still signed in.
  onTestFinished(async () => {
    await goTo()
    await pause(100) // the last report arrives before the platform forgets who is signed in
  })
  return goTo
}
const getText = () => document.getElementById('text-wrap')!
const getTitle = () => getText().querySelector('h1')?.textContent
const patiently = { timeout: 5000 }
/**
 * The text and its cards become ready separately, and positions are only worth measuring once both
 * are there.
 */
const whenReady = () => expect.poll(() => articleReady.value && cardsReady.value, patiently).toBe(true)
const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))
const scroll = (top: number) => window.scrollTo({ top, behavior: 'instant' })

/** Holds back the next answer to a call. Returns the way to let it go. */
async function hold(call: string) {
  // The release function is stored on the server under the call's own address, so several calls
  // can be held at the same time and let go one by one.
  await onServer((server, call) => void Object.assign(server, { [call]: server.hold(call) }), call)
  return () => onServer((server, call) => (server as never as Record<string, () => void>)[call]!(), call)
}
/** What the platform knows of how far lin has read. */
const readPercent = (articleId: number) =>
  onServer(
    ({ db }, id) => db.readings.find(one => one.userId === 5 && one.articleId === id)?.percent,
    articleId,
  )

// The user has to be known before the book is loaded. Session storage and the scroll position are
// cleared because a place remembered from the test before would decide where the next article
// opens.
beforeEach(async () => {
  await onServer(server => server.signIn('lin'))
  await useUserStore().fetchUserInfo()
  globalStore.setBookInfo((await getBookContents(12)).data)
  sessionStorage.clear()
  scroll(0)
})

test('the article asked for last is shown, whichever answer comes last', async () => {
  // Holds the text and marks of article 1231 and the cards, which are all asked for by the first
  // page. Two more articles are opened before these answers are released.
  const answers = await Promise.all(
    ['/article/details?id=1231', '/article/highlights?id=1231', '/book/text/resources'].map(hold),
  )
  const goTo = await open({ articleId: 1231 })
  await goTo({ articleId: 1233 })
  await goTo({ articleId: 1232 })
  await whenReady()
  const shown = getText().textContent
  for (const release of answers) await release()
  // Gives the late answers time to do harm before the text, the title and the marks are compared
  // with what was shown.
  await pause(300)
  expect(getTitle()).toBe('3.2　栈的顺序存储')
  expect(getText().textContent).toBe(shown)
  expect(globalStore.articleInfo.id).toBe(1232)
  expect(new Set(globalStore.mineHighlights.map(mark => mark.articleId))).toEqual(new Set([1232]))
})

test('opening an article doesn’t change how far it was read, only scrolling does', async () => {
  const goTo = await open({ articleId: 1232 })
  await whenReady()
  expect(globalStore.percentage).toBe(37)
  // Long enough for a report to be sent if opening alone caused one; the platform must still hold
  // 37.
  await pause(700)
  expect(await readPercent(1232)).toBe(37)

  scroll(document.documentElement.scrollHeight)
  await expect.poll(() => readPercent(1232), patiently).toBe(100)
  scroll(900)
  await expect.poll(() => globalStore.percentage).toBeLessThan(60)
  scroll(0) // as the buttons do that lead on, long before the scrolling has rested
  await new Promise(requestAnimationFrame)
  await goTo({ articleId: 1233 })
  // The platform held 100 from the scroll to the end. A figure between 10 and 60 shows that the
  // place at 900 px was reported, neither that earlier end nor the jump to the top made just
  // before leaving.
  await expect.poll(() => readPercent(1232), patiently).toBeLessThan(60)
  expect(await readPercent(1232)).toBeGreaterThan(10)
  await whenReady()
  expect(globalStore.percentage).toBe(0)
})

test('an article opens where its reader left the book, or at the block that was asked for', async () => {
  const goTo = await open({ articleId: 1232 })
  await whenReady()
  // Leaving and coming back to the same article must restore this position.
  scroll(900)
  await goTo()
  await goTo({ articleId: 1232 })
  await whenReady()
  await expect.poll(() => scrollY).toBe(900)
  scroll(700)
  // The reload fails once and empties the page, yet the position of 700 px has to survive both the
  // failure and the second try.
  await onServer(server => server.fail('/article/details'))
  globalStore.setRefreshArticlePage(true) // as when a session ends
  await page.getByRole('button', { name: '重新加载' }).click()
  await whenReady()
  expect(scrollY).toBe(700)

  const anchor = getText().querySelector('h2:last-of-type')!.id
  await goTo()
  await goTo({ articleId: 1231 }) // another one begins at its top
  await whenReady()
  // Article 1231 wasn't read before in this test, so the 700 px of article 1232 must not carry
  // over to it.
  expect(scrollY).toBe(0)
  scroll(300)
  await goTo({ articleId: 1233 })
  await whenReady()
  expect(scrollY).toBe(0)
  await goTo({ articleId: 1232, anchor })
  await whenReady()
  // Distance of the heading from the top of the window; the chosen block comes to rest 44 px below
  // it.
  const getTop = () => Math.round(document.getElementById(anchor)!.getBoundingClientRect().top)
  await expect.poll(getTop).toBe(44)
  scroll(0) // the reader goes elsewhere, and isn't taken back when the text grows
  getText().prepend(Object.assign(document.createElement('div'), { style: 'height: 500px' }))
  await pause(100)
  // The browser may itself shift the page by the 500 px put in front. Anything beyond that would
  // mean the page was taken to the anchor once more.
  expect(scrollY).toBeLessThan(501)
})

test('who begins to read before all of a long text is there stays at their line, or comes to the block they choose', async () => {
  // 501 paragraphs, with the one to be found after 400 others, so that it isn't there yet when the
  // first part of the text appears.
  const htmlBody = `${'<p>四十二</p>'.repeat(400)}<p id="late">四十三</p>${'<p>四十四</p>'.repeat(100)}`
  await onServer(({ db }, htmlBody) => void (db.articleChanges[1233] = { htmlBody }), htmlBody)
  const goTo = await open({ articleId: 1233 })
  // Runs `action` once, as soon as the text has its first children. A change that only empties the
  // text is passed over, and the observer is disconnected first because the action may change the
  // text itself.
  const onBeginning = (action: () => void) => {
    const writing = new MutationObserver(() => {
      if (!getText().children.length) return
      writing.disconnect()
      action()
    })
    writing.observe(getText(), { childList: true })
  }
  onBeginning(() => scroll(500))
  await whenReady()
  expect(scrollY).toBe(500)

  await goTo({ articleId: 1232 })
  // The anchor is given while the same article is still being written, so the request has to wait
  // for a block that comes later.
  onBeginning(() => goTo({ articleId: 1233, anchor: 'late' }))
  await goTo({ articleId: 1233 })
  await whenReady()
  // A precision of -1 allows a difference of less than 5 px.
  await expect.poll(() => document.getElementById('late')!.getBoundingClientRect().top).toBeCloseTo(44, -1)
})

test('what leads into a fold opens it, and who closes it at its end goes on behind it', async () => {
  const words = (name: string) => `<p>${name}</p>`.repeat(40)
  // The answer lies in the middle of a closed fold, with 40 paragraphs on either side of it and 40
  // more before and after the fold. Opening and closing it therefore moves the text by a long way.
  const htmlBody = `<a href="#answer">见解答</a>${words('前')}<div class="content-collapse-container"><div class="cc-label">解答</div>
    <div class="content-collapse" style="display: none">${words('中')}<p id="answer">四十二</p>${words('中')}
    <div class="cc-collapse">收起</div></div></div>${words('后')}`
  await onServer(({ db }, htmlBody) => void (db.articleChanges[1232] = { htmlBody }), htmlBody)
  const place = { articleId: 1232, anchor: 'answer' }
  const goTo = await open(place)
  await whenReady()
  const getTop = (words: string) =>
    Math.round(page.getByText(words, { exact: true }).element().getBoundingClientRect().top)
  await expect.poll(() => getTop('四十二')).toBe(44)

  const close = page.getByText('收起').element() as HTMLElement
  close.scrollIntoView({ block: 'center' })
  const top = getTop('收起')
  close.click()
  // Closing removes the long content above the button. The fold's label has to take the button's
  // place on the screen, within 2 px, or the reader would be thrown far down the text.
  expect(Math.abs(getTop('解答') - top)).toBeLessThan(2)

  await page.viewport(1440, 900)
  onTestFinished(() => page.viewport(390, 844))
  // The same fold is now tried with pages. The link only sets a new position in the store; the
  // test passes it on as `_translateXNum`, as the host of the article has to.
  focusStore.toggleTurnPageMode()
  onTestFinished(focusStore.$reset)
  await expect.poll(() => globalStore.turnPageData.lastPage).toBe(false)
  await page.getByText('见解答').click()
  await expect.poll(() => focusStore.translateXNum).toBeGreaterThan(1)
  await goTo({ ...place, _translateXNum: focusStore.translateXNum })
  await expect.element(page.getByText('四十二')).toBeInViewport()
  close.click()
  await expect.element(page.getByText('解答', { exact: true })).toBeInViewport()
})

test('without its marks and cards an article can be read; without its text the reader can try again', async () => {
  await onServer(server => server.fail('/article/highlights', 0))
  await onServer(server => server.fail('/book/text/resources', 0))
  const goTo = await open({ articleId: 1231 })
  // Ready without marks or cards: their failure must not keep the text from being shown.
  await whenReady()
  expect([getTitle(), globalStore.mineHighlights]).toEqual(['3.1　栈的定义与基本操作', []])
  // A failure set by `server.fail` is used up by one call, so the marks and cards can arrive later
  // without any action by the reader.
  await expect.poll(() => globalStore.mineHighlights.length, patiently).toBeGreaterThan(0) // the next try
  await expect.poll(() => getText().querySelectorAll('.task-component').length, patiently).toBeGreaterThan(0)

  await onServer(server => server.fail('/article/details'))
  await goTo({ articleId: 1232 })
  const retry = page.getByRole('button', { name: '重新加载' })
  await expect.element(retry).toBeVisible()
  // After a failed text the page must be empty and not ready, so the article before it doesn't
  // stay under the new address.
  expect([getText().textContent, articleReady.value]).toEqual(['', false])
  await retry.click()
  await whenReady()
  expect(getTitle()).toBe('3.2　栈的顺序存储')
  await expect.poll(() => getText().querySelectorAll('[data-highlight-id]').length).toBeGreaterThan(0)
})

test('what was marked on another device shows as soon as the page is looked at again', async () => {
  await open({ articleId: 1231 })
  await whenReady()
  const countMarks = () => getText().querySelectorAll('[data-highlight-id]').length
  await expect.poll(countMarks).toBeGreaterThan(0)

  // The notes of user 5 are removed on the platform while the page is out of sight; coming back
  // must fetch the marks again.
  await lookAway(61, () =>
    onServer(({ db }) => void (db.notes = db.notes.filter(({ userId }) => userId !== 5))),
  )
  await expect.poll(countMarks).toBe(0)
})

test('the passage of an error report flashes up, and an address that names none does no harm', async () => {
  // The location of an existing mark serves as the reported passage, so it's certain to be found
  // in the text. It flashes once and the highlight goes away by itself.
  const [mark] = (await getArticleHighlights({ id: 1231 })).data
  const countFlashes = () => getText().querySelectorAll('.high-errata').length
  let goTo = await open({ articleId: 1231 }, { location: encodeURIComponent(mark!.location as string) })
  await expect.poll(countFlashes, patiently).toBe(1)
  await expect.poll(countFlashes, patiently).toBe(0)

  await goTo()
  // Offsets 0 to 3 in the first paragraph of the block cover the three characters of 四十二. That
  // paragraph sits in a closed fold, so it only becomes visible if the fold is opened for it.
  const place = { blockId: 'fold', parentTagName: 'P', parentIndex: 0, textOffset: 0 }
  const source = { startMeta: place, endMeta: { ...place, textOffset: 3 }, text: '四十二' }
  await onServer(({ db }) => {
    const fold =
      '<div class="cc-label"></div><div class="content-collapse" style="display: none"><p>四十二</p>'
    const htmlBody = `<div class="content-collapse-container" data-block-id="fold">${fold}<i class="cc-collapse"></i></div></div>`
    db.articleChanges[1233] = { htmlBody }
  })
  goTo = await open({ articleId: 1233 }, { location: encodeURIComponent(JSON.stringify(source)) })
  await expect.element(page.getByText('四十二'), patiently).toBeVisible()

  // Three ways to be unusable: an escape sequence that can't be decoded, JSON without the expected
  // shape, and JSON that is no object at all. The article must open normally with each.
  for (const location of ['%E0%A4%A', '{"startMeta":1}', 'null']) {
    await goTo()
    goTo = await open({ articleId: 1232 }, { location })
    await whenReady()
    expect([getTitle(), countFlashes()]).toEqual(['3.2　栈的顺序存储', 0])
  }
})

/**
 * Opens article 1232 as a scrolling text first and switches to pages once it is ready, in a window
 * wide enough for it. Both the mode and the window size are put back after the test.
 */
async function openAsBook() {
  await page.viewport(1440, 900)
  onTestFinished(() => page.viewport(390, 844))
  const goTo = await open({ articleId: 1232 })
  await whenReady()
  focusStore.toggleTurnPageMode()
  onTestFinished(focusStore.$reset)
  return goTo
}

test('the number of the last printed page needs no page of its own', async () => {
  await onServer(({ db, answer }) => {
    // Two paragraphs of 650 px fill the opened book, followed by an empty page marker. The book
    // must be at its last page without any turning, so the marker may not cause another one.
    const page = '<p style="height: 650px">一页</p>'
    db.articleChanges[1232] = { htmlBody: `${page}${page}<div class="ebook-page" data-page="7"></div>` }
    answer('/book/text/resources', [])
  })
  await openAsBook()
  await expect.poll(() => globalStore.turnPageData.lastPage).toBe(true)
})

test('as an opened book, the text is turned page by page', async () => {
  const goTo = await openAsBook()

  // A block counts as visible if its left edge lies within the frame. One that began on an earlier
  // page and runs on into this one doesn't count.
  const isVisible = (block: Element) => {
    const { left, right } = document.getElementById('article-wrap')!.getBoundingClientRect()
    const box = block.getBoundingClientRect()
    return box.left >= left && box.left < right
  }
  const findFirstVisible = () => [...getText().children].find(isVisible)
  const getFirstVisible = () => findFirstVisible()?.textContent.trim()
  await expect.poll(() => globalStore.turnPageData.lastPage).toBe(false)
  expect(globalStore.percentage).toBe(0)
  expect(page.getByRole('button', { name: '上一页' }).query()).toBeNull()
  await page.getByRole('button', { name: '下一页' }).click()
  await expect.poll(getFirstVisible).not.toBe(getTitle())
  expect(globalStore.percentage).toBeGreaterThan(0)
  await userEvent.keyboard('{ArrowLeft}')
  await expect.poll(getFirstVisible).toBe(getTitle())
  // Nine presses are more than the article has pages, so the surplus ones must stop at the last
  // page and not run into empty space.
  for (let n = 0; n < 9; n++) await userEvent.keyboard('{ArrowRight}')
  await expect.poll(() => globalStore.turnPageData.lastPage).toBe(true)
  expect([globalStore.percentage, getFirstVisible()]).toEqual([100, expect.stringMatching(/./)])
  await expect.element(page.getByText('下一节：')).toBeVisible()

  const [first, last] = ['h1', 'h2:last-of-type'].map(name => getText().querySelector<HTMLElement>(name)!)
  // The browser scrolls the frame sideways when something outside it gets focus or is searched
  // for. The book has to turn to that page instead and set the frame's own scrolling back to 0, or
  // the columns would stand askew.
  const expectOpen = async (heading: HTMLElement) => {
    await expect.poll(() => isVisible(heading)).toBe(true)
    await expect.poll(() => document.getElementById('article-wrap')!.scrollLeft).toBe(0)
  }
  // A heading can't take focus without a `tabIndex`.
  const focus = (heading: HTMLElement) => Object.assign(heading, { tabIndex: 0 }).focus()
  focus(first!)
  await expectOpen(first!)
  last!.scrollIntoView({ inline: 'center' }) // as a search of the browser's does
  await expectOpen(last!)
  await userEvent.keyboard('{ArrowLeft}'.repeat(9))
  focus(last!)
  await expectOpen(last!)

  // Larger letters and another window size both divide the text into pages anew. The block that
  // was first in sight must remain in sight, whatever the number of its page is now.
  const words = findFirstVisible() as HTMLElement
  const fontSize = globalStore.articleFontSize
  onTestFinished(() => globalStore.setArticleFontSize(fontSize))
  globalStore.setArticleFontSize(24)
  await expect.poll(() => globalStore.turnPageData.lastPage).toBe(false)
  await expectOpen(words)
  await page.viewport(1300, 700)
  await expectOpen(words)

  const { id } = last!
  focusStore.toggleTurnPageMode()
  globalStore.setRefreshArticlePage(true)
  // Here the id of a block is given in place of a number, which leads to the heading in the
  // scrolling text after the pages were left.
  await goTo({ articleId: 1232, _translateXNum: id })
  await whenReady()
  const getTop = () => Math.round(document.getElementById(id)!.getBoundingClientRect().top)
  await expect.poll(getTop).toBe(139) // below the header
})

test('in an opened book, a heading that was chosen stays in sight while formulas before it are drawn', async () => {
  const htmlBody = '<p data-block-id="before">前</p><h2 data-block-id="chosen">所选标题</h2><p>后</p>'
  await onServer(({ db }, htmlBody) => void (db.articleChanges[1232] = { htmlBody }), htmlBody)
  const goTo = await openAsBook()
  await expect.poll(() => globalStore.turnPageData.lastPage).toBe(true)

  const heading = page.getByText('所选标题')
  await turnToBlock(heading.element() as HTMLElement)
  await goTo({ articleId: 1232, _translateXNum: focusStore.translateXNum })
  // The paragraph grows to 2000 px, as drawn formulas would make it, and pushes the heading to a
  // later page. The negative `xNum` shows that the book has turned after it.
  getText().querySelector('p')!.style.height = '2000px'
  await expect.poll(() => globalStore.turnPageData.xNum).toBeLessThan(0)
  await expect.element(heading).toBeInViewport()
})
