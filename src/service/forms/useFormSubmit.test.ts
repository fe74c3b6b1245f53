/*
 * Holds the handler's promise open to submit during it, then rejects it through `fail`; `first`
 * still resolves, because submitForm catches the error, and `submitting` is free again for another
 * try.
 */
import { expect, test } from 'vitest'
import { useFormSubmit } from './useFormSubmit'

test('a form is sent once until its answer is there, and a failure leaves it ready for the next try', async () => {
  const sent: string[] = []
  let fail = () => {}
  const { submitting, submitForm } = useFormSubmit((text: string) => {
    sent.push(text)
    return new Promise<void>((_, reject) => (fail = () => reject(new Error('Network Error'))))
  })
  const first = submitForm('first')
  await submitForm('second tap')
  expect([sent, submitting.value]).toEqual([['first'], true])
  fail()
  await first
  expect(submitting.value).toBe(false)
  void submitForm('second try')
  expect(sent).toEqual(['first', 'second try'])
})
