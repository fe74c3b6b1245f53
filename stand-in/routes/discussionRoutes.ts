/*
 * Serves the discussion topics of a book and the replies to them, which belong either to a class
 * or to a teaching activity. Reading goes through `listReplies`, which settles the place, the
 * caller's rights and the order in one go. A primary reply is a person's own answer to the topic:
 * creating it marks the activity or task as answered, and deleting it takes the task's completion
 * back. Replies live in `db.replies` and are changed in place, while nicknames are added only on
 * the way out.
 */
import type * as api from '../../src/service/api/discussions.ts'
import type { ReplyRecord } from '../../src/service/api/discussions.ts'
import { findActivity, findOpenActivity, takeAnswer } from '../model/activities.ts'
import { getBookId, listArticles } from '../model/articles.ts'
import { checkStaff, findBookRole, isStaff } from '../model/bookRoles.ts'
import { now } from '../model/dates.ts'
import type { Db } from '../db.ts'
import { groupItems } from '../model/describeTask.ts'
import { getNickName } from '../model/notes.ts'
import { isDone, workOn } from '../model/progress.ts'
import { ApiError, endpoint, paged, type Call, type Routes } from '../route.ts'
import type { Reply } from '../seed/discussions.ts'
import { findBook } from '../model/books.ts'
import { findTask, readView } from '../model/tasks.ts'

/**
 * Builds a new object, so the nickname is looked up at each reading and does not end up in the
 * stored reply.
 */
const describeReply = (db: Db, reply: Reply): ReplyRecord => ({
  ...reply,
  userNickName: getNickName(db, reply.userId),
})

/**
 * Ids arrive as numbers from stored records and bodies or as strings from queries, hence the
 * conversion.
 */
function findPost({ posts }: Db, id: unknown) {
  const post = posts.find(one => one.id === Number(id))
  if (!post) throw new ApiError(400, '讨论不存在')
  return post
}

/** Where replies are read: in a class, or in one of its activities. */
function findPlace({ db, query, visitor }: Call, bookId: number) {
  // A missing, zero or non-numeric id becomes undefined, which means the replies of a class are
  // wanted.
  const activityId = Number(query.get('activityId')) || undefined
  // Called for its check alone: the activity has to be open to this visitor.
  if (activityId && visitor) findOpenActivity(db, visitor, activityId)
  // An activity settles the class by itself, and a `roomId` in the query is then ignored.
  // Otherwise the query decides, and failing that the visitor's own class for the book.
  const roomId = activityId
    ? findActivity(db, activityId).roomIds[0]
    : Number(query.get('roomId')) || findBookRole(db, bookId, visitor).room?.id
  return { activityId, roomId }
}

/**
 * The replies of a class to a topic, as far as the caller may read them: his own answer first, then pinned ones, then
 * the newest.
 */
function listReplies(call: Call, postId: number) {
  const { db, visitor } = call
  const bookId = getBookId(findPost(db, postId).articleId)
  const { activityId, roomId } = findPlace(call, bookId)
  const isModerator = isStaff(db, visitor, { bookId, roomId })
  const room = db.rooms.find(({ id }) => id === roomId)
  // Visitors who are not signed in see no replies. Others need to be staff, to have come through
  // an activity, which `findPlace` has checked, or to be students of the class.
  if (!visitor || !(isModerator || activityId || room?.studentIds.includes(visitor.id))) return []
  const isOwn = ({ userId }: Reply) => userId === visitor.id
  // The caller's own answer ranks 2, a pinned reply 1 and the rest 0. An own answer that is pinned
  // stays at 2, so it remains on top.
  const getRank = (reply: Reply) => (reply.isPrimary && isOwn(reply) ? 2 : Number(reply.isTop))
  // Replies made in an activity stay out of the class's list even if they carry the same `roomId`.
  // `filter` returns a new array, so sorting it leaves the stored order alone.
  return db.replies
    .filter(
      reply =>
        reply.postId === postId &&
        (activityId ? reply.activityId === activityId : !reply.activityId && reply.roomId === roomId) &&
        (!reply.isLocked || isModerator || isOwn(reply)),
    )
    .sort((a, b) => getRank(b) - getRank(a) || b.createTime.localeCompare(a.createTime))
    .map(reply => describeReply(db, reply))
}

function findReply({ replies }: Db, id: unknown) {
  const reply = replies.find(one => one.id === Number(id))
  if (!reply) throw new ApiError(400, '回复不存在或已删除')
  return reply
}

