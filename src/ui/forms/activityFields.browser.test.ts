/*
 * Mounts three form fields in a real browser and works them by clicks and typing, with each
 * reported value handed back as the next one. The checks compare that value with what the field
 * shows, so a field that reports one thing and displays another fails.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { Component } from 'vue'
import AnswerTime from './AnswerTime.vue'
import BlankGradingOptions from './BlankGradingOptions.vue'
import RoomChoice from './RoomChoice.vue'

/** A field as a form uses it: what it reports is its next value. */
function openField(component: Component, modelValue: unknown, props = {}) {
  // The handler needs `field`, which is set only once mount has returned: a component that reports
  // a value while it mounts would fail here.
  const field: VueWrapper = mount(component, {
    props: {
      ...props,
      modelValue,
      'onUpdate:modelValue': (value: unknown) => void field.setProps({ modelValue: value } as object),
    },
    attachTo: document.body,
  })
  return { field, read: () => (field.props() as { modelValue: unknown }).modelValue }
}

test('an answer time is one of the usual ones or one of its own', async () => {
  const { field, read } = openField(AnswerTime, 90)
  // The four boxes are days, hours, minutes and seconds, so 90 seconds read as 1 and 30 in the
  // last two.
  const readOwn = () => field.findAll('input').map(input => input.element.value)
  // Three characters are enough for a tile's label and leave out the text that follows it.
  const chosen = () => field.findAll('[aria-pressed=true], .chosen').map(tile => tile.text().slice(0, 3))
  expect([chosen(), readOwn()]).toEqual([['自定义'], ['', '', '1', '30']])

  await field.get('button').trigger('click')
  expect([read(), chosen()]).toEqual([null, ['∞不限']])
  // Going back into a box of one's own restores the 90 seconds that stood there before the
  // unlimited tile was clicked.
  await field.findAll('input')[0]!.trigger('focusin')
  expect(read()).toBe(90)
  // Each entry is awaited, so the field has its new value back before the next box is filled. One
  // day and two hours make 86400 + 7200 = 93600 seconds.
  for (const [index, text] of ['1', '2', '', ''].entries())
    await field.findAll('input')[index]!.setValue(text)
  expect(read()).toBe(93_600)
  // Fractions are cut off, not rounded: 5.9 minutes count as 5, which is 300 seconds.
  for (const [index, text] of ['', '', '5.9', ''].entries())
    await field.findAll('input')[index]!.setValue(text)
  expect([read(), chosen()]).toEqual([300, ['自定义']]) // though there is a tile for it
})

test('the boxes for blanks set the fields that are sent, and marking by hand switches off the other four', async () => {
  const { field, read } = openField(BlankGradingOptions, {
    isObjective: true,
    isCaseSensitive: false,
    isIgnorePunctuation: false,
    isIgnoreWhiteSpace: false,
    isScorePerBlank: false,
  })
  const boxes = () => field.findAll('.q-checkbox')
  const states = () => boxes().map(box => [box.attributes('aria-checked'), box.attributes('aria-disabled')])
  // The first box is ticked although its field isCaseSensitive is false, as it says the opposite
  // of the field. The last one is the inverse of isObjective in the same way.
  expect(states().map(([isTicked]) => isTicked)).toEqual(['true', 'false', 'false', 'false', 'false'])
  await boxes()[0]!.trigger('click')
  await page.getByText('填空题答案忽略符号').click()
  // This click comes last because it switches off the boxes used before it. What they have set
  // stays in the value.
  await boxes()[4]!.trigger('click')
  expect(read()).toEqual({
    isObjective: false,
    isCaseSensitive: true,
    isIgnorePunctuation: true,
    isIgnoreWhiteSpace: false,
    isScorePerBlank: false,
  })
  expect(states().map(([, isOff]) => isOff)).toEqual(['true', 'true', 'true', 'true', undefined])
})

test('a class that has ended cannot be chosen, and leaves a selection with its next change', async () => {
  const rooms = [
    { id: 1, name: '一班' },
    { id: 2, name: '二班', isEnded: true },
  ]
  const { field, read } = openField(RoomChoice, [2], { rooms })
  expect(field.text()).toContain('二班（已结课）')
  const boxes = field.findAll('.q-checkbox')
  // A click on the ended class changes nothing, not even to take it out of the selection.
  await boxes[1]!.trigger('click')
  expect(read()).toEqual([2])
  await boxes[0]!.trigger('click')
  expect(read()).toEqual([1])
  await field.setProps({ modelValue: [1, 2] } as object)
  // Unticking class 1 also drops the ended class 2, so nothing is left.
  await boxes[0]!.trigger('click')
  expect(read()).toEqual([])
  await expect.element(page.getByText('所选班级均已结课')).toBeVisible()
})
