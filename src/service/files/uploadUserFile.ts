import { buildImageUrl } from '../web/imageUrl'
import { sendFile } from './sendFile'
import { isVideoToShrink, shrinkVideo } from './shrinkVideo'
import { getExtension, type UploadedFile } from './uploadedFile'
import type { UploadProgress } from './uploadRules'

/** The phone couldn't prepare a video. */
export class VideoError extends Error {}

interface UploadOptions {
  onProgress?: (progress: UploadProgress) => void
  signal?: AbortSignal
  /** A video that couldn't be made smaller is sent as it is, instead of failing. */
  isVideoSentAnyway?: boolean
}

/** Stores a file that the user has chosen. The iOS app makes videos smaller first: that is most of their way. */
export async function uploadUserFile(
  file: File,
  { onProgress, signal, isVideoSentAnyway }: UploadOptions = {},
): Promise<UploadedFile> {
  let content = file
  if (isVideoToShrink(file))
    content = await shrinkVideo(file, onProgress).catch((error: unknown) => {
      if (isVideoSentAnyway) return file
      throw new VideoError(error instanceof Error ? error.message : '')
    })
  const start = content === file ? 0 : 90
  const report = (percent: number) =>
    onProgress?.({ percent: start + (percent * (100 - start)) / 100, stage: 'uploading' })
  report(0)
  const stored = await sendFile(content, content.name, { signal, onProgress: report })
  return {
    fileName: stored.file_name || content.name,
    fileExt: stored.ext || getExtension(content.name),
    fileKey: stored.key,
    fileSize: stored.file_length || file.size,
    url: stored.url || buildImageUrl(stored.key),
    id: '',
  }
}
