import { platformFlags } from '../native/platformFlags'
import { parse } from './addresses'

/** Whether the user may be sent to `address`. The phone app also shows pages that the address itself holds. */
export function isSafeToOpen(address: string) {
  const protocol = parse(address)?.protocol ?? ''
  if (protocol === 'data:') return platformFlags.isNativeMobile
  return ['http:', 'https:', 'mailto:', 'tel:', location.protocol].includes(protocol)
}
