import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const getMyInfo = () => requestAPI.get('/my/info')

export const updateMyInfo = (body: Fields) => requestAPI.post('/my/updateinfo', body)

export const getMyBooks = ({ type, sort, page, pageSize }: { type: Id; sort: Id; page: Id; pageSize: Id }) =>
  requestAPI.get(`/my/books?type=${type}&sort=${sort}&page=${page}&pageSize=${pageSize}`)

export const getTeacherBooks = ({ type, page, pageSize }: { type: Id; page: Id; pageSize: Id }) =>
  requestAPI.get(`/teacher/books?type=${type}&page=${page}&pageSize=${pageSize}`)

export const deleteShelfBook = ({ bookId }: { bookId: Id }) =>
  requestAPI.post(`/shelf/delete?bookId=${bookId}`)

export const getMyReport = (query: Fields) => requestAPI.get('/my/report', query)

export const getBookFavList = ({ page, pageSize }: { page: Id; pageSize: Id }) =>
  requestAPI.get(`/bookfav/list?page=${page}&pageSize=${pageSize}`)

export const getBookVoteList = ({ page, pageSize }: { page: Id; pageSize: Id }) =>
  requestAPI.get(`/bookvote/list?page=${page}&pageSize=${pageSize}`)
