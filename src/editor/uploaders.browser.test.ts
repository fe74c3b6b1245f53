/*
 * Runs the uploaders for pictures, answer files and attachments in a browser, against a server
 * whose answers each test scripts through `onServer`. Holds and failures are set up before the
 * file they concern is chosen, or before its held request is let go. As uploads go on in the
 * background, the tests poll the component's exposed state or the page before they take the next
 * step.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { areaPorts } from '@/service/areaPorts'
import { toBase64 } from '@/service/files/base64'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { settings } from '@/service/settings'
import { makePicture } from '../../tests/setup/makePicture'
import { hold, onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import AddAppendix from './AddAppendix.vue'
import ImageUploader from './ImageUploader.vue'
import UploadFile, { type FileAnswer } from './UploadFile.vue'

const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * The content is nothing but zero bytes, so such a file has a name and a size but is no readable
 * picture.
 */
const file = (name: string, size = 3) => new File([new Uint8Array(size)], name)
const choose = (...files: File[]) =>
  userEvent.upload(document.querySelector<HTMLInputElement>('input[type="file"]')!, files)
/**
 * Stores the function that ends the hold on the server object under `name`, where `release` finds
 * it again.
 */
const holdUpload = (name: string) =>
  onServer((server, name) => void Object.assign(server, { [name]: server.hold('/server/upload') }), name)
const release = (name: string) =>
  onServer((server, name) => (server as never as Record<string, () => void>)[name]!(), name)

interface Pictures {
  imageUpload: { value: { certKey: string | string[]; certImage: { fileName?: string }[] } }
  isUploading: { value: boolean }
}
const readNames = ({ imageUpload }: Pictures) => imageUpload.value.certImage.map(({ fileName }) => fileName)

async function openPictures(props: Record<string, unknown>) {
  await onServer(server => Array.from({ length: 9 }, () => server.answer('/oss/policy', {}))) // no object store
  const { app } = await openScreen(ImageUploader, { as: 'lin', props })
  // `$.exposed` is the raw object, without Vue's unwrapping of refs, which is why the tests read
  // `.value`.
  return { app, pictures: app.findComponent(ImageUploader).vm.$.exposed as unknown as Pictures }
}

// The first upload is held while the second one finishes, so the order of arrival is the reverse
// of the order of choice.
test('pictures and their keys stay in the order chosen, whichever is stored first', async () => {
  const { pictures } = await openPictures({ maxImages: 5 })
  await holdUpload('slow')
  await choose(makePicture('甲.jpg'))
  // The second picture must be chosen while the first is still under way, otherwise nothing would
  // overtake.
  await expect.poll(() => pictures.isUploading.value).toBe(true)
  await choose(makePicture('乙.jpg'))
  await expect.poll(() => readNames(pictures)).toContain('乙.jpg')
  await release('slow')
  await expect.poll(() => readNames(pictures)).toEqual(['甲.jpg', '乙.jpg'])
  // Read before the deletion, which changes the list: removing the first picture must leave
  // exactly the second key.
  const keys = pictures.imageUpload.value.certKey as string[]

  await button('删除').first().click()
  await button('确定').click()
  await expect.poll(() => pictures.imageUpload.value.certKey).toEqual([keys[1]])
})

test('a picture that fails after the next one was stored leaves only that one, with its key', async () => {
  // Held at the policy request, the first picture hasn't reached either place of storage when the
  // second one is done.
  const release = await hold('/oss/policy')
  const { app, pictures } = await openPictures({ maxImages: 5 })
  // Plays an owner that hands each reported state straight back as props, so the uploader meets
  // its own state again while an upload is pending.
  await app.setProps({ onCertChange: (state: object) => app.setProps(state) } as object)
  await choose(makePicture('甲.jpg'))
  await expect.poll(() => pictures.isUploading.value).toBe(true)
  await choose(makePicture('乙.jpg'))
  await expect.poll(() => readNames(pictures)).toEqual(['乙.jpg'])
  // Both ways of storing fail, so the held picture fails whichever it takes. This has to wait
  // until the second one is stored.
  await onServer(server => ['/object-store/', '/server/upload'].forEach(call => server.fail(call)))
  await release()
  await expect.poll(() => pictures.isUploading.value).toBe(false)
  expect(readNames(pictures)).toEqual(['乙.jpg'])
  // The page is checked as well as the state: no tile of the failed picture may stay behind.
  expect(document.querySelectorAll('.picture')).toHaveLength(1)
})

