/*
 * Compares the installed version with those the server names for the system, and opens at most one
 * dialog. A failed request or a status other than 200 ends it quietly. The update dialog is
 * decided first and returns, so the tip never appears beside it.
 */
import { Dialog } from 'quasar'
import { getAppVersion } from '@/service/api/app'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { lazyDialog } from '@/ui/lazyDialog'

/** Both are texts like "3.4.1". One that isn't compares as false. */
export function isVersionLower(first: string, second: string) {
  const [own, other] = [first, second].map(text =>
    [0, 1, 2].map(part => parseInt(text.split('.')[part] ?? '')),
  )
  // Only the first differing part decides: 3.4.1 and 3.10.0 differ at index 1, and 4 < 10 is true.
  // Equal versions give index -1, and undefined < undefined is false, as is each comparison with
  // NaN.
  const differing = own!.findIndex((part, index) => part !== other![index])
  return own![differing]! < other![differing]!
}

/** Asks for an update: always when the app is too old to work, else once for each new version. */
export async function checkAppVersion() {
  const { version } = await native.app.getInfo()
  const answer = await getAppVersion().catch(() => undefined)
  if (answer?.status !== 200) return
  const { data } = answer
  const system = platformFlags.isIos ? 'iOS' : 'android'
  const newest = data.latest?.[system] ?? ''

  if (isVersionLower(version, data[system] ?? '')) {
    const UpdateVersion = lazyDialog(() => import('./UpdateVersion.vue'))
    Dialog.create({ component: UpdateVersion, componentProps: { options: data } })
    return
  }
  const shownVersion = localStorage.getItem('tipVersion')
  if (!isVersionLower(version, newest) || (shownVersion && !isVersionLower(shownVersion, newest))) return
  localStorage.setItem('tipVersion', newest)
  const VersionTip = lazyDialog(() => import('./VersionTip.vue'))
  Dialog.create({ component: VersionTip, componentProps: { options: data } })
}
