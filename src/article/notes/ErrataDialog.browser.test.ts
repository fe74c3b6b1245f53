/*
 * Takes the report dialog through one whole submission: refused for want of a type, then for want
 * of words, then by the server, and at last accepted. The store supplies the passage and the
 * highlighter, the route the article. The steps must stay in this order, since each goes on from
 * the ticks that the one before has left.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { useGlobalStore } from '@/service/state/globalStore'
import { onServer } from '../../../tests/setup/onServer'
import ErrataDialog from './ErrataDialog.vue'

const store = useGlobalStore()
const point = { blockId: 'lifo', parentTagName: 'P', parentIndex: -2, textOffset: 0 }
/**
 * The stored location is compared as a JSON string, so even the order of these keys counts.
 */
const passage = { startMeta: point, endMeta: point, text: '栈', id: 'errata-1' }
const submit = () => page.getByRole('button', { name: '提交' }).click()
const tick = (type: string) => page.getByLabelText(type).click()

test('a report names its types in their order, needs words for “其他”, and survives a refusal', async () => {
  await onServer(server => server.signIn('lin'))
  const removeMark = vi.fn()
  store.setHighLighter({ remove: removeMark })
  store.setSection({ text: '栈', hs: passage })
  const routes = [{ path: '/:articleId', name: 'ReaderRead', component: ErrataDialog }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push('/1231')
  const dialog = mount(ErrataDialog, { props: { errataDialog: true }, global: { plugins: [router] } })

  await submit()
  await expect.element(page.getByText('请选择错误类型')).toBeVisible()
  await tick('其他')
  await submit()
  await expect.element(page.getByText('请输入备注')).toBeVisible()
  await tick('图片错误')
  // The second click unticks it, and the demand for words goes with it. That is why the report
  // below may have an empty body.
  await tick('其他')
  await expect.element(page.getByText('请输入备注')).not.toBeInTheDocument()
  await tick('错别字')

  // Meant for one request: the second submit below has to succeed with nothing reset here.
  await onServer(server => server.fail('/errata/create'))
  await submit()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  expect(removeMark).not.toHaveBeenCalled()
  await submit()
  // The dialog closes only after the server has answered, so this has to be polled.
  await expect.poll(() => dialog.emitted('close')).toHaveLength(1)
  expect(await onServer(({ db }) => db.errata.at(-1))).toMatchObject({
    articleId: 1231,
    startBlockId: 'lifo',
    endBlockId: 'lifo',
    text: '栈',
    body: '',
    errataType: '图片错误,错别字',
    location: JSON.stringify(passage),
  })
  expect(removeMark).toHaveBeenCalledExactlyOnceWith('errata-1')
})