test('pictures of a saved record show, whether it knows them by key or by address', async () => {
  // The first entry is a bare key, shown under `/files/` with a suffix; the second is a full
  // address, shown unchanged. Neither may be rewritten in `certKey`.
  const certKey = ['old/a.png', `${location.origin}/logo.png`]
  const { pictures } = await openPictures({ maxImages: 5, certKey })
  const shown = Array.from(document.querySelectorAll<HTMLImageElement>('.picture img'), ({ src }) => src)
  expect(shown).toEqual([expect.stringMatching(/\/files\/old\/a\.png!screenshow$/), certKey[1]])
  expect(pictures.imageUpload.value.certKey).toEqual(certKey)
})

test('a list that its owner made anew keeps what was uploaded since', async () => {
  // Each call builds new arrays with equal contents, so the second `setProps` brings a list of
  // another identity that lacks the upload. One old key and one new one must still make 2.
  const owned = () => ({ maxImages: 5, certKey: ['old/a.png'], certImage: [{ url: '/files/old/a.png' }] })
  const { app, pictures } = await openPictures(owned())
  await choose(makePicture('乙.jpg'))
  await expect.poll(() => pictures.imageUpload.value.certKey).toHaveLength(2)
  await app.setProps(owned() as object)
  expect(pictures.imageUpload.value.certKey).toHaveLength(2)
})

// The first file is one byte above 5 × 1024 × 1024 = 5242880. The last has an accepted ending and
// size, and is refused only for its content.
test.each([
  [file('大.jpg', 5 * 1024 * 1024 + 1), '文件"大.jpg"过大. 最大为 5MB.'],
  [file('讲义.pdf'), '只能上传图片文件'],
  [file('空.jpg', 0), '文件"空.jpg"是空的'],
  [file('坏.jpg'), '图片"坏.jpg"已损坏，请换一张'],
])('$name is refused with a reason', async (refused, reason) => {
  const { pictures } = await openPictures({ maxImages: 1 })
  await choose(refused)
  await expect.element(page.getByText(reason)).toBeVisible()
  expect(readNames(pictures)).toEqual([])
})

test('the object store takes pictures first; when it refuses, the file server does', async () => {
  // Opened without `openPictures`, whose empty policies would keep the object store out of play.
  const { app } = await openScreen(ImageUploader, { as: 'lin', props: { maxImages: 5 } })
  const pictures = app.findComponent(ImageUploader).vm.$.exposed as unknown as Pictures
  // `#`, `%` and `?` have a meaning of their own in addresses: unescaped, `what?.png` would end at
  // the question mark.
  const names = ['C#截图.png', '100%完成.png', 'what?.png', '乙.png'] // the store keeps them by their names
  for (const name of names) {
    // The refusal is set just before the fourth picture, so the first three go to the store.
    if (name === '乙.png') await onServer(server => server.fail('/object-store/', 403))
    await choose(makePicture(name))
    await expect.poll(() => readNames(pictures)).toContain(name)
  }
  const shown = [...document.querySelectorAll<HTMLImageElement>('.picture img')]
  // A picture that can't be loaded has a natural width of 0, so 1 for each proves that its address
  // leads to an image.
  await expect.poll(() => shown.map(({ naturalWidth }) => naturalWidth)).toEqual(names.map(() => 1))
})

test('a video shows as one, also under the name that iPhones give it', async () => {
  await openPictures({ maxImages: 5, video: true })
  await choose(file('IMG_0012.MOV'))
  // The bytes are no real film: what counts is that the upper-case ending leads to a `video`
  // element.
  await expect.poll(() => document.querySelector('.picture video')).toBeTruthy()
})

test('a failed answer file can be taken away, and another one handed in', async () => {
  const it: FileAnswer = { files: [], questionType: '操作题', questionId: 7 }
  const props = { it, maxFiles: 1, acceptedExtensions: ['zip'], multiple: false }
  await openScreen(UploadFile, { as: 'lin', props })
  await choose(file('程序.rar'))
  await expect.element(page.getByText('只能上传 zip 格式文件！')).toBeVisible()
  await choose(file('空.zip', 0))
  await expect.element(page.getByText('文件是空的，请重新选择')).toBeVisible()

  // This answer serves one upload: the same file chosen again below is stored.
  await onServer(server => server.answer('/server/upload', {})) // stored without a key: nobody would find it
  await choose(file('程序.zip'))
  await expect.element(page.getByText('上传失败')).toBeVisible()
  await choose(file('程序.zip'))
  await expect.element(button('打分')).toBeVisible()
  // One file is stored by now, which reaches `maxFiles: 1`.
  await choose(file('再来.zip'))
  await expect.element(page.getByText('只能上传一个文件，请先删除已上传的文件再上传新文件')).toBeVisible()
  await button('打分').click()
  await expect.element(page.getByText('92分')).toBeVisible()
})