/** Turns a mark of a reply on or off, for those who look after discussions. */
function toggle({ db, user, query }: Call, mark: 'isTop' | 'isLocked') {
  // A reply does not name its book, so the book for the staff check is found through its post and
  // the post's article.
  const reply = findReply(db, query.get('replyId'))
  const bookId = getBookId(findPost(db, reply.postId).articleId)
  checkStaff(db, user, { bookId, roomId: reply.roomId }, 'ManagePost')
  reply[mark] = !reply[mark]
}

/** Lets the author of an own answer be done with the discussion's task, or not any more. */
function answerTopic({ db, user }: Call, postId: number, completeTime: string | undefined) {
  // Not every post belongs to a task; without one there is no progress to change and undefined
  // comes back. Passing an undefined `completeTime` clears the completion.
  const task = db.tasks.find(one => one.postId === postId)
  return task && workOn(db, findTask(db, task.id), user, progress => (progress.completeTime = completeTime))
}

export const discussionRoutes: Routes = {
  'GET /book/posts': endpoint<typeof api.getBookPosts>(call => {
    const { db, query, visitor } = call
    const book = findBook(db, query.get('bookId'))
    const view = readView(db, book.id, query, visitor)
    const groups = groupItems(call, listArticles(db, book), view, ['post'])
    // The grouped items lack the time of their post, so it is written into them before the same
    // groups are returned.
    for (const item of groups.flatMap(({ items }) => items))
      item.createTime = findPost(db, item.postId).createTime
    return groups
  }),
  'GET /post/details': endpoint<typeof api.getPostDetails>(call => {
    const post = findPost(call.db, call.query.get('id'))
    return { ...post, userNickName: getNickName(call.db, post.userId), replies: listReplies(call, post.id) }
  }),
  'GET /post/replylist': endpoint<typeof api.getPostReplyList>(call => {
    const { query } = call
    const replies = listReplies(call, Number(query.get('postId')))
    return { ...paged(replies, query), currentPage: Number(query.get('page') ?? 1) }
  }),
  'GET /post/reply': endpoint<typeof api.getPostReply>(({ db, query }) =>
    describeReply(db, findReply(db, query.get('replyId'))),
  ),

  'POST /reply/create': endpoint<typeof api.createReply>(call => {
    const { db, user, body } = call
    const { id: postId } = findPost(db, body.postId)
    // Missing, empty and zero ids all become undefined, so the strict comparisons in `isOwn` match
    // what earlier replies stored.
    const [activityId, roomId] = [body.activityId, body.roomId].map(id => Number(id) || undefined)
    // One primary reply is allowed per person, post, activity and class. Replies that are not
    // primary are unlimited.
    const isOwn = (one: Reply) =>
      one.postId === postId &&
      one.activityId === activityId &&
      one.roomId === roomId &&
      one.userId === user.id &&
      one.isPrimary
    if (body.isPrimary && db.replies.some(isOwn)) throw new ApiError(400, '您已经发表过讨论')
    // The answer is recorded before the reply is built, so a refusal from the activity leaves no
    // reply behind. Within an activity the task's progress is not touched.
    if (body.isPrimary && activityId) takeAnswer(findOpenActivity(db, user, activityId), user.id, '')
    else if (body.isPrimary) answerTopic(call, postId, now())
    const reply: Reply = {
      id: ++db.lastId,
      postId,
      userId: user.id,
      roomId,
      activityId,
      body: body.body,
      files: body.images.map(fileKey => ({ fileKey })),
      isPrimary: body.isPrimary,
      isTop: false,
      isLocked: false,
      createTime: now(),
    }
    db.replies.push(reply)
    return describeReply(db, reply)
  }),
  'POST /reply/update': endpoint<typeof api.updateReply>(({ db, user, body }) => {
    const reply = findReply(db, body.id)
    // Authorship alone counts here; staff cannot rewrite a student's words.
    if (reply.userId !== user.id) throw new ApiError(403, '只能修改自己的回复')
    // Writes into the stored reply, so its time, marks and place stay as they were.
    return describeReply(
      db,
      Object.assign(reply, { body: body.body, files: body.images.map(fileKey => ({ fileKey })) }),
    )
  }),
  'POST /reply/delete': endpoint<typeof api.deleteReply>(call => {
    const { db, user, query } = call
    const reply = findReply(db, query.get('id'))
    if (reply.userId !== user.id) throw new ApiError(403, '只能删除自己的回复')
    // Taking back a primary reply also reopens the task. The result tells the client whether the
    // task still counts as done.
    const progress = reply.isPrimary ? answerTopic(call, reply.postId, undefined) : undefined
    db.replies.splice(db.replies.indexOf(reply), 1)
    return isDone(progress)
  }),
  'POST /reply/toggletop': call => toggle(call, 'isTop'),
  'POST /reply/togglelock': call => toggle(call, 'isLocked'),
}
