import { readAs, toRecord } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'

/** What a file belongs to; "Resource" stands in a book's text, the others are attachments and submitted works. */
export type FileOwner =
  | ('Resource' | 'AnnotationImage' | 'Question' | 'RoomNotification')
  | ('ArtifactItem' | 'ArtifactResult' | 'TeamTask')
  | ('ReviseReview' | 'PublishReview')

/** Where somebody meets a file: the platform decides by it whether they may have it. */
export interface FilePlace {
  bookId?: Id | null
  roomId?: Id | null
  taskId?: Id | null
}

/** An address that downloads a file for a short while. */
export const getFileCdnSecure = (query: FilePlace & { id: Id | null; type: FileOwner; fileKey?: string }) =>
  requestAPI.get<string>('/file/cdnsecure', query, { isTapped: true })

/** `data` is the address to play, if `status` allows it; else `message` says why not. */
export const getFileVideo = (query: FilePlace & { resourceId?: Id | null }) =>
  requestAPI.get<{ status: boolean; message: string; data?: string }>('/file/video', query, {
    isTapped: true,
  })

/** Whether an H5 resource may run on a phone. */
export const checkFileH5 = (query: { bookId?: Id; resourceId?: Id | null; taskId?: Id | null }) =>
  requestAPI.get<{ allowMobile: boolean }>('/file/checkH5', query, { isTapped: true })

/** What lets the preview service draw a document. */
export interface PreviewTokens {
  accessToken: string
  refreshToken: string
  accessTokenExpiredTime: string
}
export interface PreviewSession extends PreviewTokens {
  webofficeURL: string
}
export interface PreviewFile extends FilePlace {
  fileKey: string
  resourceId: Id | null
}

export const generateWebOfficeToken = (file: PreviewFile & { fileName: string }) =>
  requestAPI.post<PreviewSession>('/file/generatewebofficetokensecure', file, { isTapped: false })

export const refreshWebOfficeToken = (
  file: PreviewFile & Pick<PreviewTokens, 'accessToken' | 'refreshToken'>,
) => requestAPI.post<PreviewTokens>('/file/refreshwebofficetokensecure', file, { isTapped: false })

/** Like `getFileCdnSecure`, for a resource or a task's file. */
export const verifyFileCdn = (query: FilePlace & { resourceId: Id | null }) =>
  requestAPI.get<string>('/file/cdnverify', query, { isTapped: true })

/** What a direct upload to the object store needs; without a `host` there is no such store. */
interface UploadPolicy {
  host: string
  /** Prefix of the key. */
  dir: string
  /** The whole key. */
  objectKey: string
  policy: string
  signature: string
  Signature: string
  x_oss_credential: string
  x_oss_date: string
  security_token: string
  callback: string
}

export const getUploadPolicy = (query: { fileName: string }) =>
  readAs(
    requestAPI.get<Partial<UploadPolicy>>('/oss/policy', query, { silentError: true }), // there is another way
    toRecord<UploadPolicy>,
  )
