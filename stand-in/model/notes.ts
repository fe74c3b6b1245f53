import type { NoteRecord } from '../../src/service/api/articles.ts'
import { findArticle, getBookId } from './articles.ts'
import { findBookRole, isStaff } from './bookRoles.ts'
import type { Db } from '../db.ts'
import type { Account } from '../seed/accounts.ts'
import type { Note } from '../seed/annotations.ts'

export const getNickName = ({ accounts }: Db, userId: number) =>
  accounts.find(({ id }) => id === userId)?.nickName ?? '已注销用户'

/** Every block of an article by id: where it stands, and under which heading. */
function readPlaces(db: Db, articleId: number) {
  const { name, blocks } = findArticle(db, articleId)
  const places: Record<string, { order: number; hBlockId: string; hTagName: string }> = {}
  let heading = { hBlockId: '', hTagName: '' }
  blocks.forEach(({ id, html }, order) => {
    const [, tag] = /^<(h[123])\b/.exec(html) ?? []
    if (tag) heading = { hBlockId: id, hTagName: tag.toUpperCase() }
    for (const [, blockId] of html.matchAll(/data-block-id="(\w+)"/g))
      places[blockId!] = { order, ...heading }
  })
  return { name, places }
}

/** Notes as lists show them, in the order of the text. */
export function describeNotes(db: Db, notes: Note[]): NoteRecord[] {
  const articles = new Map(notes.map(({ articleId }) => [articleId, readPlaces(db, articleId)]))
  const getPlace = ({ articleId, startBlockId }: Note) => articles.get(articleId)!.places[startBlockId]
  return [...notes]
    .sort(
      (a, b) =>
        a.articleId - b.articleId || (getPlace(a)?.order ?? 0) - (getPlace(b)?.order ?? 0) || a.id - b.id,
    )
    .map(note => ({
      ...note,
      userNickName: getNickName(db, note.userId),
      articleName: articles.get(note.articleId)!.name,
      hBlockId: getPlace(note)?.hBlockId,
      hTagName: getPlace(note)?.hTagName,
    }))
}

/** The classes that a new note is shared with: of those asked for, the ones that its author belongs to. */
export function chooseRooms(
  db: Db,
  user: Account,
  { articleId, isSync, roomIds = [] }: { articleId: number; isSync?: boolean; roomIds?: number[] },
) {
  const { rooms, room } = findBookRole(db, getBookId(articleId), user)
  const own = rooms.length ? rooms : room ? [room] : []
  return own.filter(({ id }) => isSync || roomIds.includes(id)).map(({ id }) => id)
}

/** What somebody may read of others' notes in a class: those of its students, or those of its teachers. */
export function listSharedNotes(
  db: Db,
  user: Account,
  bookId: number,
  roomId: number,
  whose: 'course' | 'teacher',
) {
  const room = db.rooms.find(({ id }) => id === roomId)
  const isOwnStaff = isStaff(db, user, { bookId, roomId })
  if (!room || !(isOwnStaff || room.studentIds.includes(user.id))) return []
  return db.notes.filter(
    note =>
      getBookId(note.articleId) === bookId &&
      note.isPublic &&
      note.roomIds.includes(roomId) &&
      room.studentIds.includes(note.userId) === (whose === 'course') &&
      (!note.isLocked || isOwnStaff || note.userId === user.id),
  )
}
