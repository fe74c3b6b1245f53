/*
 * Runs the exercises in a real browser, inside a mounted article and against a test server, to see
 * that answers survive leaving, failures, other devices and a change of account. A test usually
 * puts saved answers into the database, opens the article, types or taps, and then polls both the
 * database and the text, as saving happens in the background. Before each test the article number
 * moves on and the user store is filled after signing in. Leaving and opening again without moving
 * that number meets the answers the page still holds.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h, onMounted, onUnmounted, ref } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { areaPorts } from '@/service/areaPorts'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { keepSignedIn } from '@/service/session/pageOwner'
import { useUserStore } from '@/service/state/userStore'
import { hold, onServer } from '../../../tests/setup/onServer'
import useExercises from './useExercises'

const blank = (key: string) => `<span data-scope="fill" id="${key}"></span>`
const choice =
  '<span class="ebook-choice-scope" data-field-id="c"><i data-choice-key="A">甲</i><i data-choice-key="B">乙</i></span>'
/**
 * The 7 is the ticket number that `save` and `readSaved` use. Its answers are keyed a and b by
 * element id, and c by `data-field-id`. The second paragraph has no number and stands for a choice
 * that isn't handed in.
 */
const html = `<p data-fill-id="7">栈${blank('a')}队列${blank('b')}${choice}</p>
<p class="ebook-choice-scope"><i data-choice-key="自测">想一想</i></p>`

/** Answers outlive their text: each test has an article of its own. */
let articleId = 0

/** Opens an article with these exercises. Returns the way to leave it. */
async function open(name = 'ReaderRead') {
  const Article = {
    setup() {
      const text = ref<HTMLElement>()
      const visit = new AbortController()
      const stages = useExercises({ bookId: 12, articleId })
      onMounted(() => {
        text.value!.innerHTML = html
        stages.onText!(text.value!, visit.signal)
      })
      onUnmounted(() => {
        stages.onLeave!()
        visit.abort()
      })
      return () => h('div', { ref: text })
    },
  }
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/', name, component: Article }],
  })
  // The route is settled before mounting, so its name is known when the exercises are set up; the
  // last test depends on that name.
  await router.push('/')
  const host = mount(Article, { attachTo: document.body, global: { plugins: [router] } })
  return () => host.unmount()
}
const find = (key: string) =>
  document.querySelector<HTMLElement>(`[id="${key}"], [data-choice-key="${key}"]`)!
/**
 * Focusing a blank puts the cursor at its start, so typing 更 before 旧 gives 更旧. A blank that has
 * the focus already keeps its cursor: 一 and then 二 before 更新 give 一二更新.
 */
const type = (key: string, text: string) => {
  find(key).focus()
  return userEvent.keyboard(text)
}
const readShown = () => [find('a').textContent, find('b').textContent]

const save = (form: Record<string, string>) =>
  onServer(
    ({ db }, form, articleId) => {
      const entries = Object.entries(form).map(([key, value]) => ({ key, value }))
      db.tickets = [{ ticketId: 7, bookId: 12, articleId, form: entries, userId: 5, time: '' }]
    },
    form,
    articleId,
  )
/**
 * Gives an empty object as long as ticket 7 hasn't been saved, so it can be polled from the start.
 */
const readSaved = () =>
  onServer(({ db }) =>
    Object.fromEntries(
      db.tickets.flatMap(({ ticketId, form }) =>
        ticketId === 7 ? form.map(({ key, value }) => [key, value]) : [],
      ),
    ),
  )

beforeEach(async () => {
  articleId++
  await onServer(server => server.signIn('lin'))
  await useUserStore().fetchUserInfo()
})

test('what is written and chosen is saved, also when the article is left at once, and found again', async () => {
  const leave = await open()
  await type('a', '先进{Enter}后出')
  find('B').click()
  leave()
  // The untouched blank b is saved as well, as an empty text: a save carries the whole form. Enter
  // has become a line break, not a paragraph.
  await expect.poll(readSaved).toEqual({ a: '先进\n后出', b: '', c: 'B' })
  await expect.poll(isNetworkReloadSuppressed).toBe(false)

  await open()
  await expect.poll(readShown).toEqual(['先进\n后出', ''])
  expect(find('B').className).toBe('is-selected')
})

