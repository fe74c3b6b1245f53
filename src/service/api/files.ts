import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const getFileCdnSecure = (query: Fields) => requestAPI.get('/file/cdnsecure', query)

export const getFileVideo = (query: Fields) => requestAPI.get('/file/video', query)

/** Whether an H5 resource may run on a phone. */
export const checkFileH5 = (query: { bookId: Id; resourceId?: Id | null; taskId?: Id | null }) =>
  requestAPI.get<{ allowMobile: boolean }>('/file/checkH5', query)

export const generateWebOfficeToken = (body: Fields) =>
  requestAPI.post('/file/generatewebofficetokensecure', body)

export const refreshWebOfficeToken = (body: Fields) =>
  requestAPI.post('/file/refreshwebofficetokensecure', body)

export const getMindmapDetails = (bookId: Id) => requestAPI.get(`/mindmap/details?bookId=${bookId}`)

export const createOrEditMindmap = (body: Fields) => requestAPI.post('/mindmap/createoredit', body)

export const verifyFileCdn = (query: Fields) => requestAPI.get('/file/cdnverify', query)

/** What a direct upload to the object store needs. */
export const getUploadPolicy = (query: { fileName: string }) => requestAPI.get('/oss/policy', query)
