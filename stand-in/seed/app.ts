import type { AppVersionInfo } from '../../src/service/api/app.ts'
import type { settings } from '../../src/service/settings.ts'

const store = 'https://app.example/zentova'
const release: AppVersionInfo = {
  iOS: '3.0.0',
  android: '3.0.0',
  latest: { iOS: '3.4.1', android: '3.4.1', iOSUrl: `${store}/ios`, androidUrl: `${store}/android` },
}

export const seedApp = () => ({
  appRelease: structuredClone(release),
  /** Whether phones offer to sign in as a guest. */
  isGuestWelcome: true,
  /** Laid over the settings that the pages are served. */
  settings: { officePreviewScript: '/libs/officepreview.js' } as Partial<typeof settings>,
  /** What the crash reporter has sent: its address is "http://key@" + the platform's host + "/1". */
  crashReports: [] as string[],
})
