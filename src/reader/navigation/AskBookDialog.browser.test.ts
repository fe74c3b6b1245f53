/*
 * Mounts the assistant's drawer with a frame that reports back what it was told, and checks the
 * messages, their order and the frame's address. Most steps change the drawer's props or the
 * stored token and then compare what was heard since the last comparison. The cases cover repeated
 * passages, hiding and reopening, a switch to the book, a missing or renewed token and a page that
 * can't be loaded.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { useTokenRecord } from '@/service/session/useTokenRecord'
import { settings } from '@/service/settings'
import AskBookDialog from './AskBookDialog.vue'

/** What the assistant in the frame has heard, and how it was opened. */
let heard: string[]
let address: string
/**
 * A message is noted as its type and its field values in order: { type: 'SET_TOKEN', token: 'T' }
 * becomes 'SET_TOKEN T'. Events without a message inside are passed over.
 */
const record = ({ data }: MessageEvent) => {
  if (!data.message) return
  const { type, ...fields } = data.message
  heard.push([type, ...Object.values(fields)].join(' '))
  address = data.address
}

beforeEach(() => {
  heard = []
  localStorage.setItem('token', 'T')
  // another origin than the page's, so that messages arrive only if they are meant for it
  settings.aiChatPage = `${settings.cdnOrigin}/recorder.html`
  addEventListener('message', record)
  onTestFinished(() => removeEventListener('message', record))
})

async function open(props: InstanceType<typeof AskBookDialog>['$props']) {
  const routes = [{ path: '/', name: 'ReaderRead', component: { render: () => null } }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push('/')
  return mount(AskBookDialog, { props: { visible: true, ...props }, global: { plugins: [router] } })
}
/**
 * Polls until the list matches exactly, then empties it, so the next call sees only what came
 * later.
 */
async function hears(...messages: string[]) {
  await expect.poll(() => heard).toEqual(messages)
  heard = []
}
const passage = (selectedText: string) => ({ selectedText, context: '上下文' })
const lookup = { embedScene: 'reader-lookup', readerLookupNonce: 1 } as const

test('the assistant explains each passage once, outlives the network’s return, and falls asleep with its drawer', async () => {
  const drawer = await open({ ...lookup, readerLookupPayload: passage('栈') })
  await hears('SET_TOKEN T', 'READER_LOOKUP_INIT 栈 上下文 解释并翻译')
  expect(address).toBe('#/lumex/ai-chat?isEmbed=true&scene=reader-lookup&_nonce=1')

  // An equal passage in a new object must send nothing: otherwise 栈 would stand before 队列 in the
  // next list.
  await drawer.setProps({ readerLookupPayload: passage('栈') })
  await drawer.setProps({ readerLookupPayload: passage('队列') })
  await hears('SET_TOKEN T', 'READER_LOOKUP_INIT 队列 上下文 解释并翻译')

  await page.getByRole('button', { name: '新对话' }).click()
  await hears('NEW_CHAT')
  expect(isNetworkReloadSuppressed()).toBe(true)
  await drawer.setProps({ visible: false, readerLookupPayload: null })
  await hears('EMBED_SLEEP')
  expect(isNetworkReloadSuppressed()).toBe(false)
  // This passage is the one explained last, yet it is sent again, since the drawer was hidden in
  // between.
  await drawer.setProps({ visible: true, readerLookupPayload: passage('队列') })
  await hears('SET_TOKEN T', 'READER_LOOKUP_INIT 队列 上下文 解释并翻译')
})

test('from a passage it turns to the book, and without a session it gets no token', async () => {
  localStorage.removeItem('token')
  // The ampersand in the id has to arrive as %26, or it would end the parameter.
  const drawer = await open({ ...lookup, contentId: '7&8', readerLookupPayload: passage('栈') })
  await hears('READER_LOOKUP_INIT 栈 上下文 解释并翻译')
  localStorage.setItem('token', 'T')
  await drawer.setProps({ embedScene: 'askBook', readerLookupPayload: null })
  await hears('SET_TOKEN T')
  expect(address).toBe('#/lumex/ai-chat?id=7%268&isEmbed=true')
  localStorage.setItem('token', 'renewed')
  // Saving the record, here with no fields, is what makes the open drawer send the token now in
  // storage.
  await useTokenRecord().saveToken({})
  await hears('SET_TOKEN renewed')
})

test('a drawer whose page can’t be had says so', async () => {
  settings.aiChatPage = '/nowhere/index.html'
  await open({})
  await expect.element(page.getByText('AI助手暂时无法打开')).toBeVisible()
})
