import { getUploadPolicy } from '@/service/api/files'
import { sendFile } from '@/service/files/sendFile'

/** Sends a file straight to the object store. Nothing comes back when that isn't possible. */
async function sendToStore(file: Blob, fileName: string, signal: AbortSignal) {
  const answer = await getUploadPolicy({ fileName }).catch(() => undefined)
  const terms = answer?.status === 200 ? answer.data : {}
  const signature = terms.signature || terms.Signature
  if (!terms.host || !terms.policy || !signature || !terms.x_oss_credential || !terms.x_oss_date) return
  const fields = {
    key: terms.objectKey || `${terms.dir ?? ''}${Date.now()}_${fileName}`,
    policy: terms.policy,
    'x-oss-signature': signature,
    'x-oss-signature-version': 'OSS4-HMAC-SHA256',
    'x-oss-credential': terms.x_oss_credential,
    'x-oss-date': terms.x_oss_date,
    ...(terms.security_token && { 'x-oss-security-token': terms.security_token }),
    ...(terms.callback && { callback: terms.callback }),
    'x:filename': fileName,
    success_action_status: '200',
  }
  return sendFile(file, fileName, { url: terms.host, fields, withCredentials: false, signal }).catch(
    () => undefined,
  )
}

/** Stores a picture or video: in the object store, or on the file server when that fails. */
export async function sendPicture(file: Blob, fileName: string, signal: AbortSignal) {
  const stored = await sendToStore(file, fileName, signal)
  if (signal.aborted) throw new Error('It was stopped')
  return stored ?? sendFile(file, fileName, { signal })
}
