import type { TaskDetails } from '@/service/api/taskRecords'
import { platformFlags } from '@/service/native/platformFlags'
import { settings } from '@/service/settings'
import { isWebUrl } from '@/service/web/addresses'
import { getTaskUrl } from '../getTaskUrl'

/** Where a simulation runs. What other makers have prepared for their own player is shown by ours. "" is nothing. */
export function getSimulationPage(task: TaskDetails) {
  const url = getTaskUrl(task) ?? ''
  if (!url || !isWebUrl(url)) return ''
  const isForPlayer = url.includes('tarqwebglplayer/index.html') && task.attributes?.thirdid
  const content = isForPlayer && new URL(url, location.href).searchParams.get('res')
  if (!content) return url
  const player = platformFlags.isNativeMobile
    ? './unity-ar/index.html' // comes with the app
    : `${settings.cdnOrigin}/libs/arplayer/v1.0.0/index.html`
  return `${player}?res=${content.replace(/^http:/, 'https:')}` // the player reads it as it is
}

/** Old pages were drawn for a canvas of one size, in px. */
export const CANVAS = { width: 1366, height: 806 }

export const hasFixedCanvas = (page: string) =>
  !platformFlags.isNativeMobile &&
  /\/files\/h5\//i.test(page) &&
  !/unity-ar\/|arplayer\/|tarqwebglplayer/.test(page)

/** How much larger or smaller such a page is shown in a space. Where that is wide the page may go on beyond its edge. */
export function scaleCanvas(space: { width: number; height: number }, isLandscape: boolean) {
  const byHeight = space.height / CANVAS.height
  return isLandscape ? byHeight : Math.min(space.width / CANVAS.width, byHeight)
}