test('who writes before the saved answers have come loses neither the old nor the new ones', async () => {
  await save({ a: '旧甲', b: '旧乙', c: 'A' })
  const release = await hold('/ticket/getbyarticle')
  await open()
  await type('a', '新甲')
  // Long enough for a save to have gone out if it didn't wait for the held answers. Sending the
  // form now would wipe b and c, which the page doesn't know yet.
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(await readSaved()).toEqual({ a: '旧甲', b: '旧乙', c: 'A' })
  await release()
  await expect.poll(readShown).toEqual(['新甲', '旧乙'])
  await expect.poll(readSaved).toEqual({ a: '新甲', b: '旧乙', c: 'A' })
})

test('what is answered on two devices at a time comes together, and shows', async () => {
  await save({ a: '', b: '旧', c: '' })
  await open()
  await expect.poll(readShown).toEqual(['', '旧'])
  await save({ a: '那边写的', b: '旧', c: '' })
  find('B').click()
  await expect.poll(readSaved).toEqual({ a: '那边写的', b: '旧', c: 'B' })
  expect(readShown()).toEqual(['那边写的', '旧'])

  // The write still reaches the database, as the poll below shows, but the page doesn't hear of it
  // and keeps 更旧 for another try.
  await onServer(server => server.fail('/ticket/submit', 0))
  await type('b', '更')
  await expect.poll(readSaved).toMatchObject({ b: '更旧' })
  await save({ a: '那边写的', b: '那边后来写的', c: 'B' })
  dispatchEvent(new Event('online')) // the next try of what is older by now
  // The retry finds b changed to something newer than what it wanted to send, so it gives way and
  // the text shows the newer answer.
  await expect.poll(readShown).toEqual(['那边写的', '那边后来写的'])
  await expect.poll(isNetworkReloadSuppressed).toBe(false)
  expect(await readSaved()).toMatchObject({ b: '那边后来写的' })
  // The same words as in the attempt that gave way, but written anew, so this time they have to
  // replace the other device's answer.
  await userEvent.fill(find('b'), '更旧')
  await expect.poll(readSaved).toMatchObject({ b: '更旧' }) // wanted once more

  await onServer(server => [1, 2, 3, 4, 5].forEach(() => server.fail('/ticket/getbyarticle', 500)))
  find('A').click() // the look alone keeps nobody from it
  await expect.poll(readSaved).toEqual({ a: '那边写的', b: '更旧', c: 'A' })
})

test('answers that couldn’t be saved stand in the text again, and go out when the network is back', async () => {
  await onServer(server => server.fail('/ticket/submit', 500, ''))
  const leave = await open()
  await type('b', '先进先出')
  leave()
  const leaveAgain = await open()
  await expect.poll(readShown).toEqual(['', '先进先出'])
  await expect.poll(isNetworkReloadSuppressed).toBe(true)
  dispatchEvent(new Event('online'))
  await expect.poll(readSaved).toEqual({ a: '', b: '先进先出', c: '' })

  await onServer(server => server.fail('/ticket/submit', 500, ''))
  await type('a', '栈顶')
  leaveAgain()
  dispatchEvent(new Event('online')) // while the save that fails is still under way
  // The event came too early to help the failing save directly, so it has to lead to another try
  // after the failure; hence the longer timeout.
  await expect.poll(readSaved, { timeout: 3000 }).toEqual({ a: '栈顶', b: '先进先出', c: '' })
})

