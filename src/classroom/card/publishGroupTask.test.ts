/*
 * Checks that loading a group task leaves out a class whose end only the server knows of.
 */
import { expect, test } from 'vitest'
import { server } from '../../../tests/setup/server'
import { useFocusStore } from '@/service/state/focusStore'
import { fetchActiveTask } from './publishGroupTask'

test('a class that has ended since the lists were loaded gets no task, and the open one stays as it is', async () => {
  server.signIn('wang')
  server.db.rooms.find(({ id }) => id === 202)!.isEnded = true
  // The answer names both rooms without `isEnded`, so the end of 202 can only come from the check
  // of each room.
  server.answer('/teaching/teamtask/9', { id: 9, rooms: [{ id: 201 }, { id: 202 }] })
  const found = await fetchActiveTask(9, '所选班级均已结课，无法操作')
  expect([found?.rooms.map(({ id }) => id), found?.hasEndedRooms]).toEqual([[201], true])
  const { currentRoomEnded, roomEndedMap } = useFocusStore()
  expect([currentRoomEnded, roomEndedMap]).toEqual([false, { 201: false, 202: true }])
})
