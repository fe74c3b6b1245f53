/*
 * Compares whole results of `readScan`, for codes built by the app's own link builder as well as
 * for addresses written out by hand.
 */
import { expect, test } from 'vitest'
import { settings } from '@/service/settings'
import { buildClassroomDeepLink } from '@/service/tables/classroomLink'
import { readScan, type ScanResult } from './readScan'

const site = settings.authoringSiteOrigin
const reader = `${site}/book/index.html#/reader/12`

// The reader's query lies behind the "#", so an outer `?b=2` is joined to it as `&b=2`. The
// sign-in address is encoded twice: `searchParams` undoes one layer, `decodeURIComponent` the
// other. The invitation's `x_1` stays whole because certification links are recognised before an
// underscore can split off an id.
test.each<[what: string, text: string, read: ScanResult]>([
  [
    'an attendance',
    buildClassroomDeepLink('Attendance', '382091', 17),
    { type: 'Attendance', code: '382091', teachingActivityId: 17 },
  ],
  ['a class', buildClassroomDeepLink('Room', '820416'), { type: 'Room', code: '820416' }],
  [
    'an invitation',
    'https://a.b/#/personal/certification?code=x_1&type=3',
    { type: 'certification', code: 'x_1', linkType: '3' },
  ],
  ['a preview', `${reader}?a=1`, { type: 'preview', url: `${reader}?a=1` }],
  [
    'a preview with two queries',
    `${site}/book/index.html?b=2#/reader/12?a=1`,
    { type: 'preview', url: `${reader}?a=1&b=2` },
  ],
  [
    'a preview behind a sign-in',
    `https://a.b/login?returnUrl=${encodeURIComponent(encodeURIComponent(reader))}`,
    { type: 'preview', url: reader },
  ],
  ['a bare text', '820416', { type: '820416', code: '' }],
])('%s is read from its code', (_, text, read) => expect(readScan(text)).toEqual(read))

// Both texts contain the reader's path, so the resolver does return an address, and the decision
// falls to `isAuthoringUrl`.
test('a page that only looks like the authoring site’s is no preview', () => {
  // Begins with the complete origin, so comparing mere beginnings would accept it.
  const foreign = `${site}.evil.example/book/index.html#/reader/12`
  expect(readScan(foreign).type).not.toBe('preview')
  expect(readScan(`https://a.b/?returnUrl=${encodeURIComponent(foreign)}`).type).not.toBe('preview')
})
