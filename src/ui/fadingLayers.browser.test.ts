/*
 * Checks by hit testing that a loading layer and then a dialog let taps through while they are
 * still fading out. Both lie over the same full-window text, which stays mounted for the second
 * half.
 */
import { mount } from '@vue/test-utils'
import { Dialog, QInnerLoading } from 'quasar'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'

/**
 * Elements without pointer events are passed over here, so this finds what a tap would hit, not
 * what is seen on top.
 */
const findInMiddle = () => document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.id

test('a tap reaches what lies below a layer as soon as that begins to fade', async () => {
  const isFading = () => document.querySelector('[class*="-leave-active"]') !== null
  const text = h('div', { id: 'text', style: 'position: fixed; inset: 0' })
  // The test utilities replace transitions with stubs by default, and then nothing would fade.
  const app = mount(
    { props: ['showing'], setup: (props: { showing: boolean }) => () => [text, h(QInnerLoading, props)] },
    { props: { showing: true }, attachTo: document.body, global: { stubs: { transition: false } } },
  )
  expect(findInMiddle()).not.toBe('text')
  await app.setProps({ showing: false })
  // Both are read in one go, which proves that the text was hit during the fade and not after it.
  expect([isFading(), findInMiddle()]).toEqual([true, 'text'])
  // The first fade has to be over, or the dialog's check below could take it for its own.
  await expect.poll(isFading).toBe(false)

  const dialog = Dialog.create({ message: '确认？' })
  await expect.element(page.getByText('确认？')).toBeVisible()
  expect(findInMiddle()).not.toBe('text')
  dialog.hide()
  // Polls at short intervals, as a fade could begin and end between two slower looks.
  await expect.poll(isFading, { interval: 10 }).toBe(true)
  expect(findInMiddle()).toBe('text')
})
