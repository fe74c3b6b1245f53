import { readAs } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'
import { readGroups, readTask, type SentTaskGroup } from './readTask'

/** A reply to a discussion's topic, or to another reply. */
export interface ReplyRecord {
  id: number
  postId: number
  userId: number
  userNickName: string
  /** An answer to another reply begins with "@", its author's name, a blank and "：". */
  body: string
  /** Pictures. */
  files?: { fileKey: string }[]
  /** The user's own answer to the topic, which completes the task. */
  isPrimary: boolean
  isTop: boolean
  isLocked: boolean
  createTime: string
}

/** A discussion's topic. */
export interface PostRecord {
  id: number
  userId: number
  userNickName: string
  articleId: number
  /** The marked text. */
  text: string
  body: string
  images: string[]
  startBlockId: string
  endBlockId: string
  /** JSON text of a `HighlightSource`; "" when it isn't about a certain text. */
  location: string
  createTime: string
  replies: ReplyRecord[]
}

type PostDraft = Pick<
  PostRecord,
  'articleId' | 'text' | 'body' | 'images' | 'startBlockId' | 'endBlockId' | 'location'
> & { roomId?: Id }

export const createPost = (body: PostDraft) => requestAPI.post<PostRecord>('/post/create', body)

export const getPostDetails = (id: Id) => requestAPI.get<PostRecord>(`/post/details?id=${id}`)

export const updatePost = (body: Pick<PostRecord, 'id' | 'body' | 'images'>) =>
  requestAPI.post<PostRecord>('/post/update', body)

export const createReply = (body: {
  postId: Id
  body: string
  /** File keys. */
  images: string[]
  isPrimary: boolean
  /** A discussion belongs to a class or to a classroom activity. */
  roomId?: Id | null
  activityId?: Id
}) => requestAPI.post<ReplyRecord>('/reply/create', body)

export const updateReply = (body: { id: Id; body: string; images: string[]; activityId?: Id }) =>
  requestAPI.post<ReplyRecord>('/reply/update', body)

/** Answers whether the task still counts as completed. */
export const deleteReply = (id: Id) => requestAPI.post<boolean>(`/reply/delete?id=${id}`)

/** The book's discussions. All of them are tasks. */
export const getBookPosts = (query: { bookId: Id; from: 'read' | 'prepare'; roomId?: Id | null }) =>
  readAs(requestAPI.list<SentTaskGroup>('/book/posts', query), groups => readGroups(groups, readTask))

export const getPostReply = (query: { postId: Id; replyId: Id }) =>
  requestAPI.get<ReplyRecord>('/post/reply', query)

/** The first page begins with the user's own answer, then come the pinned replies. */
export const getPostReplyList = (query: {
  postId: Id
  page: number
  pageSize: number
  /** A discussion belongs to a class or to a classroom activity. */
  roomId?: Id | null
  activityId?: Id
}) => requestAPI.page<ReplyRecord>('/post/replyList', query)

export const toggleReplyLock = (id: Id) => requestAPI.post<void>(`/reply/toggleLock?replyId=${id}`)

export const toggleReplyTop = (id: Id) => requestAPI.post<void>(`/reply/toggleTop?replyId=${id}`)
