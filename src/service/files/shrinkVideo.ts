import { native } from '../native/native'
import { platformFlags } from '../native/platformFlags'
import { base64ToBlob, toBase64 } from './base64'
import { getExtension } from './uploadedFile'
import type { UploadProgress } from './uploadRules'

const SLICE = 1_048_576 // bytes: a video never becomes one text as a whole

type Report = (progress: UploadProgress) => void

/** Copies a file into the app's cache, where the phone's video editor finds it. */
async function copyToCache(file: File, path: string, report: Report) {
  const place = { path, directory: 'CACHE' } as const
  await native.fileSystem.writeFile({ ...place, data: '' })
  for (let start = 0; start < file.size; start += SLICE) {
    await native.fileSystem.appendFile({ ...place, data: await toBase64(file.slice(start, start + SLICE)) })
    report({ percent: (Math.min(start + SLICE, file.size) / file.size) * 30, stage: 'writing' })
  }
  const { uri } = await native.fileSystem.getUri(place)
  return uri.startsWith('file://') ? uri : `file://${uri}`
}

async function transcode(path: string, report: Report) {
  report({ percent: 30, stage: 'compressing' })
  const listener = await native.videoEditor
    .addListener('transcodeProgress', ({ progress }) =>
      report({ percent: 30 + 50 * progress, stage: 'compressing' }),
    )
    .catch(() => undefined) // it works without telling how far it is
  try {
    const size = { width: 1080, height: 1920, keepAspectRatio: true, fps: 30 }
    const { file } = await native.videoEditor.edit({ path, transcode: size })
    return file.path
  } finally {
    await listener?.remove()
  }
}

/** Reads what the video editor has written: by its address, or else from the folders where it may lie. */
async function readVideo(path: string) {
  if (!path) throw new Error('empty file path')
  if (path.startsWith('file://')) {
    const answer = await fetch(native.toWebAddress(path)).catch(() => undefined)
    if (answer?.ok) return answer.blob()
  }
  const name = path.split('/').pop()!
  for (const directory of ['CACHE', 'DATA', 'DOCUMENTS'] as const) {
    const kept = await native.fileSystem.readFile({ path: name, directory }).catch(() => undefined)
    if (kept) return base64ToBlob(kept.data, 'video/mp4')
  }
  return base64ToBlob((await native.fileSystem.readFile({ path })).data, 'video/mp4')
}

const forget = (path: string) =>
  native.fileSystem.deleteFile({ path: path.split('/').pop()!, directory: 'CACHE' }).catch(() => {}) // the system will

/** Whether the iOS app makes a file smaller before it is sent. */
export const isVideoToShrink = ({ name }: File) =>
  platformFlags.isIosNative && ['mp4', 'mov'].includes(getExtension(name))

/** A video of at most 1080 by 1920 px in place of the chosen one. Only the iOS app can do this. */
export async function shrinkVideo(file: File, report: Report = () => {}) {
  report({ percent: 0, stage: 'writing' })
  const copy = `temp_video_${Date.now()}.${getExtension(file.name)}`
  let made = ''
  try {
    made = await transcode(await copyToCache(file, copy, report), report)
    const name = file.name.endsWith('.mp4') ? file.name : `${file.name.replace(/\.[^.]*$/, '')}.mp4`
    return new File([await readVideo(made)], name, { type: 'video/mp4' })
  } finally {
    await Promise.all([copy, made].filter(Boolean).map(forget))
  }
}
