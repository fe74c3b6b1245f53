import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const getHomePage = () => requestAPI.get('/page/home?isMobile=true')

export const getPressPage = (id: Id) => requestAPI.get(`/page/press?id=${id}`)

export const getCustomerServicePage = () => requestAPI.get('/page/customerservicemobile')

/** A configured page by name ("protocol-agreement", "protocol-privacy" and others) as HTML. */
export const getPageConfig = (name: string) =>
  requestAPI.get<{ content?: string }>(`/page/config?name=${name}`)

export const createFeedback = (body: Fields) => requestAPI.post('/feedback/create', body)
