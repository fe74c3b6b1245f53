/*
 * Works XDatetimePicker by pressing its buttons, with the clock set to a fixed moment so that
 * limits of "now" can be foretold. Each reported value is handed back as the next `datetime`, and
 * the list of reports shows which presses counted. An unchanged list after a press therefore means
 * that the choice was refused or only turned the page.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { setDate } from '../../../tests/setup/deviceClock'
import XDatetimePicker from './XDatetimePicker.vue'

// Months count from 0 here: this is 10 May 2024, 14:23:51.
beforeEach(() => setDate(new Date(2024, 4, 10, 14, 23, 51)))

type Props = InstanceType<typeof XDatetimePicker>['$props']

/** The picker as a screen uses it: what it reports is its next value. */
function openPicker(props: Props) {
  const picker = mount(XDatetimePicker, {
    props: {
      language: 'zh-cn',
      ...props,
      onHandleDatetime: ({ value }) => {
        // A range arrives as an array, which becomes one text with a comma between begin and end.
        values.push(String(value))
        void picker.setProps({ datetime: value })
      },
    },
    attachTo: document.body,
  })
  const values: string[] = []
  // The first element with exactly this text is taken, so where two calendars or columns are open,
  // the selector must tell them apart.
  const find = (selector: string, text: string) =>
    picker.findAll(selector).find(element => element.text().trim() === text)!
  const press = (selector: string, text: string) => find(selector, text).trigger('click')
  return { picker, values, find, press }
}

test('a moment from now on is picked by day, then by time', async () => {
  const { picker, values, find, press } = openPicker({
    useHMS: 'second',
    popoverHMS: true,
    limit: { begin: 'now' },
    datetime: '2024-05-01 08:00',
  })
  // The value of 1 May lies before the limit. The picker shows the 10th instead, but reports
  // nothing until somebody presses.
  expect(values).toEqual([])
  expect(find('.x-selected', '10').attributes('title')).toBe('2024-5-10')
  // The 9th has passed and is refused. The 10th is taken with the time raised to the limit,
  // 14:23:51. The 2 outside the current month is 2 June, as the page begins with 29 April.
  await press('.x-current', '9')
  await press('.x-current', '10')
  await press('.x-not-current', '2')
  expect(values).toEqual(['2024/05/10 14:23:51', '2024/06/02 14:23:51'])

  await press('.x-current', '2')
  await picker.get('.x-minute > button').trigger('click')
  // On 2 June the limit of 10 May no longer bears on the hours, so 08 can be had.
  await press('.x-show-time button', '08')
  expect(values.at(-1)).toBe('2024/06/02 08:23:51')
  document.body.click()
  await vi.waitFor(() => expect(picker.find('.x-show-time').exists()).toBe(false))
})

test('on the day of the limit, times before it cannot be had', async () => {
  const { picker, values, press } = openPicker({
    useHMS: 'second',
    popoverHMS: true,
    limit: { begin: 'now' },
  })
  await picker.get('.x-minute > button').trigger('click')
  await press('.x-show-time button', '13')
  expect(values).toEqual([])
  await press('.x-show-time button', '15')
  await press('.x-show-time div + div button', '05')
  // Minute 05 moves to 23, the first one allowed at 14; second 51 is just within the limit and
  // stays.
  await press('.x-show-time button', '14') // 14:05 has passed
  expect(values).toEqual(['2024/05/10 15:23:51', '2024/05/10 15:05:51', '2024/05/10 14:23:51'])
})

test('a year and month are looked up without changing the value, and one beyond the limit is let go', async () => {
  const { picker, values, press } = openPicker({ datetime: '2024/05/10', limit: { end: '2024/08/20' } })
  await press('.x-span button', '05')
  await press('.x-span button', '2024')
  await press('.x-year .x-show button', '2025')
  expect(values).toEqual([])
  // Choosing 2023 and then December only turns the page. The value stays in May 2024 until a day
  // is pressed.
  await press('.x-year .x-show button', '2023')
  await press('.x-month .x-show button', '12月')
  expect([picker.get('.x-span span').text(), values]).toEqual(['2023 - 12', []])
  await press('.x-current', '31')
  expect(values).toEqual(['2023/12/31'])
})

