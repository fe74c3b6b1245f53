/*
 * Runs the catalogue, the search and the page jump beside a rendered article in the browser. A
 * helper mounts the tool and the article on one route, passes navigation asked for over the bus to
 * the router, and waits until the wanted article and its cards are ready. Each test starts as the
 * same signed-in user with the contents of book 12 in the shared store, then checks scroll
 * positions, marks, notices or the route.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h, type Component } from 'vue'
import { createMemoryHistory, createRouter, RouterView, useRoute } from 'vue-router'
import Article from '@/article/Article.vue'
import { useContentReady } from '@/service/book/contentReady'
import { getBookContents, logBookStudy } from '@/service/api/books'
import { bus, type GotoReaderPayload } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { onServer } from '../../../tests/setup/onServer'
import Catalogue from './Catalogue.vue'
import SearchBook from './SearchBook.vue'
import SkipPage from './SkipPage.vue'
import { loadTextParts } from '@/article/textParts'

await loadTextParts()

const store = useGlobalStore()
const { articleReady, cardsReady } = useContentReady()
const patiently = { timeout: 5000 }

/** An article of book 12 with one of the things that lead through it. */
async function open(tool: Component, articleId: number) {
  // The tool covers the upper half of the window, and the text scrolls beneath it.
  const place = { style: 'position: fixed; inset: 0 0 50%; background: white' }
  const ReadPage = {
    setup() {
      const route = useRoute()
      return () => {
        const { articleId, anchor } = route.params as Record<string, string>
        const props = { bookId: 12, articleId: articleId! }
        return [h(Article, { ...props, anchor }), h(tool, { ...props, ...place })]
      }
    },
  }
  const path = '/read/:bookId/:articleId/:anchor?/:pagenum?'
  const routes = [
    { path, name: 'ReaderRead', component: ReadPage },
    { path: '/details/:bookId', name: 'BookDetail', component: ReadPage },
  ]
  const router = createRouter({ history: createMemoryHistory(), routes })
  // Only the params are used: the jump goes to ReaderRead whatever else the payload says.
  const goTo = ({ params }: GotoReaderPayload) => router.push({ name: 'ReaderRead', params })
  bus.on('gotoReaderEvent', goTo)
  await router.push({ name: 'ReaderRead', params: { bookId: 12, articleId } })
  const app = mount(RouterView, { attachTo: document.body, global: { plugins: [router] } })
  // The bus outlives the test, so a listener left on it would send later jumps to an old router as
  // well.
  onTestFinished(async () => {
    bus.off('gotoReaderEvent', goTo)
    app.unmount()
    await new Promise(resolve => setTimeout(resolve, 100)) // the last report arrives before the sign-in is forgotten
  })
  await whenReady(articleId)
  return router
}
/**
 * Compares all three values at once, so an old article that is still ready doesn't pass for the
 * new one.
 */
const whenReady = (articleId: number) =>
  vi.waitFor(
    () =>
      expect([store.articleInfo.id, articleReady.value, cardsReady.value]).toEqual([articleId, true, true]),
    patiently,
  )
const getText = () => document.getElementById('text-wrap')!
const getTop = (element: Element) => Math.round(element.getBoundingClientRect().top)
/**
 * Matches the whole text of a heading. The assertion hides a miss, which then shows only where the
 * result is used.
 */
const findHeading = (text: string) =>
  [...getText().querySelectorAll('h1, h2, h3')].find(heading => heading.textContent === text)!

beforeEach(async () => {
  localStorage.clear()
  await onServer(server => server.signIn('lin'))
  await useUserStore().fetchUserInfo()
  store.setBookInfo((await getBookContents(12)).data)
  // Instant, since a smooth scroll could still be running when the test begins.
  scrollTo({ top: 0, behavior: 'instant' })
})

