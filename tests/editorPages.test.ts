/*
 * Plays the part of the editor around the upload page and the formula page, and checks what the
 * two tell it. Before each test a blank desktop page is opened, and openPage puts the address
 * under test into an iframe there. Messages from the frame are collected in a list on the outer
 * window, which the tests read through listen. The outer page and the frame share an origin, so a
 * test can also change the localStorage that the upload page uses.
 */
import type { Page } from 'playwright'
import { beforeEach, expect, test } from 'vitest'
import { desktop, visit } from './setup/visit.ts'

let page: Page
beforeEach(async () => {
  page = await visit('/favicon.ico', { device: desktop })
})

type Message = { dialogAction: string; requestId?: string; content?: string; file?: { name: string } }

/** Frames a page as an editor would, answers its calls for uploads, and gives what it has said. */
async function openPage(address: string) {
  // The function runs in the browser and can't see the variables of the test, so the address goes
  // in as an argument.
  await page.evaluate(address => {
    const heard: Message[] = []
    const frame = Object.assign(document.createElement('iframe'), { src: address })
    frame.style.cssText = 'width: 100%; height: 700px'
    document.body.replaceChildren(frame)
    // The handler below pushes into this same array, so listen gets what has been heard up to the
    // moment it is called.
    Object.assign(window, { heard })
    window.onmessage = ({ data, source }: MessageEvent<Message>) => {
      if (data.dialogAction) heard.push(data) // the formula field talks to its own kind
      const answer = (message: object) => (source as Window).postMessage(message, '*')
      if (data.dialogAction === 'getEditorId')
        answer({ dialogAction: 'editorIdResponse', editorId: 'answer-1' })
      if (data.dialogAction !== 'uploadFile') return
      const { requestId, file } = data
      // The name alone decides: 坏.pdf is refused, any other file succeeds. The requestId goes back
      // with either answer, to tell which upload is meant.
      if (file!.name === '坏.pdf') answer({ dialogAction: 'uploadError', requestId, error: '服务器忙' })
      else
        answer({
          dialogAction: 'uploadSuccess',
          requestId,
          url: 'https://files.test/1',
          data: { key: file!.name },
        })
    }
  }, address)
  const frame = page.frameLocator('iframe')
  const listen = () => page.evaluate(() => (window as unknown as { heard: Message[] }).heard)
  return { frame, listen }
}

test('the upload page keeps the list of the editor that opened it, and says which files failed', async () => {
  const { frame, listen } = await openPage('/editor/plugins/ebookfileupload/index.html')
  const choose = async (...names: string[]) => {
    // Waiting starts before the click and is awaited after it; begun later, it could miss the
    // chooser.
    const chooser = page.waitForEvent('filechooser')
    await frame.getByRole('button', { name: '浏览文件' }).click()
    await (await chooser).setFiles(names.map(name => ({ name, mimeType: '', buffer: Buffer.from('1') })))
    await frame.getByRole('button', { name: '开始上传' }).click()
  }
  await choose('片.mov')
  await frame.getByText('不支持 mov 格式文件，请压缩成zip后上传！').waitFor()
  await choose('甲.pdf', '坏.pdf')
  await frame.getByText('服务器忙').waitFor()
  await choose('甲.pdf')
  await frame.getByText('文件 "甲.pdf" 已经上传过了，请勿重复上传').waitFor()
  // Of four choices one counts: the mov is refused for its format, 坏.pdf fails, and the second
  // 甲.pdf is a duplicate.
  expect(await frame.getByRole('listitem').count()).toBe(1)
  expect((await listen()).filter(({ dialogAction }) => dialogAction === 'fileUploaded')).toHaveLength(1)

  // the editor has put another file into its list meanwhile
  await page.evaluate(() => {
    // The key ends in the editorId that openPage answers with. This list replaces the stored one,
    // so 甲.pdf is no longer in it and the next upload makes two entries, not three.
    const listed = [{ fileKey: '1', fileName: '编辑器.pdf' }]
    localStorage.setItem('uploadedFiles_answer-1', JSON.stringify(listed))
  })
  await choose('乙.pdf')
  await expect.poll(() => frame.getByRole('listitem').allTextContents()).toHaveLength(2)
  expect(await page.evaluate(() => localStorage.getItem('uploadedFiles_answer-1'))).toMatch(/编辑器.*乙.pdf/)
})

test('a formula comes into the text as a picture that can be opened again', async () => {
  // The formula is escaped twice. Reading the query undoes one layer and leaves %5Cfrac{a%7D{b%7D,
  // which the page has to decode once more.
  const { frame, listen } = await openPage(
    `/editor/plugins/ebookformula/index.html?c=${encodeURIComponent('%5Cfrac{a%7D{b%7D')}`,
  )
  const text = frame.getByRole('textbox', { name: 'LaTeX', exact: true })
  await expect.poll(() => text.inputValue()).toBe('\\frac{a}{b}')
  await expect
    .poll(() => frame.getByAltText('预览').evaluate(image => (image as HTMLImageElement).naturalWidth))
    .toBeGreaterThan(0)
  await text.fill('x^{2}')
  await frame.getByRole('button', { name: '确定' }).last().click()
  await expect
    .poll(async () => (await listen()).map(({ dialogAction }) => dialogAction))
    .toEqual(['insertContent', 'close'])
  // The closing brace stays escaped as %7D in the attribute, the form in which the test above
  // hands a formula in.
  expect((await listen())[0]!.content).toContain('data-latex="x^{2%7D"')
})

test('phones get keys for formulas, within the page', async () => {
  // openPage works on the shared variable, so the new page must be put there first.
  page = await visit('/favicon.ico')
  const { frame } = await openPage('/editor/plugins/ebookformula/index.html')
  await frame.locator('math-field').click()
  await frame.getByLabel('7', { exact: true }).first().click()
  await frame.getByRole('button', { name: '复制到LaTeX' }).click()
  expect(await frame.getByRole('textbox', { name: 'LaTeX', exact: true }).inputValue()).toBe('7')
})
