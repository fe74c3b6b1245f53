import { Dialog, Notify, type DialogChainObject } from 'quasar'
import { getFileVideo } from '@/service/api/files'
import { isWebUrl } from '@/service/web/addresses'
import type { VideoToPlay } from '../previewVideo'

/** The address that may be played. Whoever may not see a video of a book hears why. */
async function findAddress({ url, bookId, resourceId, taskId }: VideoToPlay) {
  if (!bookId) return url
  const answer = await getFileVideo({ bookId, resourceId, taskId })
  if (answer.status !== 200) return undefined
  const { status, message, data } = answer.data
  if (status) return data
  Notify.create({ type: 'warning', message })
}

let latest: VideoToPlay | undefined
let shown: DialogChainObject | undefined

/** Closes the video that plays already. */
export async function showVideo(video: VideoToPlay, isStillHere: () => boolean) {
  const wanted = (latest = { ...video }) // the same one may be asked for twice
  shown?.hide()
  const [address, player] = await Promise.all([findAddress(video), import('./PreviewVideo.vue')])
  if (latest !== wanted || !isStillHere() || !address) return
  if (!isWebUrl(address) && !address.startsWith('blob:')) return
  const dialog = Dialog.create({ component: player.default, componentProps: { address, video } })
  shown = dialog.onDismiss(() => shown === dialog && (shown = undefined))
}
