import { isMobileDevice } from '@/service/native/isMobileDevice'
import { isPhoneApp } from './isPhoneApp'

const MOBILE_PAGE = '/m/index.html'
/** Some servers shorten its address. */
const isMobilePage = (path: string) => /^\/m(\/(index\.html)?)?$/.test(path)

/** Both entry pages hold the same application. A browser on the one for other devices belongs to this address. */
export function findOtherEntryPage({ pathname, search, hash }: Location) {
  if (isPhoneApp() || isMobileDevice === isMobilePage(pathname)) return undefined
  return `${isMobileDevice ? MOBILE_PAGE : '/index.html'}${search}${hash}`
}