test('the catalogue opens where one reads, and leads to headings here and in other articles', async () => {
  const router = await open(Catalogue, 1232)
  const place = page.getByRole('button', { name: '3.2　栈的顺序存储' })
  await expect.element(place).toHaveAttribute('aria-current')
  // The current entry has to lie within the upper half, the part of the window that the tool takes
  // up.
  expect(place.element().getBoundingClientRect().bottom).toBeLessThan(innerHeight / 2)

  // the one tapped last counts
  await page.getByRole('button', { name: '用C语言描述' }).click()
  // The jump to the first heading may still be running here; the text has to come to rest with
  // this heading 80 pixels below the window's top.
  await page.getByRole('button', { name: '栈满与扩容' }).click()
  await expect.poll(() => getTop(findHeading('栈满与扩容')), patiently).toBe(80)

  await page.getByRole('button', { name: '循环队列' }).click()
  await whenReady(1234)
  // The anchor in the address is the id of the heading in the newly opened article.
  expect(router.currentRoute.value.params.anchor).toBe(findHeading('循环队列').id)
  await page.getByRole('button', { name: '第四章　树与二叉树', exact: true }).click()
  await whenReady(1240)
  await expect.element(page.getByRole('button', { name: '4.2　二叉树的遍历' })).toBeVisible()
})

test('a hit lights up in the text for three seconds', async () => {
  await open(SearchBook, 1232)
  // Kept to prove at the end that the marks leave no trace in the markup.
  const html = getText().innerHTML
  await page.getByPlaceholder('搜索内容').fill('数组')
  await userEvent.keyboard('{Enter}')
  const hit = page.getByRole('button', { name: '让它们共用一个数组' })
  await expect.element(hit).toBeVisible()

  // Only these two timers are faked, and only from here on: the loading and searching above needed
  // real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  hit.element().dispatchEvent(new MouseEvent('click'))
  vi.advanceTimersByTime(500)
  const marks = [...getText().querySelectorAll<HTMLElement>('.mark-bg')]
  // Several places may be marked; the chosen one is told by a background of its own.
  const chosen = marks.filter(mark => mark.style.background)
  expect(chosen).toHaveLength(1)
  expect(getTop(chosen[0]!)).toBe(80)
  // The range runs from the start of the block to the mark, so its text is what precedes the hit.
  // It has to end in 让它们共用一个, which tells this 数组 from others in the same block.
  const before = document.createRange()
  before.setStart(chosen[0]!.closest('[data-block-id]')!, 0)
  before.setEndBefore(chosen[0]!)
  expect(before.toString()).toMatch(/让它们共用一个$/)
  // With the 500 milliseconds above, 3500 have passed since the click, and the mark has to be
  // gone.
  vi.advanceTimersByTime(3000)
  expect(getText().innerHTML).toBe(html)
})

test('a hit in a closed fold of another article lights up there', async () => {
  await onServer(({ db, answer }) => {
    const htmlBody = `<div class="content-collapse-container" data-block-id="fold"><div class="cc-label">证明</div>
      <div class="content-collapse" style="display: none"><p>得四十二</p><div class="cc-collapse">收起</div></div></div>`
    db.articleChanges[1231] = { htmlBody }
    const items = [{ blockId: 'fold', fragment: '得<em>四十二</em>' }]
    answer('/book/search', [{ articleId: 1231, name: '3.1', count: 1, items }])
  })
  await open(SearchBook, 1232)
  await page.getByPlaceholder('搜索内容').fill('四十二')
  await userEvent.keyboard('{Enter}')
  await page.getByRole('button', { name: '得四十二' }).click()
  await expect
    .poll(() => getText().querySelector<HTMLElement>('.mark-bg')?.style.background, patiently)
    .toBeTruthy()
  // An element inside a fold with display: none has no client rects, so a single one shows that
  // the fold was opened.
  expect(getText().querySelector('.mark-bg')!.getClientRects()).toHaveLength(1)
})

test('excerpts show no tags, wherever they were cut out of HTML, and plain ones keep their signs', async () => {
  await onServer(({ answer }) => {
    // Cuts of four kinds: a closing tag without its opening, an opening one without its end,
    // several nested ones, and text whose signs only look like tags. In the last, i<n and
    // vector<int> stay, while the em around the hit goes.
    const excerpts = [
      '由两部分组成</p>',
      '<span class="a">一个<em>顺序栈</em>',
      '<table id="b"><thead><tr><th><em>栈</em>顶',
      '若 i<n，用 vector<int> 作<em>栈</em>',
    ]
    const items = excerpts.map(fragment => ({ blockId: 'a', fragment }))
    answer('/book/search', [{ articleId: 1232, name: '', count: 3, items }])
  })
  await open(SearchBook, 1232)
  await page.getByPlaceholder('搜索内容').fill('栈')
  await userEvent.keyboard('{Enter}')
  await expect
    .poll(() => [...document.querySelectorAll('.fragment')].map(({ textContent }) => textContent))
    .toEqual(['由两部分组成', '一个顺序栈', '栈顶', '若 i<n，用 vector<int> 作栈'])
})

