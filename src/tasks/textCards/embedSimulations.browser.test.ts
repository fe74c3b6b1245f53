import { beforeEach, expect, test, vi } from 'vitest'
import type { TaskDetails } from '@/service/api/taskRecords'
import { settings } from '@/service/settings'
import { bus } from '@/service/state/bus'
import { embedSimulations } from './embedSimulations'

const text = document.createElement('div')
text.id = 'text-wrap'
const card = (id: number, url: string) =>
  `<span class="ebook-card" data-ebook-type="code" data-ebook-subtype="code_h5" data-ebook-resourceid="${id}" data-ebook-name="仿真${id}" data-ebook-url="${url}">作者的话</span>`
const resource = (resourceid: number, more: TaskDetails = {}): TaskDetails => ({
  attributes: { type: 'code', subtype: 'code_h5', resourceid },
  ...more,
})
const read = () =>
  Array.from(text.children, ({ textContent, lastElementChild }) =>
    lastElementChild instanceof HTMLIFrameElement
      ? lastElementChild.src
      : (lastElementChild?.querySelector('img')?.src ?? textContent),
  )

beforeEach(() => {
  document.body.append(text)
  return () => text.remove()
})

test('simulations run in the text, or show the picture that opens them', () => {
  text.innerHTML =
    card(1, 'about:blank#no') +
    card(2, `${location.origin}/a`).replace('仿真2', '') +
    card(3, `${location.origin}/b`) +
    card(4, `${location.origin}/c`) +
    card(5, '')
  const known = resource(5)
  known.attributes!.url = `${location.origin}/d` // only the platform's record has it
  embedSimulations(text, [resource(4, { taskType: 'code' }), known])
  const [a, b, d] = ['a', 'b', 'd'].map(name => `${location.origin}/${name}`)
  expect(read()).toEqual(['作者的话', a, b, '作者的话', d])

  const nameless = text.children[1] as HTMLElement
  expect([nameless.dataset.ebookName, nameless.textContent]).toEqual(['虚拟仿真', '虚拟仿真打开']) // a click reads it

  const frame = text.querySelector('iframe')
  const covered: TaskDetails = { resourceId: 3, taskSubType: 'code_h5', coverKey: 'cover.png' }
  embedSimulations(text, [covered])
  expect(read().slice(1, 3)).toEqual([
    `${location.origin}/a`,
    `${settings.fileServerOrigin}/Original/cover.png`,
  ])
  expect(text.querySelector('iframe')).toBe(frame) // it goes on running

  const opened = vi.fn()
  bus.on('gotoComplete', opened)
  text.querySelector<HTMLElement>('.third-party-ar-cover')!.click()
  expect(opened).toHaveBeenCalledExactlyOnceWith({ type: 'view', taskDetails: covered })
})
