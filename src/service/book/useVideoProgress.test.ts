/*
 * Saves places in videos and reads them back as different users, sharing one stored list. The
 * functions are taken once for all tests, which works because they look up the user and the
 * storage at each call.
 */
import { beforeEach, expect, test } from 'vitest'
import { beginPage } from '../../../tests/setup/beginPage'
import { useUserStore } from '../state/userStore'
import { useVideoProgress } from './useVideoProgress'

const { getVideoId, getCurrentVideoInfo, saveVideoInfo } = useVideoProgress()
function signIn(id: number) {
  beginPage()
  useUserStore().keepUserInfo({ id })
}
beforeEach(() => {
  localStorage.clear()
  signIn(5)
})

test('a video goes on where it was left', () => {
  // An empty resource id is passed over, so this becomes "t-8", while the next line gives "r-5"
  // and is replaced by the third save.
  saveVideoInfo({ id: getVideoId('', 8), currentTime: 10, percent: 0.1 })
  saveVideoInfo({ id: getVideoId(5, 8), currentTime: 20, percent: 0.2 })
  saveVideoInfo({ id: 'r-5', currentTime: 30 })
  expect(getCurrentVideoInfo('t-8')).toMatchObject({ currentTime: 10, percent: 0.1 })
  expect(getCurrentVideoInfo('r-5')).toMatchObject({ currentTime: 30 })
  // An undefined percent is dropped when the list is turned into JSON.
  expect(getCurrentVideoInfo('r-5')).not.toHaveProperty('percent')
})

test('the next student at the same device doesn’t go on where another one has stopped', () => {
  saveVideoInfo({ id: 'r-5', currentTime: 30, percent: 0.9 })
  signIn(6)
  expect(getCurrentVideoInfo('r-5')).toBeUndefined()
  // Only the user's own entry is replaced, so "r-5" now stands in the list twice, for users 5 and
  // 6.
  saveVideoInfo({ id: 'r-5', currentTime: 2, percent: 0.1 })
  signIn(5)
  expect(getCurrentVideoInfo('r-5')).toMatchObject({ currentTime: 30, percent: 0.9 })
})

test('what another tab has stored stays', () => {
  saveVideoInfo({ id: 'r-5', currentTime: 30 })
  // An entry without a userId counts as the current user's.
  localStorage.setItem('videoInfoV2', JSON.stringify([{ id: 'r-5', currentTime: 60 }]))
  expect(getCurrentVideoInfo('r-5')?.currentTime).toBe(60)
  // Saving starts from the list as stored now, not from the page's copy, which still has 30 for
  // "r-5".
  saveVideoInfo({ id: 'r-7', currentTime: 1 })
  expect(getCurrentVideoInfo('r-5')?.currentTime).toBe(60)
})

// All three fall back to the page's own copy. Clearing localStorage doesn't empty that variable,
// so the test looks for its entry among possible others.
test.each(['{', '{"a":1}', 'null'])('stored text that holds no list (%s) is forgotten', text => {
  localStorage.setItem('videoInfoV2', text)
  saveVideoInfo({ id: 'r-5', currentTime: 30 })
  expect(JSON.parse(localStorage.getItem('videoInfoV2')!)).toContainEqual({
    id: 'r-5',
    currentTime: 30,
    userId: 5,
  })
})
