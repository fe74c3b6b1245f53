import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const getBookList = (query: Fields) => requestAPI.get('/book/list', query)

export const getBookPresses = () => requestAPI.get('/book/presses')

export const getCategoryTree = (query: Fields) => requestAPI.get('/category/tree', query)

export const getBookListOfSchool = (query: Fields) => requestAPI.get('/book/listOfSchool', query)

export const getOrganizationList = (query: Fields) => requestAPI.get('/organization/list', query)

/** One organisation with a page of its books. */
export const getOrganizationDetails = ({ id, page, pageSize }: { id: Id; page: Id; pageSize: Id }) =>
  requestAPI.get(`/organization/details?id=${id}&page=${page}&pageSize=${pageSize}`)

export const getBookDetails = (id: Id) => requestAPI.get(`/book/details?id=${id}`)

/** The same details, second function used by other screens. */
export const getBookDetailsById = (id: Id) => requestAPI.get(`/book/details?id=${id}`)

/** A second call for the same book is refused while the first is on its way. */
export const toggleBookFav = ({ id }: { id: Id }) =>
  requestAPI.post(`/bookfav/toggle/${id}`, {}, undefined, true)

/** Adds or removes the user's vote for a book. */
export const toggleBookVote = ({ id }: { id: Id }) => requestAPI.post(`/bookvote/toggle/${id}`)

export const searchSchool = (name: string) =>
  requestAPI.get(`/school/search?name=${encodeURIComponent(name)}`)

export const getSchoolInfo = (name: string) => requestAPI.get(`/school/info?name=${encodeURIComponent(name)}`)

export const getProvinceList = () => requestAPI.get('/province/list')