test.each([{ popoverHMS: true }, {}])(
  'a time belongs to the chosen day, whatever month is on show (%o)',
  async props => {
    const { picker, values, press } = openPicker({
      useHMS: 'second',
      datetime: '2024/01/31 10:00:00',
      ...props,
    })
    // February is on show while the value is 31 January. A new hour must keep that day, and the
    // next day pressed, 14 February, must keep the new hour.
    await press('.x-span button', '01')
    await press('.x-month .x-show button', '2月')
    await picker.get('.x-minute > button').trigger('click')
    await press('.x-show-time button', '08')
    // Without the popover, a time counts only once it is confirmed.
    if (!props.popoverHMS) await press('.x-time-confirm button', 'ok')
    expect(values).toEqual(['2024/01/31 08:00:00'])
    expect(picker.get('.x-span span').text()).toBe('2024 - 02')
    await press('.x-current', '14')
    expect(values.at(-1)).toBe('2024/02/14 08:00:00')
  },
)

test('arrows that would lead past a limit are hidden on demand', async () => {
  const { picker, press } = openPicker({
    datetime: '2024/05/20',
    limit: { begin: '2024/05/10' },
    isHideYearMonthArrow: true,
  })
  // Hidden arrows keep their place in the document, so only their computed visibility tells them
  // apart.
  const shown = () =>
    picker
      .findAll('.x-span > button')
      .filter(arrow => getComputedStyle(arrow.element).visibility === 'visible')
  expect(shown().map(arrow => arrow.text())).toEqual(['>', '>>'])
  await press('.x-span button', '>')
  // From June one month back is May, which the limit allows in part; a whole year back is still
  // too far.
  expect(shown().map(arrow => arrow.text())).toEqual(['<', '>', '>>'])
})

test('both ends of a range stay in order, and a span fills the range around a choice', async () => {
  const { picker, values, press } = openPicker({ isRange: true, datetime: ['2024/05/10', '2024/05/01'] })
  const chosen = () => picker.findAll('.x-selected').map(day => day.attributes('title'))
  // An end before its begin is shown on the day of the begin.
  expect(chosen()).toEqual(['2024-5-10', '2024-5-10'])
  // The second calendar sets the end; plain ".x-current" finds the days of the first one, the
  // begin.
  await press('.x-single + .x-single .x-current', '12')
  await press('.x-current', '13') // the begin cannot pass the end
  await press('.x-current', '8')
  expect(values).toEqual(['2024/05/10,2024/05/12', '2024/05/08,2024/05/12'])
  // From the 8th to the 12th, both ends included.
  expect(picker.findAll('.x-single:first-child .x-in-range')).toHaveLength(5)

  await picker.setProps({ chooseSpan: 'week' })
  // 3 May 2024 is a Friday, so its week runs from Monday 29 April to Sunday 5 May.
  await press('.x-current', '3')
  expect(values.at(-1)).toBe('2024/04/29,2024/05/05')
})

test('"now" is that of the given offset', () => {
  const { picker } = openPicker({ useHMS: 'hour', currentUtc: '0', datetime: '' })
  const abroad = openPicker({ useHMS: 'hour', currentUtc: -5, datetime: '' })
  expect(picker.get('.x-minute').text()).toBe('14 : 00 : 00') // 0 stands for the device's own
  // 14 o'clock on the device is 01 o'clock at offset -5 only if the device itself stands at +8, so
  // the expected hour depends on the time zone in which the tests run.
  expect(abroad.picker.get('.x-minute').text()).toBe('01 : 00 : 00')
})
