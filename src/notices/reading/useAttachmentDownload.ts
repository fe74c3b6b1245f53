/*
 * Looks up where an attachment can be fetched and hands that address to `startDownload`, behind a
 * loading message. A file with a saved id gets its address from the platform, one without gets it
 * from its key. Whether the download starts, finds no address or throws, the `finally` takes the
 * loading message away.
 */
import { Loading, Notify } from 'quasar'
import { getFileCdnSecure } from '@/service/api/files'
import type { RoomNotice } from '@/service/api/semesters'
import { useFileDownload } from '@/service/files/useFileDownload'
import { useFormSubmit } from '@/service/forms/useFormSubmit'
import { settle, tellFailure } from '@/service/http/failures'
import { getOriginalImageUrl } from '@/service/web/imageUrl'

type Attachment = NonNullable<RoomNotice['files']>[number]

/** Hands the files of a notice to the user, one at a time. */
export function useAttachmentDownload() {
  const { startDownload } = useFileDownload()

  /** Nothing when there is none; the user knows by then. */
  async function findAddress({ id, Id, fileKey }: Attachment) {
    const savedId = id ?? Id
    if (!savedId) return getOriginalImageUrl(fileKey)
    const answer = await getFileCdnSecure({ id: savedId, type: 'RoomNotification' })
    if (answer.status === 200 && answer.data) return answer.data
    tellFailure(answer, '获取下载地址失败')
  }

  const { submitForm: download } = useFormSubmit(async (file: Attachment) => {
    const endLoading = Loading.show({ group: 'attachment', message: '正在处理，请稍后...' })
    try {
      const address = await findAddress(file)
      // `||` lets an empty name fall through as well as a missing one, down to the key.
      if (address) await startDownload(address, file.name || file.fileName || file.fileKey, file.fileKey)
    } catch (error) {
      settle(error as Error)
      Notify.create({ type: 'negative', message: '下载文件失败' })
    } finally {
      endLoading()
    }
  })
  return { download }
}
