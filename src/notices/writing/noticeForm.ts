import dayjs from 'dayjs'
import { getPlatformNow, readTime } from '@/service/timing/platformTime'
import { getServerNow } from '@/service/timing/serverClock'
import type { RoomOption } from '@/service/api/books'
import type { NoticeFile, RoomNotice, RoomNoticeRequest } from '@/service/api/semesters'

/** The one way in which the platform reminds students. */
export const SITE_MESSAGE = '站内消息'
export const MOMENT = 'YYYY-MM-DD HH:mm:ss'

export interface NoticeForm {
  name: string
  /** HTML */
  body: string
  roomIds: number[]
  files: NoticeFile[]
  /** When the platform will publish it, as `MOMENT`; "" without a schedule. */
  publishTime: string
  notificationMethod: string[]
}

const listOpenIds = (rooms: RoomOption[]) => rooms.filter(({ isEnded }) => !isEnded).map(({ id }) => id)

/** Whether every class that can still be written to is chosen. */
export function isAllChosen(roomIds: number[], rooms: RoomOption[]) {
  const open = listOpenIds(rooms)
  return open.length > 0 && open.length === roomIds.length && open.every(id => roomIds.includes(id))
}

/** The classes to which a stored notice may still go; `keepOpen` leaves out those that have ended. */
function readRoomIds(notice: RoomNotice, rooms: RoomOption[], keepOpen: (ids: number[]) => number[]) {
  if (notice.isAllRooms) return keepOpen(listOpenIds(rooms))
  const ids = (notice.roomIds ?? notice.rooms?.map(({ id }) => id) ?? []).map(String)
  return keepOpen(rooms.map(({ id }) => id).filter(id => ids.includes(String(id))))
}

/** What the form begins with. A schedule that has passed is none. */
export function fillForm(
  notice: RoomNotice | undefined,
  rooms: RoomOption[],
  keepOpen: (ids: number[]) => number[],
): NoticeForm {
  const { name = '', body = '', files = [], publishTime, notificationMethod = [SITE_MESSAGE] } = notice ?? {}
  return {
    name,
    body,
    roomIds: notice ? readRoomIds(notice, rooms, keepOpen) : [],
    files: files.map(({ id, Id, name, fileName = '', fileKey, fileExt, fileSize }) => ({
      id: id ?? Id,
      name: name || fileName,
      fileKey,
      fileExt,
      fileSize,
    })),
    publishTime:
      publishTime && getServerNow() < readTime(publishTime) ? dayjs(publishTime).format(MOMENT) : '',
    notificationMethod: [...notificationMethod],
  }
}

/** What counts as a change, whatever its order. */
export const takeSnapshot = ({
  name,
  body,
  roomIds,
  files,
  publishTime,
  notificationMethod,
}: NoticeForm) => ({
  name,
  body,
  publishTime,
  roomIds: [...roomIds].sort((a, b) => a - b),
  fileKeys: files.map(({ fileKey }) => fileKey).sort(),
  notificationMethod: [...notificationMethod].sort(),
})

/** A picture says something, too. */
export function isBodyEmpty(html: string) {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  return !body.querySelector('img') && !body.textContent.trim()
}

/** Published at once, or as a draft that may have a schedule. */
export function buildRequest(
  { publishTime, ...fields }: NoticeForm,
  rooms: RoomOption[],
  isPublished: boolean,
): RoomNoticeRequest {
  const moment = isPublished ? getPlatformNow().format(MOMENT) : publishTime
  return {
    ...fields,
    isAllRooms: isAllChosen(fields.roomIds, rooms) && fields.roomIds.length === rooms.length,
    isTimed: !isPublished && !!publishTime,
    publishTime: moment ? moment.replace(' ', 'T') : null,
  }
}
