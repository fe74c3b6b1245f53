import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { Network } from '@capacitor/network'
import { Preferences } from '@capacitor/preferences'
import { barcodeScanner } from './plugins/barcodeScanner'
import { camera } from './plugins/camera'
import { bugly } from './plugins/crashes'
import { fileOpener, fileSystem } from './plugins/files'
import { photoLibrary } from './plugins/photoLibrary'
import { safeArea } from './plugins/safeArea'
import { screenOrientation, statusBar } from './plugins/screen'
import { mobileLogin, weChat } from './plugins/signIn'
import { videoEditor } from './plugins/videoEditor'
import { browser, webView } from './plugins/webView'

/**
 * The one road to the phone app. In browsers only preferences, device and network answer. What else the phone has
 * gets a file in `plugins/`, with its form for browsers if there is one, and a line here.
 */
const bridge = {
  platform: Capacitor.getPlatform() as 'web' | 'ios' | 'android',
  /** The address by which the page can load a file of the device. */
  toWebAddress: Capacitor.convertFileSrc,
  app: App,
  device: Device,
  network: Network,
  preferences: Preferences,
  barcodeScanner,
  bugly,
  camera,
  fileOpener,
  fileSystem,
  photoLibrary,
  safeArea,
  screenOrientation,
  statusBar,
  mobileLogin,
  weChat,
  videoEditor,
  browser,
  webView,
}
type NativeBridge = typeof bridge

/** A page script may put another bridge, or parts of one, in place before the application loads. */
export const native: NativeBridge = Object.assign(
  bridge,
  (globalThis as { nativeBridge?: Partial<NativeBridge> }).nativeBridge,
)
