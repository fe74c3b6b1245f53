import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { missOnce } from './setup/missOnce.ts'
import { desktop, server, visit } from './setup/visit.ts'

test('a reader asks about the book, and has one passage after another explained', async () => {
  const page = await visit('/index.html#/reader/12/read/1231', { as: 'lin', device: desktop })
  await page.getByRole('button', { name: 'AI助手' }).click()
  const chat = page.frameLocator('iframe[title="AI助手"]')
  await chat.getByText('欢迎使用问书智能体').waitFor()
  await chat.getByRole('textbox').fill('栈和队列到底差在哪？')
  await chat.getByRole('textbox').press('Enter')
  await chat.getByText('像食堂排队').waitFor()
  // The emphasis in the answer has to arrive as elements, not as asterisks in the text.
  expect(await chat.locator('strong').allInnerTexts()).toEqual(['栈', '队列'])

  // The reader's page speaks to the frame by messages. Sent in one go, the last passage takes the
  // place of the one still waiting, so the first and the third are explained and the second is
  // dropped.
  await page.evaluate(() => {
    const frame = document.querySelector<HTMLIFrameElement>('iframe[title="AI助手"]')!
    const explain = (selectedText: string) =>
      frame.contentWindow!.postMessage({ type: 'READER_LOOKUP_INIT', selectedText, context: '线性表' }, '*')
    for (const text of ['出栈', '被跳过的', '先进先出']) explain(text) // the second comes while the first is answered
  })
  // The last answer is awaited first; a count taken earlier would be 0 even if the second passage
  // were still to come.
  await chat.getByText('先来的先走').waitFor()
  expect(await chat.getByText('被跳过的').count()).toBe(0)

  const field = chat.getByRole('textbox')
  // Words not sent yet show that a new chat empties the field as well as the conversation.
  await field.fill('还没问')
  await page.evaluate(() =>
    document
      .querySelector<HTMLIFrameElement>('iframe[title="AI助手"]')!
      .contentWindow!.postMessage({ type: 'NEW_CHAT' }, '*'),
  )
  // `inputValue` is read once without waiting, so the old answer has to be gone before it.
  await chat.getByText('先来的先走').waitFor({ state: 'detached' })
  expect(await field.inputValue()).toBe('')
})

test('an assistant that a bad line has kept back says so, and comes at the next try', async () => {
  // The pattern fits the script in the assistant's assets, not its HTML page, so the frame itself
  // opens while its program is missing.
  const prepare = missOnce(/ai-chat\/assets\/index-.+js/)
  const page = await visit('/m/index.html#/reader/12/read/1231', { as: 'lin', prepare })
  await page.getByTitle('AI助手').click()
  const chat = page.frameLocator('iframe[title="AI助手"]')
  await chat.getByRole('button', { name: '重新加载' }).click()
  await chat.getByText('欢迎使用问书智能体').waitFor()
})

