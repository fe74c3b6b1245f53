import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'
import type { BookSummary } from './bookstore'

export interface HomeBanner {
  id: number
  /** Opened by a tap; may be empty. */
  url: string
  imageKey: string
  /** A picture for narrow screens; it wins over `imageKey`. */
  smallImageKey?: string
}

export interface HomePressEntry {
  pressId: number
  pressName: string
  bookCount?: number
  pressIconActive: string
}

export interface HomePageItem {
  id: number
  book: BookSummary
}

export interface HomePageGroup {
  id: number
  name: string
  /** "single" is a block of its own; "cluster" or nothing is a tab. Any other kind isn't shown. */
  showType: string
  homePageItems: HomePageItem[]
}

/** The start page of the main site or of a college's. */
export interface HomePageData {
  banners: HomeBanner[]
  presses: HomePressEntry[]
  homePages: HomePageGroup[]
  /** HTML: partner colleges, on the main site only. */
  organization: string
  /** HTML: links at the end of the page. */
  links: string
}

/** A publisher's page. */
export interface PressInfo {
  mobileLogo: string
  bookCount: number
  /** Books by layer of study. */
  summary: { name: string; count: number }[]
  banners: HomeBanner[]
  homePages: HomePageGroup[]
}

export const getHomePage = () => requestAPI.get<HomePageData>('/page/home?isMobile=true')

export const getPressPage = (id: Id) => requestAPI.get<PressInfo>(`/page/press?id=${id}`)

export const getCustomerServicePage = () => requestAPI.get('/page/customerservicemobile')

/** A configured page by name ("protocol-agreement", "protocol-privacy" and others) as HTML. */
export const getPageConfig = (name: string) =>
  requestAPI.get<{ content?: string }>(`/page/config?name=${encodeURIComponent(name)}`)

export const createFeedback = (body: Fields) => requestAPI.post('/feedback/create', body)
