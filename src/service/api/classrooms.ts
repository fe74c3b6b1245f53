import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const getClassroomList = (query: Fields) => requestAPI.get('/classroom/list', query)

export const getJoinedClassroomList = (query: Fields) => requestAPI.get('/classroom/listJoined', query)

export const getClassroomJoinedDays = (query: Fields) => requestAPI.get('/classroom/getJoinedDays', query)

export const getActiveClassroom = () => requestAPI.get('/classroom/activeclassroom')

export const activateClassroom = (id: Id) => requestAPI.post(`/classroom/activate?id=${id}`)

export const endClassroom = ({ id }: { id: Id }) => requestAPI.post(`/classroom/end?id=${id}`)

export const getClassroomReport = (query: Fields) => requestAPI.get('/classroom/report', query)

export const getClassroomMyReport = (id: Id) => requestAPI.get(`/classroom/myreport?classroomId=${id}`)

export const getClassroomPptImages = (id: Id) => requestAPI.get(`/classroom/getpptimages?classroomId=${id}`)
