/*
 * Checks against a running server which host a call goes to once a college is chosen, and that a
 * timeout looks like a missing answer. The first test clears the shared tenant again to reach the
 * root.
 */
import { expect, test } from 'vitest'
import { hold } from '../../../tests/setup/onServer'
import { getTenantInfo } from '../api/app'
import { getAdminMenus } from '../api/reviews'
import { settings } from '../settings'
import { useGlobalStore } from '../state/globalStore'
import { requestAPI } from './requestAPI'

test('calls go to the chosen college, those of the review console to the one host for all', async () => {
  const { origin, host } = new URL(settings.apiOrigin)
  // A college's address is put together from the protocol, its identifier and this domain, so the
  // host keeps its port.
  Object.assign(settings, { adminApiOrigin: origin, mainSiteOrigin: origin, platformDomain: host })
  useGlobalStore().setTenantItem({ identifier: 'art', name: '江南艺术学院' })
  expect((await getTenantInfo()).data.name).toBe('江南艺术学院')
  const { status, request } = await getAdminMenus()
  expect([status, (request as XMLHttpRequest).responseURL]).toEqual([200, `${origin}/api/menus/index`])
  useGlobalStore().setTenantItem(null)
  expect((await getTenantInfo()).data.isRoot).toBe(true)
})

test('a call that takes too long fails as one without an answer', async () => {
  await hold('/user/info')
  await expect(requestAPI.get('/user/info', {}, { timeout: 20 })).rejects.toThrow('Network Error')
})