test('only the latest search counts, and long ones aren’t sent', async () => {
  await open(SearchBook, 1232)
  const search = async (words: string) => {
    await page.getByPlaceholder('搜索内容').fill(words)
    await userEvent.keyboard('{Enter}')
  }
  // The release function is kept on the server object, because a later call of onServer has to
  // find it there.
  await onServer(server => void Object.assign(server, { release: server.hold('/book/search') }))
  // The answer for 栈 is held back until 没有的词 has been answered, so it arrives late and must not
  // replace the newer result.
  await search('栈')
  await search('没有的词')
  await expect.element(page.getByText('没有搜索结果～')).toBeVisible()
  await onServer(server => (server as unknown as { release: () => void }).release())
  await search('字'.repeat(50))
  await expect.element(page.getByText('没有搜索结果～')).toBeVisible()

  // One character over the limit: the notice appears, and the words don't enter the list below.
  await search('字'.repeat(51))
  await expect.element(page.getByText('限50字以内')).toBeVisible()
  // The latest search stands first. 栈 is missing, as a newer search overtook it before its answer
  // came.
  const list = [...document.querySelectorAll('.results li')].map(entry => entry.textContent)
  expect(list).toEqual(['字'.repeat(50), '没有的词'])
})

test('printed pages are found in the open article and in other chapters', async () => {
  await page.viewport(390, 400)
  const router = await open(SkipPage, 1232)
  const field = page.getByRole('spinbutton')
  const jumpTo = async (number: number) => {
    await field.click() // the page in view gives way to what is typed
    await userEvent.keyboard(`${number}{Enter}`)
  }
  const getMarkerTop = () => getTop(getText().querySelector('.ebook-page')!)

  await jumpTo(15) // begins where the article's first page ends
  await expect.poll(getMarkerTop).toBe(80)
  await expect.element(field).toHaveValue(15)
  // Page 17 isn't in this article, so the notice appears and the field falls back to 15, the page
  // in view.
  await jumpTo(17)
  await expect.element(page.getByText('第17页不在本节，请看本章其他小节')).toBeVisible()
  await expect.element(field).toHaveValue(15)
  // Page 14 comes before the first marker, so jumping to it leads to the top of the article.
  await jumpTo(14)
  await expect.poll(() => scrollY).toBe(0)

  // A page that the book doesn't have leaves the open article alone, whereas page 20 below leads
  // to article 1240.
  await jumpTo(30)
  await expect.element(page.getByText('本书没有第30页')).toBeVisible()
  expect(router.currentRoute.value.params.articleId).toBe('1232')
  await jumpTo(20)
  await whenReady(1240)
  await expect.element(field).toHaveValue(20)
  const pause = () => new Promise(resolve => setTimeout(resolve, 200))
  await pause() // the text stands where the jump leads

  // who has read on stays there when the text is written anew
  store.setRefreshArticlePage(true)
  // Waits first until the old text is given up; otherwise whenReady could pass at once on the
  // state before the rewrite.
  await expect.poll(() => articleReady.value).toBe(false)
  await whenReady(1240)
  scrollTo({ top: 60, behavior: 'instant' })
  // Leaves time for a late jump, which would move the text away from 60.
  await pause()
  expect(scrollY).toBe(60)
})

test('the buttons beside it lead on by a screen or an article, also in one that was read to its end', async () => {
  await page.viewport(390, 800)
  // Article 1211 counts as read to its end, yet has to open at its top, as the disabled 上一屏 shows
  // below.
  await logBookStudy({ articleId: 1211, percent: 100 })
  await open(SkipPage, 1210)
  const press = (name: string) => page.getByTitle(name).click()
  await expect.element(page.getByTitle('上一篇')).toBeDisabled()
  await press('下一篇')
  await whenReady(1211)
  await expect.element(page.getByTitle('上一屏')).toBeDisabled()
  await press('下一屏')
  // In a window of 800 pixels a screen forward is 680, so 120 pixels of the old view stay visible.
  await expect.poll(() => scrollY).toBe(680)
  await press('上一屏')
  await expect.poll(() => scrollY).toBe(0)
})
