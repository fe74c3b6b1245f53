/*
 * Follows the address given to WeChat's authorisation page and the binding mark kept in session
 * storage. Mocking location.assign keeps the test page in place and records where it would have
 * gone.
 */
import { expect, test, vi } from 'vitest'
import { server } from '../../tests/setup/server'
import { settings } from '@/service/settings'
import { leaveForWeixin, takeBindingMark } from './leaveForWeixin'

test('WeChat returns to the same screen of the main site, which hands a college’s visitors on', async () => {
  history.replaceState(null, '', '/m/index.html?from=poster#/shelf?tab=2')
  const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
  vi.spyOn(location, 'host', 'get').mockReturnValue('art.platform.test')
  const { origin } = server
  Object.assign(settings, { apiOrigin: origin, mainSiteOrigin: origin, platformDomain: 'platform.test' })

  await leaveForWeixin('login')
  const { searchParams } = new URL(assign.mock.calls[0]![0])
  // Only path and hash are carried over, so from=poster is gone.
  expect(searchParams.get('redirectUri')).toBe(`${server.origin}/m/index.html?subsite=art#/shelf?tab=2`)
  expect(searchParams.get('state')).toBe('login')
  expect(takeBindingMark()).toBe(false)

  await leaveForWeixin('bind')
  // Taking the mark removes it, hence true, then false.
  expect([takeBindingMark(), takeBindingMark()]).toEqual([true, false])
})
