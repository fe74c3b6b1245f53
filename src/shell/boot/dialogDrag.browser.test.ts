/*
 * Drags a dialog with simulated mouse events and compares its measured place after each move. It
 * needs a real browser, since offsets come from layout.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { h, withDirectives } from 'vue'
import { dialogDrag } from './dialogDrag'

test('the mouse moves a dialog by its head, up to the edge of the window', () => {
  const boxStyle = { position: 'absolute', left: '100px', top: '50px', width: '80px' }
  const content = h(
    'div',
    { class: 'dialog_content', style: boxStyle },
    h('div', { class: 'dialog_header' }, '标题'),
  )
  const render = () => withDirectives(h('div', content), [[dialogDrag, true]])
  // Outside the document the box would measure 0, and events would not bubble up to the listeners
  // on `document`.
  const dialog = mount({ render }, { attachTo: document.body })
  const box = dialog.get<HTMLElement>('.dialog_content').element
  const mouse = (type: string, clientX: number, clientY: number) =>
    dialog
      .get('.dialog_header')
      .element.dispatchEvent(new MouseEvent(type, { clientX, clientY, bubbles: true }))

  mouse('mousedown', 110, 60)
  mouse('mousemove', 130, 90)
  expect([box.offsetLeft, box.offsetTop]).toEqual([120, 80])
  // The way from the press is -610, but only -100 is left to the edge.
  mouse('mousemove', -500, 60)
  expect([box.offsetLeft, box.offsetTop]).toEqual([0, 50])
  mouse('mouseup', -500, 60)
  mouse('mousemove', 200, 200)
  expect([box.offsetLeft, box.offsetTop]).toEqual([0, 50])
})
