/*
 * Mounts the agreement page alone with a small router and checks what its frame shows for
 * different queries. A configured text comes from the test server by its `pageKey`, a foreign page
 * by its `iframeSrc`. The rest is about titles, loading again and the way back.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
import { onServer } from '../../../tests/setup/onServer'
import Agreement from './Agreement.vue'

/**
 * Goes to the start page first, so that the agreement has a page before it in the history.
 */
async function open(query: Record<string, string>) {
  const routes = [
    { path: '/', component: { render: () => '首页' } },
    { path: '/agreement', component: Agreement },
  ]
  const router = createRouter({ history: createWebHashHistory(), routes })
  mount(RouterView, { attachTo: document.body, global: { plugins: [router] } })
  await router.push('/')
  await router.push({ path: '/agreement', query })
}
const frame = () => document.querySelector('iframe')!

test('shows the configured text, whose scripts and those of the address never run', async () => {
  // Script tag, image handler and `javascript:` address each try to set the same property on the
  // window, so one check at the end covers all three.
  await onServer(server => {
    server.db.pages['protocol-agreement'] =
      '<h1>协议</h1><script>parent.attack = 1</script><img src onerror="parent.attack = 1">'
  })
  // Load events don't bubble, so the document hears them only while capturing. Listening starts
  // before the page opens, or the event could be missed.
  const isLoaded = new Promise(resolve => document.addEventListener('load', resolve, true))
  await open({ name: '服务协议', pageKey: 'protocol-agreement', iframeSrc: 'javascript:parent.attack = 1' })
  await expect.element(page.getByRole('heading', { name: '服务协议' })).toBeVisible()
  await expect.poll(() => frame()?.srcdoc).toContain('协议')
  await isLoaded
  expect(window).not.toHaveProperty('attack')
})

test('a foreign page stands under its host, whatever its title says', async () => {
  await open({ name: '用户登录', iframeSrc: 'https://books.example.com/login' })
  await expect.element(page.getByRole('heading', { name: '用户登录 books.example.com' })).toBeVisible()
})

test('a text that does not load can be asked for again', async () => {
  await onServer(server => server.fail('/page/config'))
  await open({ pageKey: 'protocol-privacy' })
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect.poll(() => frame()?.srcdoc).toContain('隐私')
})

test('leads back to the login dialog that it was opened from', async () => {
  await open({ pageKey: 'protocol-privacy', returnUrl: '/' })
  await page.getByRole('button', { name: '返回' }).click()
  // The login dialog has to lie over the start page, not replace it: both are looked for.
  await expect.element(page.getByPlaceholder('请输入手机号')).toBeVisible()
  await expect.element(page.getByText('首页')).toBeInTheDocument()
})
