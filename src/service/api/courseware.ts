import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const getCoursewareList = (query: Fields) => requestAPI.get('/courseware/list', query)

/** The lesson that is being held with a courseware; 0 for none. */
export const checkCoursewareStatus = (id: Id) =>
  requestAPI.post<{ classroomId: number }>(`/courseware/checkStatus?id=${id}`)

export const batchPublishCourseware = (body: Fields) => requestAPI.post('/courseware/batchpublish', body)

export const batchUnpublishCourseware = (body: Fields) => requestAPI.post('/courseware/batchunpublish', body)

export const getCoursewarePreviewFile = (file: { id: Id; classroomId?: Id | null }) =>
  requestAPI.get(
    `/courseware/previewfile/${file.id}${'classroomId' in file ? `?classroomId=${file.classroomId}` : ''}`,
  )

export const getCoursewareImageList = (coursewareId: Id, convert = false) =>
  requestAPI.get(`/courseware/imagelist?coursewareId=${coursewareId}&convert=${convert}`)

export const getCoursewareConversionResult = (id: Id) =>
  requestAPI.get(`/courseware/ConversionResult?recordId=${id}`)

export const getCoursewareThumbnails = async (ids: Id[]) => {
  if (!Array.isArray(ids) || !ids.length) throw new Error('ids must be a non-empty array')
  return requestAPI.get(`/courseware/thumbnails?${ids.map(id => `id=${id}`).join('&')}`)
}

/** An activity linked from a slide. `id` is a ready query pair such as "taskId=7". */
export const getCoursewareTaskDetail = ({
  id,
  type,
  coursewareId,
}: {
  id: string
  type: Id
  coursewareId: Id
}) => requestAPI.get(`/courseware/taskdetail?${id}&type=${type}&coursewareId=${coursewareId}`)

export const refreshCoursewareWebOfficeToken = (body: Fields) =>
  requestAPI.post('/courseware/refreshwebofficetoken', body, { isTapped: false })
