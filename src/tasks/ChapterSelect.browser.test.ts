/*
 * Mounts the real component in a browser and works its selects and switch as a user would, reading
 * the filter from the latest changeHandler event. Device and book contents go into the store
 * before mounting, because the first filter is expected right away.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { getBookContents } from '@/service/api/books'
import { useGlobalStore } from '@/service/state/globalStore'
import ChapterSelect from './ChapterSelect.vue'

test('a panel learns what was chosen, on narrow screens at once of the open article', async () => {
  const store = useGlobalStore()
  store.setDevice('ipad')
  store.setBookInfo((await getBookContents(12)).data)
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/', name: 'ReaderResource', component: ChapterSelect }],
  })
  const bar = mount(ChapterSelect, {
    props: { articleId: '1232', origin: true, codeType: true, hasFileTypeFilter: true, hasTaskFilter: true },
    attachTo: document.body,
    global: { plugins: [router] },
  })
  const getFilter = () => bar.emitted('changeHandler')?.at(-1)?.[0]
  const choose = async (shown: string, option: string) => {
    // A select is found by the text it shows at the moment, so each call has to name the current
    // value, such as 全部状态 before anything is chosen.
    const selects = [...document.querySelectorAll('.q-select')]
    await page.elementLocator(selects.find(select => select.textContent.includes(shown))!).click()
    await page.getByRole('option', { name: option }).click()
  }
  const start = { articleId: 1232, fileExt: '', onlyTasks: false }
  // The prop is the string '1232', while the filter carries the number 1232. toEqual also passes
  // over keys that are undefined.
  expect(getFilter()).toEqual(start)
  expect(page.getByText('实训类型').query()).toBeNull() // no room for it

  await choose('全部状态', '未完成')
  await choose('全部来源', '教师创建')
  await choose('全部类型', '文档')
  await page.getByRole('switch', { name: '只看任务' }).click()
  const chosen = { statu: 2, source: 3, fileExt: '.doc', onlyTasks: true }
  expect(getFilter()).toEqual({ ...start, ...chosen })

  await bar.setProps({ articleId: '999' }) // the catalogue doesn't list it
  // The article falls back to '', but the four choices made before stay in the filter.
  expect(getFilter()).toEqual({ ...chosen, articleId: '' })
})
