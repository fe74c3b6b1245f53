/*
 * Runs the lookup without a component, on a bare ref and the test server. Entering a number sets
 * the ref first, because the lookup reads it from there, and then returns the lookup's promise, so
 * a test can wait for an answer or leave it pending.
 */
import { expect, test } from 'vitest'
import { ref } from 'vue'
import { server } from '../../../tests/setup/server'
import { useIdentityLookup } from './useIdentityLookup'

const TEACHER = '13800000007'
const NEWCOMER = '13900000001'

function enterNumbers() {
  const phoneNumber = ref('')
  const identity = useIdentityLookup(phoneNumber)
  const enter = (text: string) => {
    phoneNumber.value = text
    return identity.lookUpUserType()
  }
  const shown = () => [identity.userType.value, identity.isKnownNumber.value ? 'fixed' : 'free']
  return { ...identity, enter, shown }
}

test('the identity of an account is fixed until another number is entered', async () => {
  const { enter, shown } = enterNumbers()
  await enter(TEACHER)
  expect(shown()).toEqual(['teacher', 'fixed'])
  // Three digits fail isPhoneNumber, so the lookup returns before it clears isKnownNumber.
  await enter('139')
  expect(shown()).toEqual(['teacher', 'fixed']) // no other number yet
  server.fail('/account/getusertype')
  await enter(NEWCOMER)
  // The flag is cleared before the request goes out, so a failed one frees the choice but keeps
  // the type.
  expect(shown()).toEqual(['teacher', 'free'])
  await enter(TEACHER)
  await enter('')
  expect(shown()).toEqual(['', 'free'])
  server.answer('/account/getusertype', { userType: null })
  await enter(NEWCOMER)
  expect(shown()).toEqual(['', 'free'])
})

test('a late answer changes nothing: not for the number before, nor what was chosen meanwhile', async () => {
  const { enter, shown, userType } = enterNumbers()
  const answerTeacher = server.hold(`/account/getusertype?phoneNumber=${TEACHER}`)
  const first = enter(TEACHER)
  const answerNewcomer = server.hold(`/account/getusertype?phoneNumber=${NEWCOMER}`)
  const second = enter(NEWCOMER)
  // The second lookup noted '' before it asked; finding 'student' now, it leaves that alone.
  userType.value = 'student'
  answerNewcomer()
  await second
  answerTeacher()
  await first
  expect(shown()).toEqual(['student', 'free'])
})
