import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const createPost = (body: Fields) => requestAPI.post('/post/create', body)

export const getPostDetails = (id: Id) => requestAPI.get(`/post/details?id=${id}`)

export const updatePost = (body: Fields) => requestAPI.post('/post/update', body)

export const createReply = (body: Fields) => requestAPI.post('/reply/create', body)

export const updateReply = (body: Fields) => requestAPI.post('/reply/update', body)

export const deleteReply = (id: Id) => requestAPI.post(`/reply/delete?id=${id}`)

export const getBookPosts = (query: Fields) => requestAPI.get('/book/posts', query)

export const getPostReply = (query: { postId: Id; replyId: Id }) => requestAPI.get('/post/reply', query)

export const getPostReplyList = (query: Fields) => requestAPI.get('/post/replyList', query)

export const toggleReplyLock = (id: Id) => requestAPI.post(`/reply/toggleLock?replyId=${id}`)

export const toggleReplyTop = (id: Id) => requestAPI.post(`/reply/toggleTop?replyId=${id}`)
