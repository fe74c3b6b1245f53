/**
 * From the tap on a paper's card in a long article until its first question can be read, on an old phone:
 * `npx tsx bench/textCard.ts [runs]`. Production build; `oldPhone.ts` says beside what the times stand.
 */
import type { Page } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { LONG_ARTICLE } from '../stand-in/seed/books/readTextbook.ts'
import { lookUp } from '../stand-in/seed/findPassage.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { startOldPhone } from './oldPhone.ts'

const READING_MS = 5000
const write = (text: string) => ({ html: `<p>${text}</p>`, raw: text })
const question = {
  questionType: '单选题',
  title: write('下列说法正确的是？'),
  questionOptions: [...'ABCD'].map((code, id) => ({ id, code, content: write(`说法${code}`) })),
}
const questions = [1, 2, 3].map(questionId => ({ ...question, questionId }))
const sheet = { id: 1, answers: [], canRedo: true, paper: { questionGroups: [{ id: 1, questions }] } }
/**
 * Hangs on the fourth block of the article, so the article needs at least four. The attributes are
 * a JSON string within the record, not an object.
 */
const card = {
  name: '随文提问',
  blockId: lookUp(LONG_ARTICLE).blocks[3]!.id,
  fromType: 'fromBook',
  attributes: JSON.stringify({ type: 'paper', name: '随文提问', resourceid: 1 }),
}

buildWhenChanged()
const platform = await startStandIn()
platform.signIn('lin')
const phone = await startOldPhone(platform.origin)
console.table(await phone.compare(Number(process.argv[2] ?? 5), () => phone.visit(openCard)))
await phone.close()
await platform.close()

async function openCard(page: Page) {
  platform.answer('/book/text/resources', [{ articleId: LONG_ARTICLE, items: [card] }])
  await page.goto(`${phone.origin}/m/index.html#/reader/12/read/${LONG_ARTICLE}`)
  // Playwright refuses to click when a locator matches several elements, so the page may show just
  // one such button; the single card above sees to that.
  const button = page.locator('.task-component').getByRole('button')
  await button.waitFor()
  await page.waitForTimeout(READING_MS)
  platform.answer('/exam/MyAnswerResult', sheet)
  await page.evaluate(() => {
    const times = { tappedAt: 0, readableAt: 0 }
    Object.assign(window, { times })
    addEventListener('click', ({ timeStamp }) => (times.tappedAt = timeStamp), { capture: true, once: true })
    new MutationObserver((_, observer) => {
      if (!document.querySelector('.question')) return
      observer.disconnect()
      requestAnimationFrame(() => setTimeout(() => (times.readableAt = performance.now()))) // painted
    }).observe(document, { childList: true, subtree: true })
  })
  await button.click()
  const times = await page.waitForFunction(() => {
    const { times } = window as unknown as { times: Record<'tappedAt' | 'readableAt', number> }
    // Still 0 before the paint, which keeps the wait going; afterwards the object itself ends it
    // and brings both times along.
    return times.readableAt && times
  })
  const { tappedAt, readableAt } = (await times.jsonValue()) as Record<'tappedAt' | 'readableAt', number>
  return { 'First question after the tap (goal: 1)': readableAt - tappedAt }
}
