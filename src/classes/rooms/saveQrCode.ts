import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'

const OWN_ALBUM = 'Zentova云教材'
const NO_ALBUM = 'NO_ALBUM'

/** Android wants to be told in which album a picture belongs: one that apps may write to. */
async function findAlbum() {
  const { photoLibrary } = native
  const { path } = await photoLibrary.getAlbumsPath()
  const isOpen = ({ identifier }: { identifier: string }) => identifier.startsWith(path)
  const { albums } = await photoLibrary.getAlbums()
  if (albums.length) return (albums.find(isOpen) ?? albums[0]!).identifier
  await photoLibrary.createAlbum({ name: OWN_ALBUM }).catch(() => {})
  const { albums: made } = await photoLibrary.getAlbums()
  const album = made.find(({ name }) => name === OWN_ALBUM) ?? made.find(isOpen) ?? made[0]
  if (!album) throw new Error(NO_ALBUM)
  return album.identifier
}

const toFileName = (code: string) => `班级码_${code.replace(/[^\w\-\u4e00-\u9fa5]/g, '_').slice(0, 48)}`

/** Keeps the picture of a class code: in the phone's album, in browsers as a download. Answers what to tell the user. */
export async function saveQrCode(picture: string, code: string) {
  if (!platformFlags.isNativeMobile) {
    const link = Object.assign(document.createElement('a'), {
      href: picture,
      download: `班级码-${code || 'qr'}.png`,
      rel: 'noopener',
    })
    link.click()
    return { type: 'positive', message: '已触发下载' }
  }
  try {
    const place = platformFlags.isAndroid
      ? { albumIdentifier: await findAlbum(), fileName: toFileName(code || 'qr') }
      : {}
    await native.photoLibrary.savePhoto({ path: picture, ...place })
    return { type: 'positive', message: '已保存到相册' }
  } catch (error) {
    const isAlbumMissing = /NO_ALBUM|Album identifier/.test(String((error as Error).message))
    return {
      type: 'negative',
      message: isAlbumMissing
        ? '无法获取相册目录，请稍后重试或先在系统相册中保留至少一张图片'
        : '保存失败，请在系统设置中允许访问相册后重试',
    }
  }
}
