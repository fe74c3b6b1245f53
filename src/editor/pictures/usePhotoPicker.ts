import { base64ToBlob } from '@/service/files/base64'
import { useConfirm } from '@/service/forms/useConfirm'
import { native } from '@/service/native/native'
import { refusePicture } from './usePictures'

const PURPOSE =
  '需要使用相机/相册权限，用于拍摄照片、从相册选择图片并上传（如头像、认证资料等）。仅在您点击上传时使用。'

/** The kind of a picture by its first bytes: names and types of photos can't be trusted. */
async function detectKind(photo: Blob) {
  const bytes = new Uint8Array(await photo.slice(0, 16).arrayBuffer())
  const text = String.fromCharCode(...bytes)
  if (text.startsWith('\xff\xd8\xff')) return 'jpg'
  if (text.startsWith('\x89PNG')) return 'png'
}

/** Reads a photo from the app's cache, or else by its address. */
async function readPhoto(path: string, format: string) {
  try {
    const name = decodeURIComponent(path.replace('file://', ''))
    const { data } = await native.fileSystem.readFile({ path: name, directory: 'CACHE' })
    return base64ToBlob(data, `image/${format}`)
  } catch {
    return (await fetch(native.toWebAddress(path))).blob()
  }
}

/** The phone app's way to a picture: taken now, or chosen from its library. */
export function usePhotoPicker() {
  const ask = useConfirm()

  async function confirmCameraPermission() {
    const question = { title: '相机权限说明', label: '允许', cancelLabel: '拒绝' }
    if (!(await ask(PURPOSE, question))) return false
    const { camera, photos } = await native.camera.checkPermissions()
    if (camera !== 'granted' || !['granted', 'limited'].includes(photos))
      await native.camera.requestPermissions({ permissions: ['camera', 'photos'] }).catch(() => {})
    return true
  }

  /** Nothing when the user gives up, "refused" when it is neither a JPG nor a PNG picture. */
  return async function pickPhoto(header: string): Promise<File | 'refused' | undefined> {
    try {
      if (!(await confirmCameraPermission())) return
      const { path = '', format } = await native.camera.getPhoto({
        quality: 90,
        allowEditing: false,
        resultType: 'uri',
        source: 'PROMPT',
        promptLabelHeader: header,
        promptLabelCancel: '取消',
        promptLabelPhoto: '从手机相册选择',
        promptLabelPicture: '拍照',
      })
      const photo = await readPhoto(path, format)
      const kind = await detectKind(photo)
      if (!kind) return 'refused'
      const type = kind === 'jpg' ? 'image/jpeg' : 'image/png'
      return new File([photo], `photo_${Date.now()}.${kind}`, { type })
    } catch (error) {
      const reason = String(error)
      if (/cancel/i.test(reason)) return
      refusePicture(
        /denied/i.test(reason) ? '没有相机或相册权限，请在系统设置中允许后重试' : '获取图片失败，请重试',
      )
    }
  }
}
