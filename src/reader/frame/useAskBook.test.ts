/*
 * Drives the drawer by its toggle and by bus events, and reads its reactive state directly.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { bus } from '@/service/state/bus'
import { useAskBook } from './useAskBook'

test('the assistant turns from the book to a selection and back without closing', async () => {
  let assistant!: ReturnType<typeof useAskBook>
  mount({ setup: () => void (assistant = useAskBook()), render: () => null })
  const { drawer, toggleAskBook } = assistant
  const selection = { selectedText: '栈', context: '栈是后进先出的线性表' }

  toggleAskBook()
  expect(drawer).toMatchObject({ isOpen: true, scene: 'askBook', lookupCount: 0 })
  // The second selection finds the scene already at `reader-lookup`, so the count stays at 1.
  for (let n = 0; n < 2; n++) bus.emit('openReaderLookupAi', selection)
  expect(drawer).toMatchObject({ isOpen: true, scene: 'reader-lookup', lookup: selection, lookupCount: 1 })
  toggleAskBook()
  expect(drawer).toMatchObject({ isOpen: true, scene: 'askBook', lookup: null })

  bus.emit('openReaderLookupAi', selection)
  // Lets the watcher see the drawer open. Without this, opening and closing would fall into one
  // flush, the value would seem unchanged, and the lookup would stay.
  await nextTick()
  drawer.isOpen = false
  await nextTick()
  expect(drawer.lookup).toBe(null)
})
