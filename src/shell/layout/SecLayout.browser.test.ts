/*
 * Checks on which pages the layout shows its tab bar, which tab is current, and where the textbook
 * tab leads. `showTabs` takes names and paths from the application's real routes but puts a stub
 * in place of their screens, so a renamed route fails here without any screen being loaded.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { routes } from '../router/routes'
import SecLayout from './SecLayout.vue'

const screen = { render: () => 'screen' }

/** The tab bar on one of the application's pages; undefined where there is none. */
async function showTabs(name: string) {
  // All pages become children of `SecLayout`, so a missing bar is the layout's own decision.
  const pages = routes.flatMap(route => route.children ?? [])
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      {
        path: '/',
        component: SecLayout,
        children: pages.map(page => ({ path: page.path, name: page.name!, component: screen })),
      },
      { path: '/vizudive', component: screen },
    ],
  })
  // Parameters need some value: `/a/:id` becomes `/a/1`.
  await router.push(pages.find(page => page.name === name)!.path.replace(/:\w+/g, '1'))
  const page = mount(RouterView, { global: { plugins: [router] }, attachTo: document.body })
  // Without this, a page that failed to draw would pass for one without tabs.
  expect(page.text()).toContain('screen')
  const tabs = page.findAll('nav a')
  return { router, tabs, current: page.findAll('[aria-current]').map(tab => tab.text()) }
}

test.each([
  ['Index', '首页'],
  ['Code', '班级码'],
  ['MyBooks', '书架'],
  ['TeacherBook', '书架'],
  ['PersonalCenter', '我的'],
  ['MyFavBooks', undefined],
])('on %s the tab %s is the current one', async (name, current) => {
  const shown = await showTabs(name)
  expect(shown.tabs.map(tab => tab.text())).toEqual(['首页', '数字教材', '班级码', '书架', '我的'])
  // `MyFavBooks` shows the bar with no tab marked.
  expect(shown.current).toEqual(current ? [current] : [])
})

test.each(['ClassNotification', 'About', 'CloseAccount', 'Certification', 'Admin', 'AdminCertDetail'])(
  'there is no tab bar on %s',
  async name => expect((await showTabs(name)).tabs).toEqual([]),
)

test('the tab of the textbooks takes up the last search, whatever its characters', async () => {
  // Unescaped, `#` would end the query, `&` would split it, and `%&A` is no valid escape.
  localStorage.setItem('keywordInput', 'C# 50%&A')
  const { tabs, router } = await showTabs('Code')
  await tabs[1]!.trigger('click')
  await flushPromises()
  expect(router.currentRoute.value).toMatchObject({ path: '/vizudive', query: { keyword: 'C# 50%&A' } })
})
