/*
 * Goes through the reader's and the teacher's main tasks with key presses, and checks where the
 * focus stands after each. readFocus turns the focused element into words, reach presses Tab until
 * the wanted words come up, and press adds Enter. On the way reach also checks that the focus
 * never got behind an open dialog. Most tests end by asking whether the focus is back where the
 * user left off. Dialogs are counted between steps, because the next Tab must start from the right
 * one.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { DEMO_PASSWORD } from '../stand-in/seed/accounts.ts'
import { desktop, visit } from './setup/visit.ts'

const readFocus = (page: Page) =>
  page.evaluate(() => {
    // The name is taken from the aria-label, else from the first label of a field, else from the
    // element's own text.
    const element = document.activeElement!
    // The last one in the document is taken for the topmost when several are open.
    const dialog = [...document.querySelectorAll('[aria-modal="true"]')].at(-1)
    const isFree = !dialog || dialog.contains(element) || !element.closest('#q-app') // such as the captcha
    const [label] = (element as HTMLInputElement).labels ?? []
    const words = element.getAttribute('aria-label') ?? label?.textContent
    return isFree ? (words ?? element.textContent).trim() : 'behind the dialog'
  })

/** Presses Tab until it gets to what has these words. */
async function reach(page: Page, words: string) {
  const passed: string[] = []
  // Gives up after 80 presses, so words that can't be reached fail the check below instead of
  // looping for ever.
  while (passed.length < 80 && !passed.at(-1)?.startsWith(words)) {
    await page.keyboard.press('Tab')
    passed.push(await readFocus(page))
  }
  expect(passed.at(-1)).toContain(words)
  // Looks at the whole way, not only its end: a single stop behind the dialog fails the test.
  expect(passed).not.toContain('behind the dialog')
}
async function press(page: Page, words: string) {
  await reach(page, words)
  await page.keyboard.press('Enter')
}

/**
 * Gives back the poll itself, so callers add the matcher and await it: countDialogs(page).toBe(2)
 * waits until two are open.
 */
const countDialogs = (page: Page) => expect.poll(() => page.getByRole('dialog').count())

test('homework is done with the keyboard alone, which comes back to the list', async () => {
  const page = await visit('/index.html#/reader/12/work', { as: 'lin', device: desktop })
  await page.getByRole('article').filter({ hasText: '3.4课后练习' }).focus()
  await press(page, '去完成')
  await page.getByRole('dialog', { name: '3.4课后练习' }).waitFor()
  for (const [blank, option] of [
    ['1点击答题', 'B.队尾'],
    ['2点击答题', 'A.队头'],
    ['3点击答题', 'C.最先'],
  ] as const) {
    await press(page, blank)
    // The options open in a second dialog above the homework. Without this wait, Tab could still
    // move through the homework.
    await countDialogs(page).toBe(2)
    await press(page, option)
    await countDialogs(page).toBe(1)
  }
  await press(page, '提交')
  await page.getByText('【得分】').first().waitFor()
  await press(page, '关闭')
  await countDialogs(page).toBe(0)
  // The button of the homework that was opened has the focus again, and now reads 查阅 instead of
  // 去完成.
  expect(await readFocus(page)).toBe('查阅')
})

test('a program is written with the keyboard alone: its field keeps the Tab key, and Shift+Tab leads round', async () => {
  const page = await visit('/index.html#/reader/12/work', { as: 'lin', device: desktop })
  const homework = page.getByRole('article').filter({ hasText: '3.2课后练习' })
  await homework.getByRole('button', { name: '去完成' }).press('Enter')
  await page.getByRole('button', { name: '点击作答' }).press('Enter')
  // Here Tab must indent and not move on; the typed word shows that the focus has stayed in the
  // field.
  await page.getByPlaceholder('请输入代码').press('Tab')
  await page.keyboard.type('return')
  // Going backwards from the field leads to 关闭 and then to 保存, so the Enter that follows saves.
  for (const name of ['关闭', '保存']) {
    await page.keyboard.press('Shift+Tab')
    await expect.poll(() => readFocus(page)).toBe(name)
  }
  await page.keyboard.press('Enter')
  await countDialogs(page).toBe(1)
  await page.getByRole('button', { name: '重新作答' }).press('Enter')
  // The four spaces come from the Tab press above and have outlived saving and reopening.
  expect(await page.getByPlaceholder('请输入代码').inputValue()).toBe('    return')
})

test('an exam is taken with the keyboard alone', async () => {
  const page = await visit('/index.html#/reader/12/exam', { as: 'lin', device: desktop })
  await page.getByRole('article').filter({ hasText: '栈的随堂测验' }).focus()
  await press(page, '去完成')
  await press(page, '开始考试')
  await page.getByText('浏览器的“返回”').waitFor()
  for (const option of ['A．表头', 'A．括号匹配', 'C．浏览器']) {
    // Space chooses an option, where Enter is used for buttons.
    await reach(page, option)
    await page.keyboard.press('Space')
  }
  await reach(page, '第一空')
  await page.keyboard.type('栈顶')
  await press(page, '提交')
  // Two questions were left out on purpose, so handing in asks first.
  await page.getByText('剩余2道题未答').waitFor()
  await press(page, '确认')
  await page.getByText('已交卷').waitFor()
  await press(page, '关闭')
  await countDialogs(page).toBe(0)
})

