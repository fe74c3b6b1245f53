import { readAs, toList, toNumber } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { PreviewSession, PreviewTokens } from './files'
import type { Id } from '../http/apiTypes'
import type { TaskDetails } from './taskRecords'

/** A slide deck, or a folder with some. */
export interface Courseware {
  id: number
  name?: string
  isFolder?: boolean
  lastUpdateTime?: string
  articleId?: number
  articleName?: string
  /** The heading that it belongs to; "000" for none. */
  blockId?: string
  /** Plain text, or JSON with a `name` that is HTML. */
  blockName?: string
  /** Students can see it. */
  isPublished?: boolean
  /** File key of its first slide. */
  thumbnail?: string
  /** The lesson that is being held with it. */
  classroomId?: number
}

export const getCoursewareList = (query: {
  bookId: Id
  semesterId?: Id
  roomId?: Id
  /** A folder. */
  parentId?: Id
  articleId?: Id
  blockId?: string
}) =>
  readAs(requestAPI.get<{ items: Courseware[] }>('/courseware/list', query), sent =>
    toList<Courseware>(sent).map(deck => ({ ...deck, classroomId: toNumber(deck.classroomId) })),
  )

/** The lesson that is being held with a courseware; 0 for none. */
export const checkCoursewareStatus = (id: Id) =>
  readAs(requestAPI.post<{ classroomId: number }>(`/courseware/checkStatus?id=${id}`), sent => ({
    classroomId: toNumber(sent?.classroomId) ?? 0,
  }))

export const batchPublishCourseware = (body: { ids: number[] }) =>
  requestAPI.post<void>('/courseware/batchpublish', body)

export const batchUnpublishCourseware = (body: { ids: number[] }) =>
  requestAPI.post<void>('/courseware/batchunpublish', body)

export const getCoursewarePreviewFile = (file: { id: Id; classroomId?: Id | null }) =>
  requestAPI.get<PreviewSession>(
    `/courseware/previewfile/${encodeURIComponent(file.id)}${'classroomId' in file ? `?classroomId=${file.classroomId}` : ''}`,
  )

/** A slide as a picture, with the activity that it leads to. */
export interface CoursewareSlide {
  /** File key. */
  imageUrl: string
  previewLink?: string
  startLink?: string
}
/** The slides, or how far their conversion is: anything but "completed" and "failed" goes on. */
export interface SlideConversion {
  status: string
  slideItems?: CoursewareSlide[]
  errorMessage?: string
  recordId?: Id
}
export const getCoursewareImageList = (coursewareId: Id, convert = false) =>
  requestAPI.get<SlideConversion>(`/courseware/imagelist?coursewareId=${coursewareId}&convert=${convert}`)

export const getCoursewareConversionResult = (id: Id) =>
  requestAPI.get<SlideConversion>(`/courseware/ConversionResult?recordId=${id}`, undefined, {
    silentError: true,
  })

export const getCoursewareThumbnails = async (ids: Id[]) => {
  if (!Array.isArray(ids) || !ids.length) throw new Error('ids must be a non-empty array')
  return requestAPI.list<{ id: number; imageUrl: string }>(
    `/courseware/thumbnails?${ids.map(id => `id=${id}`).join('&')}`,
  )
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
}) =>
  requestAPI.get<TaskDetails & { sampleId?: Id }>(
    `/courseware/taskdetail?${id}&type=${type}&coursewareId=${coursewareId}`,
    undefined,
    { isTapped: true },
  )

export const refreshCoursewareWebOfficeToken = (body: {
  id: Id
  accessToken: string
  refreshToken: string
  canWrite: boolean
}) =>
  requestAPI.post<PreviewTokens>('/courseware/refreshwebofficetoken', body, {
    isTapped: false,
  })
