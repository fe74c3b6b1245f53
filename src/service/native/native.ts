import { App } from '@capacitor/app'
import { Capacitor, registerPlugin } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { Network } from '@capacitor/network'
import { Preferences } from '@capacitor/preferences'

/** Ends a subscription to the phone app. */
interface Listener {
  remove: () => Promise<void>
}

export interface Insets {
  top: number
  bottom: number
  left: number
  right: number
}

/** What the carrier's own page reports: a token, or why there is none. */
export interface CarrierAnswer {
  success: boolean
  token?: string
  code?: string
}

export interface WebViewPage {
  url: string
  title: string
  /** Runs in the page before it shows. */
  preShowScript?: string
  isPresentAfterPageLoad?: boolean
}

/** A file or folder in one of the folders that the app has on the device. */
export interface FilePlace {
  path: string
  directory: 'LIBRARY'
}

/** What a page above the app's own reports to whoever opened it. */
interface WebViewEvents {
  urlChangeEvent: unknown
  messageFromWebview: { detail: { message: string; data?: { taskId?: number | string } } }
  closeEvent: unknown
}

/** The phone app's own plug-ins, beside those of the bridge's packages. */
interface OwnPlugins {
  safeArea: {
    getInsets(): Promise<Partial<Insets>>
    addListener(event: 'safeAreaChange', handler: (insets: Partial<Insets>) => void): Promise<Listener>
  }
  bugly: { initBugly(): Promise<void>; exitApp(): Promise<void> }
  mobileLogin: {
    onekeyInit(): Promise<void>
    onekeyLogin(): Promise<CarrierAnswer>
    onekeyBind(): Promise<CarrierAnswer>
    closeAuthPage(): Promise<void>
  }
  weChat: {
    isInstalled(): Promise<{ installed: boolean }>
    authorize(request: { scope: string; state: string }): Promise<{ code?: string }>
  }
  statusBar: {
    setBackgroundColor(colour: { color: string }): Promise<void>
    /** "LIGHT" is drawn for a light background. */
    setStyle(style: { style: 'LIGHT' | 'DARK' }): Promise<void>
    hide(): Promise<void>
    show(): Promise<void>
  }
  screenOrientation: {
    lock(options: { orientation: 'portrait' }): Promise<void>
    unlock(): Promise<void>
  }
  webView: {
    open(page: WebViewPage): Promise<void>
    executeScript(script: { code: string }): Promise<void>
    addListener<Name extends keyof WebViewEvents>(
      name: Name,
      handler: (event: WebViewEvents[Name]) => void,
    ): Promise<Listener>
  }
  browser: { open(page: { url: string }): Promise<void> }
  fileSystem: {
    stat(file: FilePlace): Promise<object>
    getUri(file: FilePlace): Promise<{ uri: string }>
    mkdir(folder: FilePlace & { recursive: boolean }): Promise<void>
    downloadFile(file: FilePlace & { url: string }): Promise<object>
    /** `data` is in Base64. */
    writeFile(file: FilePlace & { data: string }): Promise<object>
    deleteFile(file: FilePlace): Promise<void>
  }
  fileOpener: { open(file: { filePath: string; openWithDefault: boolean }): Promise<void> }
}

/** The one road to the phone app. In browsers only preferences, device and network answer. */
const bridge = {
  platform: Capacitor.getPlatform() as 'web' | 'ios' | 'android',
  app: App,
  device: Device,
  network: Network,
  preferences: Preferences,
  safeArea: registerPlugin<OwnPlugins['safeArea']>('SafeArea'),
  bugly: registerPlugin<OwnPlugins['bugly']>('MyBugly'),
  mobileLogin: registerPlugin<OwnPlugins['mobileLogin']>('MobileLoginPlugin'),
  weChat: registerPlugin<OwnPlugins['weChat']>('WeChat'),
  statusBar: registerPlugin<OwnPlugins['statusBar']>('StatusBar'),
  screenOrientation: registerPlugin<OwnPlugins['screenOrientation']>('ScreenOrientation'),
  webView: registerPlugin<OwnPlugins['webView']>('InAppWebView'),
  browser: registerPlugin<OwnPlugins['browser']>('Browser'),
  fileSystem: registerPlugin<OwnPlugins['fileSystem']>('Filesystem'),
  fileOpener: registerPlugin<OwnPlugins['fileOpener']>('FileOpener'),
}
export type NativeBridge = typeof bridge

/** A page script may put another bridge, or parts of one, in place before the application loads. */
export const native: NativeBridge = Object.assign(
  bridge,
  (globalThis as { nativeBridge?: Partial<NativeBridge> }).nativeBridge,
)
