import type { LocationQueryRaw, RouteLocationNormalized } from 'vue-router'
import type { BookInfoRecord } from '@/service/api/books'
import type { Id } from '@/service/http/apiTypes'
import { isReadRoute } from '@/service/nav/isReadRoute'
import { queryText } from '@/service/web/queryText'

/** A teacher stays in the class that they chose last, if it reads this book, in the term that the address may name. */
export function chooseRoom(
  lastRoomId: number | null,
  { roomId, teacherRooms = [] }: Pick<BookInfoRecord, 'roomId' | 'teacherRooms'>,
  semesterId: string,
) {
  const ofTerm = teacherRooms.filter(room => String(room.semesterId) === semesterId)
  const find = (wanted?: number | null) =>
    (ofTerm.length ? ofTerm : teacherRooms).find(({ id }) => String(id) === String(wanted))?.id
  return find(lastRoomId) ?? find(roomId) ?? ofTerm[0]?.id ?? roomId ?? null
}

/** How the open book is read. */
export interface ReadingMode {
  /** As its teacher or author sees it, on the "Prepare…" routes; everybody else reads on "Reader…". */
  isPreparing: boolean
  /** The term that the address has to name, "" for none. Left out, whatever stands there is right. */
  semesterId?: string
}

type Place = Pick<RouteLocationNormalized, 'name' | 'params' | 'query'>
export interface RightPlace extends Pick<Place, 'params'> {
  name: string
  query: LocationQueryRaw
}

/** Where an address of the open book has to lead instead; nothing when it is right. */
export function findRightPlace(
  { name, params, query }: Place,
  { isPreparing, semesterId = queryText(query.semesterId) }: ReadingMode,
  newestArticleId: Id | undefined,
  hasRoute: (name: string) => boolean,
): RightPlace | undefined {
  const sameTab = String(name).replace(/^(Reader|Prepare)/, isPreparing ? 'Prepare' : 'Reader')
  const rightName = hasRoute(sameTab) ? sameTab : 'PrepareRead' // classrooms are for students
  const needsArticle = isReadRoute(rightName) && !params.articleId && newestArticleId
  if (rightName === name && queryText(query.semesterId) === semesterId && !needsArticle) return
  return {
    name: rightName,
    params: needsArticle ? { ...params, articleId: String(newestArticleId) } : params,
    query: { ...query, semesterId: semesterId || undefined },
  }
}
