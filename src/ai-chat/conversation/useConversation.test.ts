/*
 * Runs useConversation against the test server, from opening a conversation through streamed
 * answers to reloading stored ones. Every test takes its own instance from open(), after
 * beforeEach has set the service address and signed a user in. Requests are held, failed or
 * replaced, so that states which depend on timing come up reliably.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { settings } from '@/service/settings'
import { useConversation } from './useConversation'

beforeEach(() => {
  settings.aiServiceBaseUrl = `${server.origin}/`
  server.signIn('wang')
})
const open = () => {
  const onRename = vi.fn()
  return { ...useConversation({ getModelConfigId: () => undefined, onRename }), onRename }
}
/**
 * Documents have no content and are listed by file name; an answer that is still empty stays as
 * ''.
 */
const listTexts = ({ talk }: ReturnType<typeof open>) =>
  talk.value.messages.map(({ content, fileName }) => content ?? fileName)

test('two quick questions stand in one conversation', async () => {
  const chat = open()
  const release = server.hold('/session/create')
  const opening = chat.openSession()
  const asking = chat.ask('什么是栈？')
  // ask adds its stream before it first awaits, so isGenerating is already true here and this call
  // returns without adding a message.
  await chat.ask('再问一次') // an answer is on its way
  release()
  await Promise.all([opening, asking])
  // openSession and the first ask share one pending promise; a second creation would raise this
  // count.
  expect(server.db.chats.filter(({ userId }) => userId === 7)).toHaveLength(3)
  expect(listTexts(chat)).toEqual(['什么是栈？', expect.stringContaining('最后放进去的元素最先出来')])
})

test('a question can be stopped before its conversation has come', async () => {
  const chat = open()
  const release = server.hold('/session/create')
  const asking = chat.ask('什么是栈？')
  chat.stop()
  // stop removes the stream at once, while ask still waits for the session. sendMessage then gets
  // an aborted signal and returns quietly, which leaves the answer empty.
  expect(chat.isGenerating.value).toBe(false)
  release()
  await asking
  expect(listTexts(chat)).toEqual(['什么是栈？', ''])
})

test('an answer goes on in the conversation that was left, and can be seen and stopped there', async () => {
  const chat = open()
  const asking = chat.ask('栈和队列有什么不同？')
  // The first piece must be on show before the conversation is left, or the answer wouldn't be
  // halfway.
  await vi.waitFor(() => expect(listTexts(chat)[1]).toContain('差别'))
  const { sessionId } = chat.talk.value
  await chat.openTalk(1)
  expect(listTexts(chat)[0]).toBe('第三章讲义_初稿.docx')
  expect(chat.isGenerating.value).toBe(false)
  const other = chat.ask('谢谢')
  // openTalk finds the running stream and shows its own talk object again instead of loading it,
  // so stop reaches that answer.
  await chat.openTalk(sessionId)
  expect(chat.isGenerating.value).toBe(true)
  chat.stop()
  await asking
  expect(listTexts(chat)[1]).not.toContain('可以对照着看')
  await other
  expect(chat.onRename).toHaveBeenCalledExactlyOnceWith(sessionId, '栈和队列有什么不同？')
})

test.each([
  [401, '请先登录，再来提问'],
  [429, '您提问太频繁，请稍后再试'],
  [500, '请求失败，请稍后再试'],
] as const)('a refusal with %i stands in place of the answer', async (status, text) => {
  const chat = open()
  server.fail('/chat/completions', status)
  await chat.ask('什么是栈？')
  expect(listTexts(chat)[1]).toBe(text)
})

test('a page in place of the service is no answer', async () => {
  const chat = open()
  // Opened beforehand, so that the single mocked fetch goes to the question and not to creating
  // the session.
  await chat.openSession()
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('<!doctype html>'))
  await chat.ask('什么是栈？')
  expect(listTexts(chat)[1]).toBe('请求失败，请稍后再试')
})

test('what the service leaves empty spoils neither an answer nor a stored conversation', async () => {
  const chat = open()
  await chat.openSession()
  const lines = [
    { content: null, sessionName: null },
    { content: [null, { type: 'text' }, { type: 'text', text: null }, { type: 'text', text: '栈' }] },
    null,
    { content: [{ type: 'text', text: '后进先出' }] },
  ]
  const answer = (body: string) => vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response(body))
  answer(lines.map(line => JSON.stringify(line)).join('\n'))
  await chat.ask('什么是栈？')
  expect(listTexts(chat)[1]).toBe('栈后进先出')

  // A missing role counts as user, an entry that is no string is shown as 文件, and the "#" stays in
  // the name because only "?" ends it.
  answer(
    JSON.stringify([
      { id: 1, role: null, content: '你好', docList: null },
      { id: 2, content: null, docList: [{}, '/files/C#讲义.docx?until=9'] },
    ]),
  )
  await chat.openTalk(1)
  expect(chat.talk.value).toMatchObject({
    messages: [{ role: 'user', content: '你好' }, { fileName: '文件' }, { fileName: 'C#讲义.docx' }],
  })
})

test('a conversation that cannot be loaded is not an empty one', async () => {
  const chat = open()
  server.fail('/session/1/messages', 500)
  await chat.openTalk(1)
  expect(chat.talk.value).toMatchObject({ hasFailed: true, isLoading: false })
})
