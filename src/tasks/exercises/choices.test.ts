/*
 * Checks how a choice is classified, filled, read, tapped, locked and ticked. Each case makes one
 * choice the body's whole content and drives it through the exported functions. Replacing that
 * content leaves the body's listeners in place, so a later binding of the body has to end the one
 * from the test before.
 */
import { expect, test, vi } from 'vitest'
import {
  applyChoiceValue,
  bindChoiceScope,
  isMultipleChoiceScope,
  lockChoiceScopes,
  readChoiceValue,
  unlockChoiceScopes,
} from './choices'

function show(html: string) {
  document.body.innerHTML = html
  return document.body.firstElementChild as HTMLElement
}
const option = (key: string) => `<span data-choice-key="${key}">${key}</span>`
const scopeOf = (marks: string, content = option('A') + option('B') + option('C')) =>
  show(`<span data-fill-type="choice" ${marks}>${content}</span>`)

// Rows with several marks pin down which one wins: `data-fill-mode="single"` beats a bare
// `multiple` but loses to `data-multiple="1"`. A blank `data-choice-multiple` means several
// answers, while a blank `data-multiple` says nothing. In the last row the `.ebook-choice-option`
// keeps the check box from counting, as the options are no longer plain inputs.
test.each<[marks: string, isMultiple: boolean, content?: string]>([
  ['', false],
  ['data-mode="single" class="is-multiple"', false],
  ['class="is-single" data-choice-multiple="true"', false],
  ['data-choice-multiple', true],
  ['data-multiple', false],
  ['data-choice-multiple="radio" multiple', false],
  ['data-fill-mode="single" multiple', false],
  ['data-fill-mode="single" data-multiple="1"', true],
  ['multiple="radio"', true],
  ['multiple="no" class="is-multiple"', false],
  ['data-choice-type=" 2 "', true],
  ['data-type="" data-fill-subtype="checkbox"', true],
  ['data-choice-multi="on"', true],
  ['aria-multiselectable="true"', true],
  ['class="multiple-choice"', true],
  ['', true, '<input type="radio" value="A"><input type="checkbox" value="B">'],
  ['', false, '<input type="radio" value="A"><input type="radio" value="B">'],
  ['', false, '<input type="checkbox" value="A"><i class="ebook-choice-option"></i>'],
])('a choice with %j takes several answers: %s', (marks, isMultiple, content) => {
  expect(isMultipleChoiceScope(scopeOf(marks, content))).toBe(isMultiple)
})

// Numeric keys sort by value, so 9 comes before 10, which text order would turn round. The space,
// the repeated A and the last comma of the first value fall away.
test.each([
  ['C, A,A,', ['A', 'B', 'C'], 'A,C'],
  ['10,9,-1.5', ['10', '9', '-1.5', '2'], '-1.5,9,10'],
  ['', ['A'], ''],
])('the saved value %j is shown, and reads in order', (value, keys, read) => {
  const scope = scopeOf('', keys.map(option).join(''))
  applyChoiceValue(scope, value)
  expect(readChoiceValue(scope)).toBe(read)
})

test('a tap chooses in its own choice only, as far as that isn’t locked', () => {
  const inner = `<b class="ebook-choice-scope">${option('X')}${option('Y')}</b>`
  const outer = scopeOf('data-choice-multiple', option('A') + option('B') + inner)
  const onChoiceChange = vi.fn()
  // Were this binding still alive beside the next one, a tap on A would toggle it twice and leave
  // it unchosen.
  bindChoiceScope(document.body)
  bindChoiceScope(document.body, { onChoiceChange })
  const tap = (key: string) => outer.querySelector<HTMLElement>(`[data-choice-key="${key}"]`)!.click()

  // The second tap on Y changes nothing yet is reported, hence three calls for the inner choice.
  for (const key of ['B', 'A', 'X', 'Y', 'Y']) tap(key)
  const scope = outer.querySelector('b')!
  expect([readChoiceValue(outer), readChoiceValue(scope)]).toEqual(['A,B', 'Y'])
  expect(onChoiceChange.mock.calls.map(([changed]) => changed)).toEqual([outer, outer, scope, scope, scope])
  lockChoiceScopes(document.body)
  tap('A')
  expect(readChoiceValue(outer)).toBe('A,B')
  expect(onChoiceChange).toHaveBeenCalledTimes(5)
})

test('a choice is answered by keyboard, and says what is chosen', () => {
  const scope = scopeOf('')
  lockChoiceScopes(document.body)
  bindChoiceScope(document.body)
  const [first, second] = scope.children as unknown as HTMLElement[]
  const describe = (option: HTMLElement) =>
    ['tabindex', 'aria-disabled', 'role', 'aria-checked'].map(name => option.getAttribute(name))
  const press = (key: string) => second!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  // The key press becomes a click, which the lock refuses, so the option stays unchecked.
  press('Enter')
  expect(describe(second!)).toEqual(['-1', 'true', 'radio', 'false'])
  unlockChoiceScopes(document.body)
  press(' ')
  expect([first!, second!].map(describe)).toEqual([
    ['0', 'false', 'radio', 'false'],
    ['0', 'false', 'radio', 'true'],
  ])
})

test('a radio button within an option is ticked with it', async () => {
  const labelled = (key: string) => `<label data-value="${key}"><input type="radio" name="n">${key}</label>`
  const scope = scopeOf('', labelled('A') + labelled('B'))
  bindChoiceScope(document.body)
  const inputs = scope.querySelectorAll('input')
  inputs[1]!.click()
  expect(readChoiceValue(scope)).toBe('B')
  // The tick is set by a timer after the click, hence the polling; the chosen key can be read at
  // once.
  await expect.poll(() => [...inputs].map(input => input.checked)).toEqual([false, true])
})
