/*
 * Puts the click handler on an otherwise empty element, fills that with article markup and clicks
 * it in a real browser. What follows is read from the page itself (scroll position, sounds,
 * picture viewer) or from the state of the task dialog, which the handler and these tests share.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { getBookTextResources } from '@/service/api/books'
import { platformFlags } from '@/service/native/platformFlags'
import { settings } from '@/service/settings'
import { useTaskDialog } from '@/tasks/useTaskDialog'
import { clickArticleHander } from './clickArticleHander'

const { isTaskOpen, taskDetails, closeTaskDialog } = useTaskDialog()
let body: HTMLElement
const find = <Found extends Element>(selector: string) => body.querySelector<Found>(selector)!

// The listener sits on the container, so each test can replace the markup inside it. It is
// attached to the document because clicks, scrolling and positions need a layout.
beforeEach(() => {
  const onClick = (event: MouseEvent) => clickArticleHander(event, 15)
  body = mount({ render: () => h('div', { onClick }) }, { attachTo: document.body }).element as HTMLElement
})

test('links lead to their places in the text, and nowhere else', async () => {
  // The ids are awkward on purpose: a dot would read as a class in a selector, and the second link
  // is percent-encoded and leads to an old named anchor. The margin keeps both places out of view
  // until a link is followed.
  body.innerHTML = `<p><a href="#n6.24">注</a> <a href="#%E5%BC%8F">式</a> <a href="#none">无</a></p>
    <p style="margin-top: 3000px" id="n6.24">注释</p><p><a name="式">(1)</a></p>`
  const address = location.href
  for (const [link, place] of [
    ['注', '#n6\\.24'],
    ['式', 'a[name]'],
  ]) {
    scrollTo(0, 0)
    await userEvent.click(page.getByText(link!, { exact: true }).first())
    const { top } = find(place!).getBoundingClientRect()
    expect(top).toBeLessThan(innerHeight)
  }
  scrollTo(0, 0)
  await userEvent.click(page.getByText('无'))
  // Even a link that leads nowhere must leave the address alone, since the router reads it.
  expect(location.href).toBe(address)
})

test('one sound plays at a time, and its button shows it', async () => {
  const sound = (id: string) =>
    `<span class="ebook-card" id="${id}" data-ebook-type="audio"><span><img class="play" alt="播放" width="40" height="40"></span>` +
    `<audio src="${settings.cdnOrigin}/files/sound/A4%2F1.wav"></audio></span>`
  body.innerHTML = sound('a') + sound('b')
  const states = () => [...body.querySelectorAll('audio')].map(({ paused }) => (paused ? 'off' : 'on'))
  const icons = () => [...body.querySelectorAll('img')].map(({ src }) => (/pause/.test(src) ? 'on' : 'off'))
  // Each row is a click and the state after it: a plays, b takes over from a, and a second click
  // on b stops it.
  for (const [id, expected] of [
    ['a', ['on', 'off']],
    ['b', ['off', 'on']],
    ['b', ['off', 'off']],
  ] as const) {
    await userEvent.click(find(`#${id} img`))
    await expect.poll(states).toEqual(expected)
    await expect.poll(icons).toEqual(expected)
  }
})

test('a simulation opens in its dialog, in the phone app only if it may', async () => {
  const { data } = await getBookTextResources({ bookId: 15, articleId: 1511, from: 'read' })
  const { resourceId } = data
    .flatMap(({ items }) => items)
    .find(({ name }) => name === '只能在电脑上打开的虚拟仿真')!
  const url = `${settings.cdnOrigin}/files/page/titration.html`
  // Closes the dialog first, so that its state afterwards tells of the latest click alone.
  const open = (attributes: string) => {
    closeTaskDialog()
    body.innerHTML = `<p data-ebook-subtype="code_h5" data-ebook-name="滴定" data-ebook-resourceid="${resourceId}" ${attributes}><span>滴定</span></p>`
    return userEvent.click(find('span'))
  }
  await open('')
  await open('data-ebook-url="javascript:alert(1)"')
  expect(isTaskOpen.value).toBe(false)
  await open(`data-ebook-url="${url}"`)
  expect(taskDetails.value).toMatchObject({ name: '滴定', attributes: { subtype: 'code_h5', url } })

  platformFlags.isNativeMobile = true
  settings.mainSiteOrigin = settings.cdnOrigin // which the app calls
  await open(`data-ebook-url="${url}"`)
  await expect.element(page.getByText('本虚拟仿真不支持手机端，请到电脑上打开')).toBeVisible()
  expect(isTaskOpen.value).toBe(false)
  // A card with a third id skips the question whether the phone app may open it, so the same
  // simulation now opens.
  await open(`data-ebook-url="${url}" data-ebook-thirdid="3"`)
  expect(isTaskOpen.value).toBe(true)
  // The flags are one object for the whole module, and later tests expect a browser.
  platformFlags.isNativeMobile = false
})

test('a picture of the text opens among the others, each once, without signs and cards', async () => {
  const picture = (name: string) => `<img src="${settings.cdnOrigin}/files/video/${name}.jpg" width="90">`
  // Of five pictures, the tip's sign and the card's cover drop out and the repeated one counts
  // once, which leaves two in the viewer: partition and stack.
  body.innerHTML =
    `<p>${picture('partition')}${picture('partition')}<span class="tip-icon">${picture('tip')}</span></p>` +
    `<p><span class="ebook-card"><span>${picture('cover')}</span></span>${picture('stack')}</p>`
  await userEvent.click(find('.tip-icon img'))
  await userEvent.click(find('.ebook-card img'))
  expect(document.querySelector('.viewer-container')).toBeNull()
  await userEvent.click(find('p:last-child > img'))
  await expect.poll(() => document.querySelectorAll('.viewer-list img')).toHaveLength(2)
  await expect
    .poll(() => document.querySelector<HTMLImageElement>('.viewer-canvas img')?.src)
    .toMatch('stack.jpg')
})
