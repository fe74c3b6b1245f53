/*
 * Opens the tools of the focus mode in a browser and checks which panels give way to each other.
 * The sizes replace the themes and close on a press elsewhere, while the catalogue stays through
 * all of it until an event closes it.
 */
import { mount } from '@vue/test-utils'
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import FocusMode from './FocusMode.vue'

test('one panel is open at a time, and the catalogue until a heading is chosen', async () => {
  // The wide viewport is for this test alone; the narrow one is put back when it ends.
  await page.viewport(1440, 900)
  onTestFinished(() => page.viewport(390, 844))
  const routes = [{ path: '/', name: 'ReaderRead', component: FocusMode }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push('/')
  useFocusStore().toggleFocusMode()
  const style = { style: 'position: fixed; bottom: 0' }
  mount(FocusMode, { attrs: style, attachTo: document.body, global: { plugins: [router] } })

  const [themes, sizes] = [page.getByRole('radiogroup'), page.getByRole('slider')]
  const catalogue = page.getByRole('complementary', { name: '目录' })
  await page.getByTitle('目录').click()
  await page.getByTitle('主题').click()
  await page.getByRole('radio', { name: '深' }).click()
  expect(useGlobalStore().resetPageStyle.activeTheme).toBe('dark')
  await page.getByTitle('字体').click()
  await expect.element(sizes).toBeVisible()
  await expect.element(themes).not.toBeInTheDocument()
  // A press on the body, outside the panel, has to close the sizes but not the catalogue, as the
  // next check shows.
  document.body.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  await expect.element(sizes).not.toBeInTheDocument()

  await expect.element(catalogue).toBeVisible()
  bus.emit('setCloseDialog')
  await expect.element(catalogue).not.toBeInTheDocument()
})
