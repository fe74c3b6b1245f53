/*
 * Checks a picked file, uploads it and reports the outcome in a toast. `upload` stops at the first
 * fault; otherwise it raises the uploading flag, hands the stored file to the caller's callback
 * and lowers the flag again whether the call succeeds or fails.
 */
import { readonly, ref } from 'vue'
import { EMPTY_FILE } from '@/service/files/uploadRules'
import type { ServiceError } from '../api/aiServiceClient'
import { uploadFile, type AiChatFile } from '../api/files'
import { toastError, toastSuccess } from '../toast'

const MAX_BYTES = 230 * 1024 * 1024

/** The assistant has no sign-in of its own. */
const SIGNED_OUT = '登录已失效，请在教材平台重新登录后再上传'
export const UPLOAD_HINT = '仅支持docx文件，最大不超过230M'

/**
 * Gives the text of the first fault found, or an empty string if the file may go. A file of
 * exactly 230 * 1024 * 1024 bytes still passes.
 */
function findFault(file: File | undefined) {
  if (!file) return '未选择文件'
  if (!/\.docx$/i.test(file.name)) return '仅支持 .docx 格式的文件'
  if (!file.size) return EMPTY_FILE
  return file.size > MAX_BYTES ? '文件大小不能超过 230MB' : ''
}

/** Uploads the user's Word documents, and says how that went. */
export function useDocumentUpload(onStored: (file: AiChatFile, picked: File) => void) {
  const isUploading = ref(false)

  async function upload([file]: File[]) {
    const fault = findFault(file)
    if (fault) return void toastError(fault)
    isUploading.value = true
    try {
      onStored(await uploadFile(file!), file!)
      toastSuccess('文件上传成功')
    } catch (error) {
      const { status, message } = error as ServiceError
      toastError(status === 401 ? SIGNED_OUT : message || '文件上传失败，请重试')
    } finally {
      isUploading.value = false
    }
  }
  return { isUploading: readonly(isUploading), upload }
}
