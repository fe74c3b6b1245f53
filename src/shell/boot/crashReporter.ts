import type { App } from 'vue'
import type { Router } from 'vue-router'
import { platformFlags } from '@/service/native/platformFlags'
import { settings } from '@/service/settings'

/** Reports crashes when the installation has an address for it. */
export async function startCrashReporter(app: App, router: Router) {
  const dsn = platformFlags.isNativeMobile ? settings.crashReportsOfApp : settings.crashReportsOfWeb
  if (!dsn) return
  if (document.readyState !== 'complete')
    await new Promise(resolve => addEventListener('load', resolve, { once: true })) // the first screen goes first
  const { reportCrashes } = await import('./reportCrashes')
  reportCrashes(dsn, app, router)
}
