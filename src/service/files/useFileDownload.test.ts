/*
 * Runs startDownload against a make-believe phone whose folder is the object `kept`. Before each
 * test the folder is emptied and `native` gets fakes that read and change it, so `kept` shows what
 * stayed on the phone, `opened` what was shown to the user and `notice` what the user was told.
 * Addresses on the cdn host go through the `downloadFile` fake, which writes 'from the network';
 * those at `server` go through requestAPI and arrive by `writeFile`. For the browser, tests switch
 * `isNativeMobile` off and watch the clicks on links.
 */
import { Notify } from 'quasar'
import { beforeEach, expect, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { native } from '../native/native'
import { platformFlags } from '../native/platformFlags'
import { settings } from '../settings'
import { useFileDownload } from './useFileDownload'

/** The phone's folder: contents by path. */
let kept: Record<string, string>
const opened = vi.fn()
const notice = vi.spyOn(Notify, 'create')
/**
 * Refuses names by bytes, not characters. The path it gets already ends in ".part", so a saved
 * name of 250 bytes just fits into the 255.
 */
const downloadFile = vi.fn(async ({ path }: { path: string }) => {
  if (new Blob([path.slice('resource/'.length)]).size > 255) throw new Error('File name too long')
  kept[path] = 'from the network'
  return {}
})

beforeEach(() => {
  kept = {}
  vi.clearAllMocks()
  Object.assign(platformFlags, { isNativeMobile: true })
  Object.assign(native, {
    fileSystem: {
      // The answer has no `size`, so isKept can't stop at its comparison with MAX_PAGE_BYTES and
      // reads the content of whatever it finds.
      stat: async ({ path }: { path: string }) => {
        if (!(path in kept)) throw new Error('File does not exist')
        return {}
      },
      mkdir: () => Promise.reject(new Error('Directory exists')),
      // btoa takes no character above code 255: contents must be plain ASCII or, as atob leaves
      // them in `writeFile`, one character for each byte.
      readFile: async ({ path }: { path: string }) => ({ data: btoa(kept[path]!) }),
      writeFile: async ({ path, data }: { path: string; data: string }) => ((kept[path] = atob(data)), {}),
      rename: async ({ from, to }: { from: string; to: string }) => {
        kept[to] = kept[from]!
        delete kept[from]
      },
      deleteFile: async ({ path }: { path: string }) => void delete kept[path],
      getUri: async ({ path }: { path: string }) => ({ uri: `file:///${path}` }),
      downloadFile,
    },
    fileOpener: { open: async ({ filePath }: { filePath: string }) => opened(filePath) },
  })
})
test.each([
  ['报告:终稿.pdf', 12, '报告_终稿-12.pdf'],
  ['a.b.PDF', undefined, 'ab.PDF'],
  ['讲义.docx', 'group/9f3', '讲义-group_9f3.docx'],
])(
  'the phone app keeps %s (%s) as %s, and opens it from there next time',
  async (name, suffix, savedName) => {
    const { startDownload, isDownloading } = useFileDownload()
    const running = startDownload('https://cdn.example.cn/1', name, suffix)
    // startDownload sets this before its first await, so it shows at once.
    expect(isDownloading.value).toBe(true)
    await running
    await startDownload('https://cdn.example.cn/1', name, suffix)
    expect(isDownloading.value).toBe(false)
    expect(downloadFile).toHaveBeenCalledOnce()
    expect(opened.mock.calls).toEqual(Array(2).fill([`file:///resource/${savedName}`]))
  },
)

test('names that are too long for a phone are shortened, by whole letters, and none becomes that of another', async () => {
  const { startDownload } = useFileDownload()
  // With its last two letters a name has 70 × (4 + 3 + 3) + 6 = 706 bytes, but 250 less 5 for
  // ".docx" leaves 245. The letters in which 初稿 and 终稿 differ are cut off, and only the digest
  // tells them apart. The two long keys, which differ in their last digit, are cut to half the
  // room and rely on it too.
  const long = '𠮷野家'.repeat(70)
  const key = `notices/${'讲'.repeat(80)}`
  for (const [end, suffix] of [
    ['初稿', 12],
    ['终稿', 12],
    ['终稿', 13],
    ['终稿'],
    ['终稿', `${key}1`],
    ['终稿', `${key}2`],
  ] as const)
    await startDownload('https://cdn.example.cn/1', `${long}${end}.docx`, suffix)
  const names = Object.keys(kept)
  expect(names).toHaveLength(6)
  // Two downloads under one name would still open six times, but leave fewer than six files.
  expect(opened).toHaveBeenCalledTimes(6)
  expect(names[0]).toMatch(/^resource\/(𠮷野家)+𠮷?野?~\w+-12\.docx$/u)
})

test('what was loaded when the app ended is loaded anew', async () => {
  const { startDownload } = useFileDownload()
  downloadFile.mockImplementationOnce(({ path }) => {
    kept[path] = 'half'
    return new Promise(() => {}) // the app has ended
  })
  void startDownload('https://cdn.example.cn/1', '讲义.pdf')
  // startDownload awaits `stat`, `mkdir` and `deleteFile` before it loads, so the half file
  // appears only after a while.
  await vi.waitFor(() => expect(Object.values(kept)).toEqual(['half']))
  // The half file lies under the ".part" name, where isKept doesn't look at first; this try writes
  // over it and renames it.
  await startDownload('https://cdn.example.cn/1', '讲义.pdf')
  expect(kept).toEqual({ 'resource/讲义.pdf': 'from the network' })
})

test('a file of the platform comes with the user’s session; a refusal keeps nothing', async () => {
  const { startDownload } = useFileDownload()
  const url = `${server.origin}/files/data/hill.csv`
  // The ending that counts is that of the name given here: "csv" isn't among the FORMATS, "txt"
  // is.
  await startDownload(url, '山.txt')
  expect(kept['resource/山.txt']).toContain(',')
  await startDownload(`${server.origin}/files/nothing.txt`, '没有.txt')
  expect(notice.mock.lastCall).toMatchObject([{ message: '下载失败，状态码：404' }])
  expect(Object.keys(kept)).toEqual(['resource/山.txt'])
})

test('a file that the platform names by a path of its API comes from there', async () => {
  settings.mainSiteOrigin = server.origin
  // "cdn" in the query must not send this to `downloadFile`, whose fake would have left 'from the
  // network' instead of the picture.
  await useFileDownload().startDownload('/api-v2/qrcode?text=cdn', '签到.png')
  expect(kept['resource/签到.png']).toContain('<svg')

  Object.assign(platformFlags, { isNativeMobile: false })
  settings.apiOrigin = 'https://api.example.cn'
  const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  await useFileDownload().startDownload('/api-v2/file/1', '数据.zip')
  expect(clicked.mock.contexts).toMatchObject([{ href: 'https://api.example.cn/api-v2/file/1' }])
  clicked.mockRestore()
})

test('half a file is never taken for the whole', async () => {
  downloadFile.mockImplementationOnce(async ({ path }) => {
    kept[path] = 'half'
    throw new Error('The network connection was lost.')
  })
  const { startDownload } = useFileDownload()
  await startDownload('https://cdn.example.cn/1', 'a.pdf')
  expect(kept).toEqual({})
  await startDownload('https://cdn.example.cn/1', 'a.pdf')
  expect(opened).toHaveBeenCalledOnce()
})

test('the sign-in page of a network is never kept in place of a file, nor opened from before', async () => {
  const portal = '\n<!DOCTYPE html><html><title>WLAN login</title></html>'
  kept['resource/a.pdf'] = portal
  // The page comes twice: the kept one is deleted when isKept recognizes it, the loaded one before
  // it can be renamed.
  downloadFile.mockImplementationOnce(async ({ path }) => ((kept[path] = portal), {}))
  const { startDownload } = useFileDownload()
  await startDownload('https://cdn.example.cn/1', 'a.pdf')
  expect(notice.mock.lastCall).toMatchObject([{ message: '下载出错，请重新下载' }])
  expect(opened).not.toHaveBeenCalled()
  expect(kept).toEqual({})
  await startDownload('https://cdn.example.cn/1', 'a.pdf')
  expect(kept).toEqual({ 'resource/a.pdf': 'from the network' })
})

test('phones get no files that they can’t open, browsers get all', async () => {
  const { startDownload } = useFileDownload()
  await startDownload('https://cdn.example.cn/1', '数据.zip')
  expect(notice.mock.lastCall).toMatchObject([{ message: '不支持下载，请到PC端下载' }])
  expect(downloadFile).not.toHaveBeenCalled()

  Object.assign(platformFlags, { isNativeMobile: false })
  const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  await startDownload('https://cdn.example.cn/1', '数据.zip')
  for (const nowhere of ['javascript:alert(1)', '']) {
    // Cleared in each round, or the notice of the round before would pass for this one.
    notice.mockClear()
    await startDownload(nowhere, '数据.zip')
    expect(notice.mock.lastCall).toMatchObject([{ message: '下载出错，请重新下载' }])
  }
  // Exactly one click: neither of the two refused addresses got as far as a link.
  expect(clicked.mock.contexts).toMatchObject([{ href: 'https://cdn.example.cn/1', download: '数据.zip' }])
})
