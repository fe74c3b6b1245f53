import { requestAPI } from '../http/requestAPI'
import type { Id, RequestOptions } from '../http/apiTypes'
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

/** How to reach the platform's people, as JSON text: a `CustomerServiceInfo`. */
export const getCustomerServicePage = (options?: RequestOptions) =>
  requestAPI.get<{ content?: string }>('/page/customerservicemobile', undefined, options)

export interface CustomerServiceInfo {
  Tip?: string
  /** Address of a picture. */
  Qrcode?: string
  phone?: string
  qq?: string
  email?: string
  /** When somebody answers. */
  time?: string
}

/** What the configured page "mobile-help" holds as JSON text. */
export interface HelpPageContent {
  doc?: {
    name: string
    list: {
      name: string
      bookId?: number
      articleId?: number
      /** For certified teachers only. */
      teacherVerification?: boolean
    }[]
  }
  video?: { name: string; list: { name: string; url: string }[] }[]
}

/** A configured page by name ("protocol-agreement", "protocol-privacy" and others) as HTML. */
export const getPageConfig = (name: string) =>
  requestAPI.get<{ content?: string }>(`/page/config?name=${encodeURIComponent(name)}`)

export const createFeedback = (body: {
  content: string
  files: { fileKey?: string; fileName?: string; fileExt?: string; fileSize?: number }[]
  /** The user's device, as JSON text. */
  device: string
}) => requestAPI.post('/feedback/create', body)