test('answers that a page hadn’t saved when it ended are saved at the next visit, but for what has changed since', async () => {
  // A function, because `openAnew` moves `articleId` on and the key has to follow. The 5 is the
  // writer's user id.
  const getDraftKey = () => `ticket_5_12_${articleId}_7`
  await save({ a: '', b: '旧', c: 'A' })
  const leave = await open()
  await expect.poll(readShown).toEqual(['', '旧'])
  await type('a', '路上写的')
  // Read right after typing and before leaving: the draft has to be on the device by then, without
  // waiting for the server.
  let left = localStorage.getItem(getDraftKey())!
  leave()
  await expect.poll(readSaved).toMatchObject({ a: '路上写的' })
  await expect.poll(() => localStorage.getItem(getDraftKey())).toBe(null)

  // Plays a page that ended before saving: the draft is put back under a new article number,
  // beside whatever the server holds by now.
  async function openAnew(form: Record<string, string>) {
    articleId++ // this page knows the other one's answers
    localStorage.setItem(getDraftKey(), left)
    await save(form)
    return open()
  }
  // The draft was begun on an empty a and on 旧 in b. The server's a is still empty, so the written
  // text goes in; b was only changed elsewhere, so 别处 stays.
  const leaveAgain = await openAnew({ a: '', b: '别处', c: 'A' })
  await expect.poll(readShown).toEqual(['路上写的', '别处'])
  await expect.poll(readSaved).toEqual({ a: '路上写的', b: '别处', c: 'A' })
  leaveAgain()
  // Now a itself has changed from empty to 更新 since the draft was begun, so the draft's text for
  // it is dropped.
  const leaveOnceMore = await openAnew({ a: '更新', b: '别处', c: 'A' })
  await expect.poll(readShown).toEqual(['更新', '别处'])

  await onServer(server => server.fail('/ticket/submit', 0))
  await type('a', '一')
  await expect.poll(readSaved).toMatchObject({ a: '一更新' })
  await type('a', '二')
  left = localStorage.getItem(getDraftKey())!
  leaveOnceMore()
  // The server's 一更新 is the page's own earlier save, whose answer got lost. It mustn't count as a
  // change from elsewhere, or the 二 written after it would be dropped.
  await openAnew({ a: '一更新', b: '别处', c: 'A' }) // which the page never heard
  await expect.poll(readShown).toEqual(['一二更新', '别处'])
})

test('what is written after somebody else has signed in on the device waits there for its writer', async () => {
  const { userInfo } = useUserStore()
  await open()
  // Only the device's signed-in account changes; the user store still names the writer. That is
  // why the draft below lies under user 5, not 30.
  keepSignedIn({ id: 30 })
  await type('a', '先写下')
  await expect.element(page.getByText('现在登录的是另一个账号')).toBeVisible()
  expect(localStorage.getItem(`ticket_5_12_${articleId}_7`)).toContain('先写下')
  keepSignedIn(userInfo)
  dispatchEvent(new Event('online'))
  await expect.poll(readSaved).toMatchObject({ a: '先写下' })
})

test('guests are asked to sign in at a tap, not before, and can answer then', async () => {
  const login = vi.spyOn(areaPorts, 'openLoginDialog').mockReturnValue({ onOk: () => {}, onCancel: () => {} })
  const userStore = useUserStore()
  const { userInfo } = userStore
  userStore.keepUserInfo({})
  await open()
  expect(login).not.toHaveBeenCalled()
  // One tap on a blank and one key press on a choice make the two calls. Neither may open the
  // blank or choose the option.
  find('a').click()
  find('A').focus()
  await userEvent.keyboard('{Enter}')
  expect(login).toHaveBeenCalledTimes(2)
  expect([find('a').isContentEditable, find('A').className]).toEqual([false, ''])

  userStore.keepUserInfo(userInfo)
  await userStore.fetchUserInfo()
  // The article isn't opened again: exercises shown to a guest have to become answerable in place
  // after signing in.
  find('A').click()
  await expect.poll(readSaved).toMatchObject({ c: 'A' })
  login.mockRestore()
})

test('teachers who prepare a lesson can’t change the exercises, but try what nobody hands in', async () => {
  // The route's name is all that differs from the other tests. It closes the numbered exercise,
  // while the choice without a number still reacts.
  await open('PrepareRead')
  find('A').click()
  expect([find('a').isContentEditable, find('A').className]).toEqual([false, ''])
  find('自测').click()
  expect(find('自测').className).toBe('is-selected')
})
