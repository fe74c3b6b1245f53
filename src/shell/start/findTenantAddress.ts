import { settings } from '@/service/settings'
import { isInPlatformDomain } from '@/service/web/addresses'

/** WeChat sends its `code` only to the main site. `subsite` names the college's site that the user had left. */
export function findTenantAddress({ href }: Location) {
  const address = new URL(href)
  const { searchParams } = address
  const subsite = searchParams.get('subsite') ?? ''
  if (!searchParams.get('code') || !/^[a-z\d-]+$/i.test(subsite) || !isInPlatformDomain(address))
    return undefined
  address.host = `${subsite}.${settings.platformDomain}`
  searchParams.delete('subsite')
  return address.href
}
