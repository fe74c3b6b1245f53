/*
 * Mounts small pages that call the composable in their setup and checks the last value written to
 * a stubbed preferences plugin. The count of screens belongs to the module and outlives a test, so
 * both tests unmount their page at the end, which brings it back to 0.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, nextTick, ref } from 'vue'
import { native } from './native'
import { useSystemMenu } from './useSystemMenu'

const set = vi.fn<(entry: { key: string; value: string }) => Promise<void>>()
Object.assign(native, { preferences: { set } })

test('the phone’s text menu stays while one screen follows another, and goes with the last', async () => {
  const makeScreen = () => defineComponent({ setup: () => void useSystemMenu(), render: () => null })
  const [Search, Login] = [makeScreen(), makeScreen()]
  const isSearch = ref(true)
  const page = mount({
    components: { Search, Login },
    setup: () => ({ isSearch }),
    template: '<Search v-if="isSearch" /><Login v-else />',
  })
  // The new screen's before-mount hook runs ahead of the old one's unmounted hook: the count goes
  // 1, 2, 1, so "false" is not written in between.
  isSearch.value = false
  await nextTick()
  expect(set.mock.lastCall).toEqual([{ key: 'showDefaultMenu', value: 'true' }])
  page.unmount()
  expect(set.mock.lastCall).toEqual([{ key: 'showDefaultMenu', value: 'false' }])
})

test('a page that stays alive wants it only while it is shown', async () => {
  const Home = defineComponent({ setup: () => void useSystemMenu(), render: () => null })
  const isHome = ref(true)
  const page = mount({
    components: { Home },
    setup: () => ({ isHome }),
    template: '<KeepAlive><Home v-if="isHome" /></KeepAlive>',
  })
  // Hiding comes first, since mounting has already entered; the activation that follows a first
  // mount changes nothing.
  for (const isShown of [false, true]) {
    isHome.value = isShown
    await nextTick()
    expect(set.mock.lastCall).toEqual([{ key: 'showDefaultMenu', value: String(isShown) }])
  }
  page.unmount()
})
