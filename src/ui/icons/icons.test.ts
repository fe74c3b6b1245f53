/*
 * Mounts icons made by `icon` and by `fixedIcon` and reads the attributes of the resulting SVG, to
 * hold both to the same contract: properties override defaults, and everything else a screen sets
 * reaches the `svg`.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { icon_checkin_late, icon_location } from './checkInIcons'
import { icon_arrow_left, icon_return, icon_room } from './icons'

test('icons take colours and sizes, and keep their defaults', async () => {
  const pin = mount(icon_location, { props: { size: 40 } })
  expect(pin.attributes()).toMatchObject({ width: '40', height: '40', viewBox: '0 0 42 42', fill: 'white' })
  await pin.setProps({ color: '#0082DC' })
  expect(pin.get('path').attributes('fill')).toBe('#0082DC')
  // One property is given, so the height still comes from the defaults.
  expect(mount(icon_room, { props: { width: '22' } }).attributes()).toMatchObject({
    width: '22',
    height: '32',
  })
  expect(mount(icon_return).get('path').attributes('stroke')).toBe('#fff')
  // Its default colour is undefined, and Vue leaves such an attribute out.
  expect(mount(icon_arrow_left).get('path').attributes('stroke')).toBeUndefined()
})

test('what a screen sets on an icon lands on its drawing', async () => {
  // One icon declares properties and the other an empty list; without that list Vue would pass on
  // `class` and `onClick` but not `id`.
  for (const icon of [icon_location, icon_checkin_late]) {
    const onClick = vi.fn()
    const drawing = mount(icon, { attrs: { class: 'status-icon', id: 'status', onClick } })
    expect(drawing.attributes()).toMatchObject({ class: 'status-icon', id: 'status' })
    await drawing.trigger('click')
    expect(onClick).toHaveBeenCalledOnce()
  }
})
