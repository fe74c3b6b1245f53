import { expect, test } from 'vitest'
import { server } from '../../../tests/setup/server'
import { useFocusStore } from '../state/focusStore'
import { useGlobalStore } from '../state/globalStore'
import { waitForBookInfo } from './bookInfo'
import { fetchRoomList, waitForRoomList } from './roomList'

const [lastTerm, thisTerm] = [50, 51].map(semesterId => ({ bookId: 12, semesterId }))
const listRooms = () => useGlobalStore().roomList.map(({ id }) => id)

test('a form offers the classes of its own term, however many were opened before and whatever comes late', async () => {
  server.signIn('wang')
  const release = server.hold('/room/listbysemester?bookId=12&semesterId=50')
  const late = fetchRoomList(lastTerm!)
  expect(await waitForRoomList({ bookId: '12', semesterId: '51' })).toBe(true)
  release()
  expect([await late, listRooms()]).toEqual([false, [201, 202]])
  server.fail('/room/listbysemester') // not asked again
  expect([await waitForRoomList(thisTerm!), listRooms()]).toEqual([true, [201, 202]])

  expect([await waitForRoomList(lastTerm!), listRooms()]).toEqual([false, []])
  expect([await waitForRoomList(lastTerm!), listRooms()]).toEqual([true, [200]])
  expect(useFocusStore().roomEndedMap).toEqual({ 200: true })
})

test('the record of the book in the address takes the place of another one, but not of one opened since', async () => {
  const store = useGlobalStore()
  store.setBookInfo({ id: 11 })
  expect([await waitForBookInfo('12'), store.bookInfo.name]).toEqual([true, '数据结构与算法基础'])
  const release = server.hold('/book/contents')
  const late = waitForBookInfo(11)
  store.setBookInfo({ id: 13 })
  release()
  expect([await late, store.bookInfo.id]).toEqual([false, 13])
})