test('a teacher has a document proofread, gets two links, and finds the talk again', async () => {
  const page = await visit('/ai-chat/index.html#/lumex/ai-chat', { as: 'wang', device: desktop })
  expect(await page.title()).toBe('智能审校 - AI智能助手')
  // The wait for the chooser begins before the click, else its event could pass unheard. The empty
  // type leaves the page the name to judge by, and the default content merely makes the file not
  // empty.
  const upload = async (name: string, content = 'PK') => {
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '添加附件' }).click()
    await (await chooser).setFiles({ name, mimeType: '', buffer: Buffer.from(content) })
  }
  await upload('讲义.pdf')
  await page.getByText('仅支持 .docx 格式的文件').waitFor()
  await upload('空.docx', '')
  await page.getByText('文件是空的，请重新选择').waitFor()
  // The refusal holds for one upload, so the one after it reaches the server normally.
  server.fail('/server/upload', 401)
  await upload('第四章讲义.docx')
  await page.getByText('登录已失效，请在教材平台重新登录后再上传').waitFor()
  // The server stores the file at once, but its answer waits until `store()` is called; meanwhile
  // the page must treat the upload as unfinished.
  const store = server.hold('/server/upload')
  // A space, "#", "%" and "?" have meanings in addresses; the name must still come back unchanged
  // from the history further down.
  const name = '第四章 C#讲义_改了50%?.docx'
  await upload(name)
  await page.getByRole('textbox', { name: '输入你的问题吧' }).fill('请改正错别字')
  await page.getByRole('textbox', { name: '输入你的问题吧' }).press('Enter')
  await page.getByText('文档正在上传，请稍后再发送').waitFor()
  store()
  await page.getByText('文件上传成功').waitFor()
  // The question isn't typed again: the refused attempt must have left it in the field.
  await page.getByRole('button', { name: '发送' }).click()
  await page.getByRole('link', { name: '第三章讲义_定稿.docx' }).waitFor()
  expect(await page.getByRole('link', { name: '第三章讲义_批注.docx' }).getAttribute('target')).toBe('_blank')

  await page.getByRole('button', { name: '新建对话' }).click()
  await page.getByText('欢迎使用智能审校').waitFor()
  await page.getByRole('textbox', { name: '搜索历史记录' }).fill('请改正')
  // The conversation just held stands last in `chats`; its id is needed to plan for its own paths.
  const { id } = server.db.chats.at(-1)!
  // Holding back the old messages gives time to send a question before the conversation is there.
  // The question must stay in the field, since it is sent further down without being typed again.
  const release = server.hold(`/session/${id}/messages`)
  await page.getByRole('button', { name: /^请改正错别字/ }).click()
  const question = page.getByRole('textbox', { name: '输入你的问题吧' })
  await question.fill('再看一遍')
  await question.press('Enter') // too early: what it follows isn't there yet
  release()
  await page.getByRole('link', { name: '第三章讲义_定稿.docx' }).waitFor()
  await page.getByText('WORD 文档', { exact: true }).locator('..').getByTitle(name, { exact: true }).waitFor()

  // This meets the question kept from the early attempt.
  server.fail('/chat/completions', 429)
  await page.getByRole('button', { name: '发送' }).click()
  await page.getByText('您提问太频繁，请稍后再试').waitFor()

  // Status 0 carries the call out and then cuts the connection. The page has to report a failure
  // and yet show the list as the server has it, where the search for "请改正" now finds nothing.
  server.fail(`/session/delete/${id}`, 0) // it is deleted, but nobody hears of it
  await page.getByRole('button', { name: '删除对话' }).click()
  await page.getByRole('button', { name: '确认删除' }).click()
  await page.getByText('删除对话失败，请重试').waitFor()
  await page.getByText('未找到相关记录').waitFor()
  await page.getByRole('button', { name: '收起文档管理' }).click()
  await page.setViewportSize({ width: 390, height: 844 }) // the list lies over the conversation now
  await page.getByRole('textbox', { name: '搜索历史记录' }).fill('')
  // Choosing a conversation must close the list, which would otherwise go on covering it.
  await page.getByRole('button', { name: /^第三章/ }).click()
  await page.getByText('历史对话').waitFor({ state: 'detached' })
})

test('what stands on the assistant’s page goes to nobody else who has signed in meanwhile', async () => {
  const page = await visit('/index.html', { as: 'wang', device: desktop })
  // The second page shares this browser's storage, so the first has to have noted its user there
  // before the other opens.
  await page.waitForFunction(() => localStorage.getItem('userInfo')?.includes('wang'))
  const chat = await page.context().newPage()
  await chat.goto(`${server.origin}/ai-chat/index.html#/lumex/ai-chat`)
  const talk = chat.getByRole('button', { name: '第三章讲义审校' })
  await talk.waitFor()
  // This changes whom the server takes the caller for. Reloading the first page lets it find out,
  // while the assistant's page, which isn't reloaded, has to notice by itself.
  server.signIn('lin')
  await page.reload()
  await chat.getByText('现在登录的是另一个账号').waitFor()

  // The count from before proves that the question was refused and not stored under the other
  // person's name.
  const { length } = server.db.chats
  await chat.getByRole('textbox', { name: '输入你的问题吧' }).fill('请改正错别字')
  await chat.getByRole('button', { name: '发送' }).click()
  await chat.getByText('请求失败，请稍后再试').waitFor()
  expect(server.db.chats).toHaveLength(length)
  await chat.getByRole('button', { name: '重新加载' }).click()
  await talk.waitFor({ state: 'detached' })
})

test('what phones fetch of the assistant ahead of its use is the assistant alone', async () => {
  const manifest = await (await fetch(`${server.origin}/ai-chat/manifest.json`)).text()
  expect(manifest).toContain('index.html')
  expect(manifest).not.toMatch(/native|capacitor/) // the scanner alone weighs more than all the rest
})

test('an old phone’s browser, which knows less of the language, shows the assistant too', async () => {
  // The script runs before those of the page, so the assistant meets a browser without these
  // functions from its first line on.
  const prepare = (page: Page) =>
    page.addInitScript({ content: 'delete Array.prototype.at; delete Object.hasOwn; delete URL.canParse' })
  const page = await visit('/ai-chat/index.html#/lumex/ai-chat?isEmbed=1', { as: 'lin', prepare })
  // The planned answer holds a picture from a foreign address in Markdown. It has to appear as a
  // link named by the picture's text, here "栈".
  server.answer('/chat/completions', {
    content: [{ type: 'text', text: '如图：![栈](https://foreign.test/a.png)' }],
  })
  await page.getByRole('textbox').fill('什么是栈？')
  await page.getByRole('textbox').press('Enter')
  await page.getByRole('link', { name: '栈' }).waitFor()
})
