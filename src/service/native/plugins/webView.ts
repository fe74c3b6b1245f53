import { registerPlugin, type PluginListenerHandle } from '@capacitor/core'

export interface WebViewPage {
  url: string
  title: string
  /** Runs in the page before it shows. */
  preShowScript?: string
  isPresentAfterPageLoad?: boolean
}

/** What a page above the app's own reports to whoever opened it. */
interface WebViewEvents {
  urlChangeEvent: unknown
  messageFromWebview: { detail: { message: string; data?: { taskId?: number | string } } }
  closeEvent: unknown
}

/** A page above the app's own. */
export const webView = registerPlugin<{
  open(page: WebViewPage): Promise<void>
  executeScript(script: { code: string }): Promise<void>
  addListener<Name extends keyof WebViewEvents>(
    name: Name,
    handler: (event: WebViewEvents[Name]) => void,
  ): Promise<PluginListenerHandle>
}>('InAppWebView')

/** The phone's own browser. */
export const browser = registerPlugin<{ open(page: { url: string }): Promise<void> }>('Browser')
