/*
 * Feeds the protocol plain strings: addresses on slides, which count only from the main site's
 * origin and with all three parameters present, and messages, which end up on the bus, in the
 * connection callback or nowhere.
 */
import { expect, test, vi } from 'vitest'
import { settings } from '@/service/settings'
import { controlBus, readSlideLink, receiveAction } from './protocol'

test.each([
  ['/slide?type=vote&id=7&preview=true', { type: 'vote', id: '7', preview: 'true' }],
  ['/slide?type=vote&id=7&preview=', { type: 'vote', id: '7', preview: '' }],
  ['/slide?type=vote&id=7', undefined],
  ['https://www.example.cn.evil.com/slide?type=vote&id=7&preview=', undefined],
  ['javascript:alert(1)', undefined],
])('%s leads to %j', (address, link) => {
  settings.mainSiteOrigin = 'https://www.example.cn'
  expect(readSlideLink(address)).toEqual(link)
})

test('actions reach whoever listens, and what can’t be read reaches nobody', () => {
  const [goto, connected] = [vi.fn(), vi.fn()]
  controlBus.on('GOTO_SLIDE', goto)
  const send = (type: string, metadata?: object) =>
    receiveAction(JSON.stringify({ type, timestamp: 1, metadata }), connected)
  send('GOTO_SLIDE', { page: 3 })
  send('CONNECTED_STATUS', { end: true, status: true })
  // Neither listener may hear this one: the phone itself sends it, so an incoming copy is dropped,
  // though it reads perfectly well.
  send('NEXT_ANIMATION')
  receiveAction('no JSON', connected)
  expect(goto.mock.calls).toEqual([[{ page: 3 }]])
  expect(connected.mock.calls).toEqual([[{ end: true, status: true }]])
})
