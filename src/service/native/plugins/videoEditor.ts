/*
 * Hands a video's path and the wanted measures to the phone's transcoder and resolves with the new
 * file's path, while progress arrives separately as events.
 */
import { registerPlugin, type PluginListenerHandle } from '@capacitor/core'

interface Transcoding {
  width: number
  height: number
  keepAspectRatio: boolean
  /** Pictures a second. */
  fps: number
}

/** Makes videos smaller. */
export const videoEditor = registerPlugin<{
  edit(video: { path: string; transcode: Transcoding }): Promise<{ file: { path: string } }>
  /** `progress` goes from 0 to 1. */
  addListener(
    event: 'transcodeProgress',
    handler: (event: { progress: number }) => void,
  ): Promise<PluginListenerHandle>
}>('VideoEditor')
