import type { RawEditorOptions } from 'hugerte'
import { Notify } from 'quasar'
import { sendFile } from '@/service/files/sendFile'
import { getExtension } from '@/service/files/uploadedFile'
import { MAX_EDITOR_IMAGE_BYTES } from '@/service/files/uploadRules'

const refuse = (message: string) => {
  Notify.create({ type: 'negative', message })
  return message
}

const TOO_LARGE = '图片大小不能超过5MB'
const describeFailure = (error: unknown) => {
  const reason = error instanceof Error ? error.message : ''
  return reason && reason !== '上传失败' ? `图片上传失败: ${reason}` : '图片上传失败'
}

const chooseImage = () =>
  new Promise<File>(resolve => {
    const chooser = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*' })
    chooser.onchange = () => chooser.files?.[0] && resolve(chooser.files[0])
    chooser.click()
  })

/** What every browser shows. Photos of iPhones are none: other devices would leave their places empty. */
const ENDINGS = ['jpg', 'jpeg', 'jfif', 'png', 'gif', 'bmp', 'webp', 'avif', 'svg']
/** The library's dialog goes by names alone. */
export const isNamedPicture = ({ name }: File) => ENDINGS.includes(getExtension(name))
/** Pictures that are pasted have a type, but some have no name. */
export const isPicture = (file: File) =>
  isNamedPicture(file) || /^image\/(jpeg|png|gif|bmp|webp|avif|svg\+xml)$/.test(file.type)

/** Says which pictures a text takes. */
export const refuseOthers = (hasUploads: boolean) =>
  Notify.create({
    type: 'warning',
    message: `文字中只能插入 JPG、PNG、GIF、WebP 等格式的图片${hasUploads ? '，其他文件请通过“文件上传”添加' : ''}`,
  })

/**
 * How pictures get into a text: pasted, dropped, or chosen in the dialog for pictures. `onLost` hears of each that has left
 * the text again.
 */
export function buildPictureOptions(
  url: string,
  getImageUrl: (fileKey: string) => string,
  onLost: () => void,
): RawEditorOptions {
  const upload = async (picture: Blob, name: string, onProgress?: (percent: number) => void) =>
    getImageUrl((await sendFile(picture, name, { url, onProgress })).key)

  return {
    automatic_uploads: true,
    images_file_types: ENDINGS.join(),
    file_picker_types: 'image',
    image_title: false,
    image_description: false,
    image_caption: false,
    image_dimensions: false,
    image_advtab: false,
    image_uploadtab: true,

    /** A refused picture leaves the text again: otherwise the answer would carry the whole file. */
    async images_upload_handler(picture, onProgress) {
      const lose = (message: string) => {
        onLost()
        return { message: refuse(message), remove: true }
      }
      const blob = picture.blob()
      if (blob.size > MAX_EDITOR_IMAGE_BYTES) throw lose(TOO_LARGE)
      try {
        return await upload(blob, picture.filename(), onProgress)
      } catch (error) {
        throw lose(describeFailure(error))
      }
    },

    async file_picker_callback(insert, _value, { filetype }) {
      if (filetype !== 'image') return
      const file = await chooseImage()
      if (file.size > MAX_EDITOR_IMAGE_BYTES) return void refuse(TOO_LARGE)
      try {
        insert(await upload(file, file.name), { alt: file.name })
      } catch (error) {
        refuse(describeFailure(error))
      }
    },
  }
}
