import type { AppVersionInfo } from '../../src/service/api/app.ts'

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
})
