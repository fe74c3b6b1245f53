import { expect, test, vi } from 'vitest'
import type { Router } from 'vue-router'
import { settings } from '@/service/settings'
import { useUserStore } from '@/service/state/userStore'
import { server } from '../../../tests/setup/server'
import type { ScanResult } from '@/classroom/readScan'
import { dispatchScan } from './dispatchScan'

/** What a scan leads to: calls on the screen, routes and windows, in one list. */
async function scan(result: ScanResult, userId = 5) {
  // Passing 0 leaves the user without an id, which makes the scan that of a visitor.
  useUserStore().userInfo = userId ? { id: userId } : {}
  const seen: unknown[] = []
  const see = (what: unknown) => void seen.push(what)
  vi.stubGlobal('open', see)
  const router = { push: async (to: unknown) => see(to) } as unknown as Router
  await dispatchScan(result, router, { showCheckIn: see, showAttendance: see, openRoom: see })
  await new Promise(resolve => setTimeout(resolve)) // windows open after the tap
  return seen
}

test('a scanned code does what it stands for', async () => {
  const preview = `${settings.authoringSiteOrigin}/book/index.html#/reader/12`
  expect(await scan({ type: 'preview', url: preview })).toEqual([preview])
  expect(await scan({ type: 'preview', url: 'https://elsewhere.example/book/index.html#/reader' })).toEqual(
    [],
  )
  expect(await scan({ type: 'ROOM', code: '820416' })).toEqual(['820416'])
  // The same room code opened the class above; for a visitor dispatchScan returns before it gets
  // to rooms.
  expect(await scan({ type: 'Room', code: '820416' }, 0)).toEqual([])
  expect(await scan({ type: 'certification', code: 'a1', linkType: 'mode3' }, 0)).toEqual([
    { name: 'Certification', query: { code: 'a1', type: 'mode3' } },
  ])
})

// The first case loses its seconds and gets slashes for dashes. In the second, "ABSENT" becomes
// "finished" and its time is dropped.
test.each([
  [
    { status: 'Late', checkTime: '2026-10-14 08:03:20' },
    { status: 'late', time: '2026/10/14 08:03' },
  ],
  [
    { status: 'ABSENT', checkTime: '2026-10-14 08:03:20' },
    { status: 'finished', time: '' },
  ],
  [{ status: 'normal' }, { status: 'normal', time: '' }],
])('a check-in answered %o shows the card %o', async (answer, card) => {
  server.answer('/teaching/attendance/submit', answer)
  expect(await scan({ type: 'Attendance', code: 'k', teachingActivityId: 3 })).toEqual([card])
})
