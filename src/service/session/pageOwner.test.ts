import { beforeEach, expect, test, vi } from 'vitest'
import { beginPage } from '../../../tests/setup/beginPage'
import { server } from '../../../tests/setup/server'
import { getCurrentUserInfo } from '../api/account'
import { toggleBookFav } from '../api/bookstore'
import { suppressNetworkReload } from '../network/networkReload'
import { openDeviceDraft } from '../state/deviceDraft'
import { useUserStore } from '../state/userStore'
import { holdWrites } from './heldWrites'
import { handPageOver, whenNoted } from './pageOwner'

const user = useUserStore()
const countFavs = () => server.db.bookFavs.length
const draft = openDeviceDraft<string, null>('feedback', 'form')

beforeEach(async () => {
  localStorage.clear()
  sessionStorage.clear()
  beginPage()
  server.signIn('lin')
  await user.fetchUserInfo()
})

test('what stands on a page is stored in nobody else’s name, until its owner is there again', async () => {
  const before = countFavs()
  server.signIn('student21')
  await user.lookAgain() // another page has signed them in
  user.updateUserInfo({ isAssistant: false })
  user.clearStaleUserSession()
  expect((await toggleBookFav({ id: 12 })).status).toBe(403)
  expect([countFavs(), user.userInfo.userName]).toEqual([before, 'lin'])
  server.signIn('lin')
  await user.lookAgain()
  expect((await toggleBookFav({ id: 12 })).status).toBe(200)
})

test('what somebody read is gone once they have signed out elsewhere, or somebody else in; what they write stays', async () => {
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  const letGo = suppressNetworkReload()
  server.db.sessions = {}
  const look = user.lookAgain()
  await getCurrentUserInfo() // it has its answer, too
  server.signIn('lin')
  letGo()
  await look
  expect([reload.mock.calls.length, user.isAuth]).toEqual([0, true])
  server.db.sessions = {}
  await user.lookAgain()
  expect([reload.mock.calls.length, user.isAuth]).toEqual([1, false])
  server.signIn('student21')
  await user.lookAgain()
  const letGoAgain = suppressNetworkReload()
  handPageOver()
  expect(reload).toHaveBeenCalledTimes(1)
  letGoAgain()
  await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(2))
})

test('where the platform sends ids as texts, what another page learns of its owner takes no page away', () => {
  const reload = vi.spyOn(location, 'reload').mockReturnValue().mockClear()
  localStorage.setItem('userInfo', '{"id":"5","nickName":"小满"}')
  whenNoted(handPageOver)(new StorageEvent('storage', { key: 'userInfo' }))
  expect(reload).not.toHaveBeenCalled()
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

test('a visitor’s words don’t stay with who was here last, unless that one’s own still stand on the page', async () => {
  const letGo = suppressNetworkReload(() => true)
  server.db.sessions = {}
  await user.fetchUserInfo()
  draft.keep({ base: null, written: '小满的意见' })
  letGo()
  await vi.waitFor(() => expect(draft.find()).toBeNull())
  draft.keep({ base: null, written: '访客的意见' })
  beginPage()
  server.signIn('lin')
  await user.fetchUserInfo()
  expect(draft.find()?.written).toBe('小满的意见')
})

test('a guest’s words go with whoever signs in, those of a user stay theirs', async () => {
  beginPage()
  draft.keep({ base: null, written: '访客的意见' })
  server.signIn('lin')
  await user.fetchUserInfo()
  expect(draft.find()?.written).toBe('访客的意见')
  user.clearStaleUserSession() // the session has ended, the form stands there
  draft.keep({ base: null, written: '小满的意见' })
  beginPage()
  expect(draft.find()).toBeNull()
  server.signIn('wang')
  await user.fetchUserInfo()
  expect(draft.find()).toBeNull()
  beginPage()
  server.signIn('lin')
  await user.fetchUserInfo()
  expect(draft.find()?.written).toBe('小满的意见')
})

test('a form that a guest leaves empty takes nothing away from whoever has signed in over it', async () => {
  draft.keep({ base: null, written: '小满的意见' })
  beginPage()
  const form = openDeviceDraft<string, null>('feedback', 'form')
  expect(form.find()).toBeNull()
  await user.fetchUserInfo()
  form.drop()
  expect(draft.find()?.written).toBe('小满的意见')
})