test('an upload that finds the session ended asks for a sign-in, and then goes on', async () => {
  const signIn: { onOk?: () => void; onCancel?: () => void } = {}
  // No dialog opens: the handlers are kept in `signIn`, so the test decides how the sign-in ends.
  // A second call replaces those of the first.
  const login = vi.spyOn(areaPorts, 'openLoginDialog').mockReturnValue({
    onOk: handler => (signIn.onOk = handler),
    onCancel: handler => (signIn.onCancel = handler),
  })
  const it: FileAnswer = { files: [] }
  await openScreen(UploadFile, { as: 'lin', props: { it } })
  await onServer(server => server.fail('/server/upload', 401, '登录已过期'))
  await choose(file('程序.zip'))
  await expect.poll(() => login.mock.calls).toHaveLength(1)
  // The upload has to go on by itself, as the file isn't chosen again.
  signIn.onOk!()
  await expect.element(button('删除程序.zip')).toBeVisible()
  await expect.element(page.getByText('上传失败')).not.toBeInTheDocument()

  await onServer(server => server.fail('/server/upload', 401, '登录已过期'))
  await choose(file('报告.zip'))
  // The spy isn't cleared in between, so 2 counts both sign-ins.
  await expect.poll(() => login.mock.calls).toHaveLength(2)
  signIn.onCancel!()
  await expect.element(page.getByText('上传失败')).toBeVisible()
})

test('attachments are listed as they arrive; cancelled ones are forgotten', async () => {
  const [onCreateAppendix, onUploadingChange] = [vi.fn(), vi.fn()]
  const props = { appendixList: [], onCreateAppendix, onUploadingChange }
  await openScreen(AddAppendix, { as: 'lin', props })
  await holdUpload('slow')
  await choose(file('甲.pdf'))
  await button('取消上传').click()
  await expect.element(page.getByText('已取消上传')).toBeVisible()
  // The answer to the cancelled upload comes only now, and must not bring the file back.
  await release('slow')
  // Chosen together, the two refused files must not keep the first from being stored.
  await choose(file('乙.pdf'), file('大.png', 5 * 1024 * 1024 + 1), file('空.txt', 0))
  await expect.element(page.getByText('空.txt：文件是空的，请重新选择')).toBeVisible()
  await expect.element(page.getByText('文件 大.png 超过最大限制 5MB')).toBeVisible()
  // `toMatchObject` also compares the length of arrays, so the cancelled file can't be in the list
  // unnoticed.
  await expect
    .poll(() => onCreateAppendix.mock.lastCall?.[0])
    .toMatchObject({ fileList: [{ name: '乙.pdf', fileSize: 3 }] })
  // The cancelled upload must not leave the list reported as uploading.
  await expect.poll(() => onUploadingChange.mock.lastCall).toEqual([false])
})

test('the phone app takes photos, and says why it can’t', async () => {
  const camera = {
    checkPermissions: async () => ({ camera: 'granted', photos: 'granted' }),
    getPhoto: vi.fn(async () => ({ path: 'file:///cache/1', format: 'jpeg' })),
  }
  const readFile = vi.fn(async () => ({ data: await toBase64(makePicture('1')) }))
  Object.assign(native, { camera, fileSystem: { readFile } })
  // The flag and the plugins are in place before the screen opens.
  platformFlags.isNativeMobile = true
  settings.mainSiteOrigin = settings.apiOrigin // which the app calls
  const { pictures } = await openPictures({ maxImages: 5 })
  const pick = async () => {
    await button('上传图片').click()
    await button('允许').click()
  }
  // Rejects one call only; the later picks get the default photo again.
  camera.getPhoto.mockRejectedValueOnce(new Error('User denied access to camera'))
  await pick()
  await expect.element(page.getByText('没有相机或相册权限，请在系统设置中允许后重试')).toBeVisible()
  // From the fifth byte on this reads `ftypheic`, the mark of a HEIC picture, although the camera
  // says `jpeg`.
  readFile.mockResolvedValueOnce({ data: btoa('\0\0\0\x18ftypheic') })
  await pick()
  await expect.element(page.getByText('只能上传图片文件')).toBeVisible()
  await pick()
  // The name ends in `png` while the camera says `jpeg`, so the ending doesn't come from `format`.
  await expect.poll(() => readNames(pictures)).toEqual([expect.stringMatching(/^photo_\d+\.png$/)])
})
