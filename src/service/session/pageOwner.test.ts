import { beforeEach, expect, test } from 'vitest'
import { server } from '../../../tests/setup/server'
import { toggleBookFav } from '../api/bookstore'
import { openDeviceDraft } from '../state/deviceDraft'
import { useUserStore } from '../state/userStore'
import { holdWrites } from './heldWrites'

const user = useUserStore()
const countFavs = () => server.db.bookFavs.length
const draft = openDeviceDraft<string, null>('feedback', 'form')

beforeEach(async () => {
  localStorage.clear()
  sessionStorage.clear()
  user.forgetOwner()
  server.signIn('lin')
  await user.fetchUserInfo()
})

test('what stands on a page is stored in nobody else’s name, until its owner is there again', async () => {
  const before = countFavs()
  server.signIn('student21')
  await user.lookAgain() // a page of another site has signed them in
  expect((await toggleBookFav({ id: 12 })).status).toBe(403)
  expect([countFavs(), user.userInfo.userName]).toEqual([before, 'lin'])
  server.signIn('lin')
  await user.lookAgain()
  expect((await toggleBookFav({ id: 12 })).status).toBe(200)
})

test('as long as nobody knows who has signed in, nothing is stored', async () => {
  user.clearStaleUserSession()
  server.signIn('student21')
  server.fail('/user/info', 500)
  const before = countFavs()
  const learning = holdWrites(user.learnUser())
  expect((await toggleBookFav({ id: 12 })).status).toBe(403)
  await learning
  expect(countFavs()).toBe(before)
})

test('a guest’s words go with whoever signs in, those of a user stay theirs', async () => {
  user.forgetOwner()
  draft.keep({ base: null, written: '访客的意见' })
  server.signIn('lin')
  await user.fetchUserInfo()
  expect(draft.find()?.written).toBe('访客的意见')
  user.clearStaleUserSession() // the session has ended, the form stands there
  draft.keep({ base: null, written: '小满的意见' })
  user.forgetOwner()
  expect(draft.find()).toBeNull()
  server.signIn('wang')
  await user.fetchUserInfo()
  expect(draft.find()).toBeNull()
  user.forgetOwner()
  server.signIn('lin')
  await user.fetchUserInfo()
  expect(draft.find()?.written).toBe('小满的意见')
})
