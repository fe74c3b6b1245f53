import { browserTracingIntegration, init, makeFetchTransport, replayIntegration } from '@sentry/vue'
import type { App } from 'vue'
import type { Router } from 'vue-router'
import { settings } from '@/service/settings'
import { withoutSecrets } from './withoutSecrets'

/** New with every release. */
const RELEASE = '3.4.1.25ad5'

/** What isn't ours to mend, or is told to the user already. */
const ignoreErrors = [
  'User cancelled photos app',
  'refresh token error',
  /^ResizeObserver loop/,
  /^Script error\.?$/,
  /dynamically imported module|importing a module script|unable to preload/i,
  // of browser extensions, toolbars and scripts that others put into pages
  'top.GLOBALS',
  'originalCreateNotification',
  'canvas.contentDocument',
  'MyApp_RemoveAllHighlights',
  'atomicFindClose',
  'conduitPage',
  /WeixinJSBridge|_AutofillCallbackHandler|instantSearchSDKJSBridge/,
]
const denyUrls = [
  /^(chrome|moz|safari(-web)?)-extension:/,
  /^(chrome|resource|about):/,
  /^https?:\/\/(127\.0\.0\.1|localhost):4001\//,
  /(doubleclick|googlesyndication|google-analytics|googletagmanager|cnzz|hm\.baidu)\./,
  /(connect\.facebook|platform\.twitter|widgets?\.weibo)\./,
  /webappstoolbarba\.texthelp|metrics\.itunes\.apple/,
]

/** Reports crashes, slow navigations and what led to an error to `dsn`. */
export function reportCrashes(dsn: string, app: App, router: Router) {
  // the phone app's pages have an address of their own
  const ownSites = [/^https:\/\/localhost/, location.origin, settings.mainSiteOrigin, settings.platformDomain]
  init({
    app,
    dsn,
    release: RELEASE,
    transport: options => withoutSecrets(makeFetchTransport(options)),
    integrations: [
      browserTracingIntegration({ router }),
      replayIntegration({ useCompression: false }), // that would hide secrets from the transport, which compresses too
    ],
    tracePropagationTargets: [/\/api-v2\//], // other servers don't allow the headers that a trace adds
    tracesSampleRate: 0.25,
    replaysSessionSampleRate: 0.1,
    replaysOnErrorSampleRate: 1,
    ignoreErrors,
    denyUrls,
    allowUrls: ownSites,
    attachProps: false, // components are handed tokens too
  })
}
