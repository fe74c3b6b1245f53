/*
 * Drives useHost by window messages, as a page around the assistant would, with a real
 * useConversation behind it. Both are set up inside a mounted component, since useHost starts and
 * stops listening in lifecycle hooks.
 */
import { mount } from '@vue/test-utils'
import { expect, onTestFinished, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { settings } from '@/service/settings'
import { useConversation } from './useConversation'
import { useHost } from './useHost'

/** The assistant that explains selections, and the page around it. */
function openInDrawer() {
  settings.aiServiceBaseUrl = server.origin
  server.signIn('lin')
  const host = {} as Window
  vi.stubGlobal('parent', host)
  let chat!: ReturnType<typeof useConversation>
  const setup = () => {
    chat = useConversation({ getModelConfigId: () => undefined })
    useHost(chat, {
      isLookupScene: true,
      isBookScene: false,
      fromApp: false,
      beginAnew: chat.newConversation,
    })
    return () => null
  }
  const screen = mount({ setup })
  onTestFinished(() => {
    screen.unmount()
    vi.unstubAllGlobals()
  })
  const tell = (data: object) =>
    dispatchEvent(new MessageEvent('message', { source: host, origin: location.origin, data }))
  return {
    tell,
    explain: (selectedText: string) => tell({ type: 'READER_LOOKUP_INIT', selectedText, context: '' }),
    listTexts: () => chat.talk.value.messages.map(({ content }) => content!),
  }
}

test('after a new chat the next passage doesn’t wait for the answer that was left', async () => {
  const { tell, explain, listTexts } = openInDrawer()
  const release = server.hold('/chat/completions')
  explain('出栈')
  await vi.waitFor(() => expect(listTexts()[0]).toContain('出栈'))
  // This puts a fresh talk on show, so isGenerating turns false although the first answer is still
  // held, and the next passage needn't wait.
  tell({ type: 'NEW_CHAT' })
  explain('先进先出')
  await vi.waitFor(() =>
    expect(listTexts()).toEqual([expect.stringContaining('先进先出'), expect.stringMatching(/./)]),
  )
  // Calls stopAll, which also ends the answer left behind, before the held request is let go.
  tell({ type: 'EMBED_SLEEP' })
  release()
})
