/*
 * Mounts the navigation panel for different users and compares its tabs as one line of text,
 * before and after the book's tasks are loaded. The task list goes through the shared focus store,
 * which is reset before each test so that no tasks carry over.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { server } from '../../../tests/setup/server'
import { useFocusStore } from '@/service/state/focusStore'
import { useUserStore } from '@/service/state/userStore'
import { installKit } from '@/ui/installKit'
import Navigation from './Navigation.vue'

const focusStore = useFocusStore()
beforeEach(() => focusStore.$reset())

/** What the panel offers, the chosen tab in brackets. */
async function open(userName: string, routeName: string) {
  // An empty name leaves the visitor signed out.
  if (userName) server.signIn(userName)
  await useUserStore().fetchUserInfo()
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/:bookId', name: routeName, component: Navigation }],
  })
  await router.push('/12')
  const panel = mount(Navigation, { global: { plugins: [router, { install: installKit }] } })
  // Reads the panel at the time of the call. Without tabs its whole text is returned, which is how
  // the loading notice gets into the comparison.
  return () =>
    panel
      .findAll('.q-tab')
      .map(tab => (tab.classes('q-tab--active') ? `[${tab.text()}]` : tab.text()))
      .join(' ') || panel.text()
}

test.each([
  { user: 'lin', roomId: 201, before: '加载中...', after: '搜索 目录 [任务]' },
  { user: 'sun', roomId: null, before: '加载中...', after: '搜索 [目录]' },
  { user: '', roomId: null, before: '加载中...', after: '搜索 [目录]' },
  { user: 'wang', roomId: null, before: '搜索 目录 [任务]', after: '搜索 目录 [任务]' },
])('"$user" in class $roomId finds "$after"', async ({ user, roomId, before, after }) => {
  const read = await open(user, 'ReaderRead')
  expect(read()).toBe(before)
  await focusStore.getTaskListOfBook({ bookId: 12, roomId, from: 'read' })
  // Gives Vue's queued update a turn before the panel is read again.
  await Promise.resolve()
  expect(read()).toBe(after)
})

test('a book that is prepared doesn’t wait for its tasks, which the teacher’s list loads', async () => {
  expect((await open('lin', 'PrepareRead'))()).toBe('搜索 [目录]')
})
