import { Platform } from 'quasar'
import { isMobileDevice } from './isMobileDevice'
import { native } from './native'

const isNativeMobile = native.platform !== 'web'
const isIos = native.platform === 'ios' || !!Platform.is.ios
const isAndroid = native.platform === 'android' || !!Platform.is.android

/** What the page runs on, fixed when it loads. */
export const platformFlags = {
  /** Inside the phone app's web view. */
  isNativeMobile,
  isIos,
  isAndroid,
  /** A phone or tablet, in the app or in a browser. */
  isMobile: isNativeMobile || isMobileDevice,
  isIosNative: isNativeMobile && isIos,
  isAndroidNative: isNativeMobile && isAndroid,
}
