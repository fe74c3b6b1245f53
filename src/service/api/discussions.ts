import { requestAPI } from '../http/requestAPI'
import type { Fields, Id, PagedResult } from '../http/apiTypes'

/** A reply to a discussion's topic, or to another reply. */
export interface ReplyRecord {
  id: number
  userId: number
  userNickName: string
  body: string
  /** Pictures. */
  files?: { fileKey: string }[]
  /** The user's own answer to the topic, which completes the task. */
  isPrimary: boolean
  isTop: boolean
  isLocked: boolean
  createTime: string
}

export const createPost = (body: Fields) => requestAPI.post('/post/create', body)

export const getPostDetails = (id: Id) => requestAPI.get(`/post/details?id=${id}`)

export const updatePost = (body: Fields) => requestAPI.post('/post/update', body)

export const createReply = (body: Fields) => requestAPI.post('/reply/create', body)

export const updateReply = (body: Fields) => requestAPI.post('/reply/update', body)

export const deleteReply = (id: Id) => requestAPI.post(`/reply/delete?id=${id}`)

export const getBookPosts = (query: Fields) => requestAPI.get('/book/posts', query)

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
}) => requestAPI.get<PagedResult<ReplyRecord> & { currentPage: number }>('/post/replyList', query)

export const toggleReplyLock = (id: Id) => requestAPI.post(`/reply/toggleLock?replyId=${id}`)

export const toggleReplyTop = (id: Id) => requestAPI.post(`/reply/toggleTop?replyId=${id}`)