test('a discussion is answered with the keyboard alone', async () => {
  const page = await visit('/index.html#/reader/12/discuss', { as: 'lin', device: desktop })
  await press(page, '点名册该用')
  await press(page, '去完成')
  await reach(page, '讨论内容')
  await page.keyboard.type('我会用单链表：同学转入转出时，不用移动别人。')
  await press(page, '提交')
  await page.getByRole('dialog').getByText('不用移动别人').waitFor()
  await press(page, '关闭')
  await countDialogs(page).toBe(0)
})

test('a teacher grades with the keyboard alone, which comes back to those who wait', async () => {
  const page = await visit('/index.html#/prepare/12/work', { as: 'wang', device: desktop })
  await page.getByText('2人待批').first().waitFor()
  await press(page, '2人待批')
  await page.getByRole('dialog', { name: '批改作业' }).waitFor()
  await page.getByText('批阅', { exact: true }).first().waitFor()
  await press(page, '批阅')
  await page.getByRole('dialog', { name: '批改', exact: true }).getByRole('textbox').first().waitFor()
  await reach(page, '主观题1的分数')
  await page.keyboard.type('40')
  await press(page, '提交')
  await countDialogs(page).toBe(1)
  // The list has the focus again, on the button of the next student and not of the one just
  // graded.
  await expect.poll(() => readFocus(page)).toMatch(/^韩雨薇.*批阅$/) // who is next in the list
})

test('a note in the text is changed with the keyboard alone, which comes back to it', async () => {
  const page = await visit('/index.html#/reader/12/read/1232', { as: 'lin', device: desktop })
  const note = '入栈先移动指针再写入，出栈先取值再移动指针'
  await page.getByRole('button', { name: note }).waitFor()
  await press(page, note)
  await press(page, '修改笔记')
  await page.getByRole('dialog', { name: '修改笔记' }).getByRole('textbox').waitFor()
  // Typed without a Tab before it, so the dialog must have put the focus into its field by itself.
  await page.keyboard.type('！')
  // The same words as two steps above, but now they are on the button that saves, inside the
  // dialog.
  await press(page, '修改笔记')
  await countDialogs(page).toBe(0)
  expect(await readFocus(page)).toContain(note) // or its paragraph, when the marks were drawn anew
})

test.each(['Space', 'PageDown'])('%s reads on, and leaves out no line that bars cover', async key => {
  const device = { viewport: { width: 1366, height: 650 } } // a small laptop
  const page = await visit('/#/reader/14/read/1411', { as: 'lin', device })
  await page.getByRole('button', { name: '播放' }).first().click()
  await page.locator('.audio-bar').waitFor()
  await page.locator('#text-wrap p').first().click()
  // Where the audio bar begins is where the readable text ends; measured before the page moves.
  const lastLine = await page.evaluate(
    () => document.querySelector('.audio-bar')!.getBoundingClientRect().top,
  )
  // Not awaited here: the listener has to be in place before the key is pressed, or the end of
  // scrolling could be missed.
  const scrolled = page.evaluate(
    () => new Promise<number>(done => addEventListener('scrollend', () => done(scrollY), { once: true })),
  )
  await page.keyboard.press(key)
  // Tells where the last readable line stands now. With the bar at 590 and a scroll of 500, that
  // line has come to 90, below the upper bar; a scroll of 530 would put it at 60, under the bar.
  expect(lastLine - (await scrolled)).toBeGreaterThan(75) // the upper bar
})

test('what was selected on one screen isn’t on the next', async () => {
  const page = await visit('/#/room/roomdetails/201/2?semesterId=51', { as: 'wang', device: desktop })
  await page.getByRole('row', { name: '林小满' }).waitFor()
  await page.keyboard.press('Control+a')
  const readSelected = () => page.evaluate(() => String(getSelection()))
  // Makes sure that something was selected, or the empty result at the end would prove nothing.
  expect(await readSelected()).toContain('林小满')
  await page.getByText('学情报告').first().click()
  await page.waitForURL('**report**')
  expect(await readSelected()).toBe('')
})

test('a visitor signs in with the keyboard alone, captcha and all', async () => {
  const page = await visit('/index.html#/shelf', { device: desktop })
  await page.getByRole('dialog', { name: '登录' }).waitFor()
  await press(page, '手机号登录')
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('Enter')
  // Waits for the field to have the focus without a Tab, since the account is typed straight away.
  await page.locator('[placeholder="请输入账号"]:focus').waitFor()
  await page.keyboard.type('lin')
  await page.keyboard.press('Tab')
  await page.keyboard.type(DEMO_PASSWORD)
  await reach(page, '同意服务协议')
  await page.keyboard.press('Space')
  await press(page, '登录')
  await page.getByRole('button', { name: '我不是机器人' }).waitFor()
  await press(page, '我不是机器人')
  await page.waitForURL('**#/personal/mybooks')
})
