/*
 * Loads classes of two terms against a test server that can delay or fail requests, and watches
 * both the answers and the global store. The steps build on each other, since the module remembers
 * its last load.
 */
import { expect, test } from 'vitest'
import { server } from '../../../tests/setup/server'
import { useFocusStore } from '../state/focusStore'
import { useGlobalStore } from '../state/globalStore'
import { fetchRoomList, waitForRoomList } from './roomList'

const [lastTerm, thisTerm] = [50, 51].map(semesterId => ({ bookId: 12, semesterId }))
const listRooms = () => useGlobalStore().roomList.map(({ id }) => id)

test('a form offers the classes of its own term, however many were opened before and whatever comes late', async () => {
  server.signIn('wang')
  const release = server.hold('/room/listbysemester?bookId=12&semesterId=50')
  const late = fetchRoomList(lastTerm!)
  // Ids given as text describe the same term as numbers do. This load replaces the held one, whose
  // answer then finds itself outdated and leaves the list alone.
  expect(await waitForRoomList({ bookId: '12', semesterId: '51' })).toBe(true)
  release()
  expect([await late, listRooms()]).toEqual([false, [201, 202]])
  server.fail('/room/listbysemester') // not asked again
  expect([await waitForRoomList(thisTerm!), listRooms()]).toEqual([true, [201, 202]])

  // The failure set up above is used only now. The change of term has emptied the list beforehand,
  // so nothing of term 51 remains; the next call sees a failed load and asks again.
  expect([await waitForRoomList(lastTerm!), listRooms()]).toEqual([false, []])
  expect([await waitForRoomList(lastTerm!), listRooms()]).toEqual([true, [200]])
  expect(useFocusStore().roomEndedMap).toEqual({ 200: true })
})

test('known classes stay while the platform can’t be asked for them', async () => {
  server.signIn('wang')
  await fetchRoomList(thisTerm!)
  // The second round starts from a load that has failed itself: the list must survive that too, as
  // the term is still the same.
  for (let failures = 0; failures < 2; failures++) {
    server.fail('/room/listbysemester')
    expect([await fetchRoomList(thisTerm!), listRooms()]).toEqual([false, [201, 202]])
  }
  expect(await waitForRoomList(thisTerm!)).toBe(true)
})
