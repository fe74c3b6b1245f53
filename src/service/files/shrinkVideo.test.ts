/*
 * Follows uploads through shrinking, sending and cleaning up, with the phone's plugins replaced by
 * fakes over one in-memory cache. The fakes hold Base64 text by path, as the file system plugin
 * does, while the upload itself goes to the test server. Before each test the cache is emptied and
 * the platform set to the iOS app.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { native } from '../native/native'
import { platformFlags } from '../native/platformFlags'
import { settings } from '../settings'
import { uploadUserFile } from './uploadUserFile'

/** The phone's cache: contents by path. */
let cache: Record<string, string>
/**
 * The result's content names its input, with the digits of the time-stamped name replaced by "N",
 * so that its length is the same on every run.
 */
const edit = vi.fn(async ({ path }: { path: string }) => {
  cache['small.mp4'] = btoa(`small ${path.split('/').pop()!.replace(/\d+/, 'N')}`)
  return { file: { path: 'file:///cache/small.mp4' } }
})

beforeEach(() => {
  cache = {}
  // This forgets the calls but keeps the implementation, so a rejection set in one test isn't
  // undone here.
  edit.mockClear()
  settings.fileServerOrigin = server.origin
  Object.assign(platformFlags, { isIosNative: true })
  Object.assign(native, {
    // Fetching this address fails, so the video is read through the file system instead. The
    // rejected listener shows that shrinking goes on without progress events.
    toWebAddress: () => 'capacitor://nothing',
    videoEditor: { edit, addListener: () => Promise.reject(new Error('no events')) },
    fileSystem: {
      writeFile: async ({ path, data }: { path: string; data: string }) => ((cache[path] = data), {}),
      appendFile: async ({ path, data }: { path: string; data: string }) => void (cache[path] += data),
      getUri: async ({ path }: { path: string }) => ({ uri: `/cache/${path}` }),
      deleteFile: async ({ path }: { path: string }) => void delete cache[path],
      async readFile({ path }: { path: string }) {
        // A missing file has to reject, as that sends the reader on to the next folder.
        if (!(path in cache)) throw new Error('File does not exist')
        return { data: cache[path] }
      },
    },
  })
})
const upload = (name: string, isVideoSentAnyway = false) => {
  const onProgress = vi.fn()
  const stored = uploadUserFile(new File(['a long film'], name), { onProgress, isVideoSentAnyway })
  return {
    stored,
    // A Set keeps the order of first appearance, so repeated progress reports collapse into the
    // sequence of stages.
    listStages: () => [...new Set(onProgress.mock.calls.map(([{ stage }]) => stage as string))],
  }
}

test('the iOS app sends a video smaller than it was, and leaves nothing in its cache', async () => {
  const { stored, listStages } = upload('实验.MOV')
  // The size is that of the fake's output, 22 bytes, not the 11 of the chosen file; the ending
  // changes to .mp4 with the content.
  expect(await stored).toMatchObject({ fileName: '实验.mp4', fileSize: 'small temp_video_N.mov'.length })
  expect(listStages()).toEqual(['writing', 'compressing', 'uploading'])
  expect(cache).toEqual({})
})

test('a video that cannot be made smaller fails, or is sent as it is where that is wanted', async () => {
  edit.mockRejectedValue(new Error('编码失败'))
  await expect(upload('实验.mp4').stored).rejects.toThrow('编码失败')
  expect(await upload('实验.mp4', true).stored).toMatchObject({ fileName: '实验.mp4', fileSize: 11 })
  // The copy made for the editor is deleted even when the editor fails.
  expect(cache).toEqual({})
})

test('elsewhere videos go out as they are', async () => {
  Object.assign(platformFlags, { isIosNative: false })
  expect(await upload('实验.mov').stored).toMatchObject({ fileName: '实验.mov', fileSize: 11 })
  expect(edit).not.toHaveBeenCalled()
})
