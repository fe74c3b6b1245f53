/*
 * Opens the picker from its field, confirms or cancels, and watches what it reports to the form.
 * Times that contradict each other must raise a notice, keep the dialog open and report nothing.
 * Valid ones are reported once, and the dialog closes.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { openScreen } from '../../../tests/setup/openScreen'
import DateTimePicker from './DateTimePicker.vue'

/** The pointer would wait for the notices of the test before, which lie above the field. */
const open = () => (page.getByRole('textbox').element() as HTMLElement).click()
/** The field of a form that keeps what it reports. */
async function openField(props: Record<string, unknown>) {
  const onDateTimeValue = vi.fn()
  // Despite its name, `timeReadonly: true` is what lets the field open; the last test passes false
  // and gets no dialog.
  await openScreen(DateTimePicker, { as: 'wang', props: { timeReadonly: true, ...props, onDateTimeValue } })
  open()
  return onDateTimeValue
}
const press = (name: string) => page.getByRole('button', { name, exact: true }).click()

const day = '2099/05/10'
// The limits are tried to the second: equal and one second early are refused, one second late
// passes. A time written as "2099-05-10T08:00" must count as equal to "2099/05/10 08:00:00".
test.each([
  ['endTime', { startTime: `${day} 08:00:00`, endTime: `${day} 08:00:00` }, '截止时间不能等于开始时间！'],
  ['endTime', { startTime: `${day} 08:00:01`, endTime: `${day} 08:00:00` }, '截止时间不能早于开始时间！'],
  ['endTime', { startTime: `${day} 08:00:00`, endTime: `${day} 08:00:01` }, ''],
  ['startTime', { startTime: `${day} 08:00:01`, endTime: `${day} 08:00:00` }, '开始时间不能晚于截止时间！'],
  [
    'publishTime',
    { publishTime: '2099-05-10T08:00', endTime: `${day} 08:00:00` },
    '开始时间不能等于截止时间！',
  ],
  ['publishTime', { publishTime: '2099-05-10T08:00' }, ''],
])('as %s, of %o: "%s"', async (type, times, fault) => {
  const report = await openField({ type, ...times, index: 3 })
  await press('确定')
  if (fault) {
    await expect.element(page.getByText(fault)).toBeVisible()
    await expect.element(page.getByText('确定')).toBeVisible()
    expect(report).not.toHaveBeenCalled()
  } else {
    // Whatever form the time came in, it is reported with slashes and seconds.
    const dateTime = type === 'endTime' ? `${day} 08:00:01` : `${day} 08:00:00`
    expect(report).toHaveBeenCalledExactlyOnceWith({ dateTime, index: 3, type })
    await expect.element(page.getByText('确定')).not.toBeInTheDocument()
  }
})

test('a chosen day counts with "确定" only', async () => {
  const report = await openField({ type: 'endTime', endTime: `${day} 08:00:00` })
  await page.getByTitle('2099-5-20').click()
  // Cancelling drops the 20th, so confirming after opening again reports the 10th, the value that
  // came with the props.
  await press('取消')
  open()
  await press('确定')
  open()
  await page.getByTitle('2099-5-20').click()
  await press('确定')
  expect(report.mock.calls.map(([{ dateTime }]) => dateTime)).toEqual([
    `${day} 08:00:00`,
    '2099/05/20 08:00:00',
  ])
})

test('a locked time opens nothing', async () => {
  await openField({ type: 'endTime', endTime: `${day} 08:00:00`, timeReadonly: false })
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
