import type { AxiosRequestConfig, AxiosResponse } from 'axios'

/** An id as the server sends it, or its text from an address. */
export type Id = number | string

/** Named values of a query or body whose exact form its screen knows. */
export type Fields = Record<string, unknown>

/** What every call resolves with, whatever its status. 200 is success; only then `data` has the stated type. */
export type ApiResponse<T = unknown> = AxiosResponse<T>

/** Body of a refusal: a text, `errorMessage`, or texts by field. */
export type ApiErrorBody = string | { errorMessage?: string } | Record<string, string | string[]>

/** How a body travels: 1 form, 2 JSON (default), 3 form with a blob as answer, 4 multipart. */
export type BodyKind = 1 | 2 | 3 | 4

declare module 'axios' {
  export interface AxiosRequestConfig {
    flag?: BodyKind
    /** No notice when this call fails: its caller has words of its own. */
    silentError?: boolean
    /**
     * The user has tapped for this and hears of every failure. So it is unless said otherwise for all methods but GET:
     * say so where a GET follows a tap and nothing on the screen would tell, or where a POST only reads or goes by itself.
     */
    isTapped?: boolean
    /** An expired session is no reason to renew it or to ask the user to sign in: a 401 is an answer like others. */
    withoutSignIn?: boolean
    /** Refuses an equal call while this one is on its way. */
    openPreventRequest?: boolean
    /** Sent again after the session was renewed. */
    isReplay?: boolean
    /** In which the call began. The phone app sends it in no other. */
    session?: number
  }
}

/** A body kind alone, or fields laid over the request. `headers` replaces the whole set. */
export type RequestOptions = BodyKind | AxiosRequestConfig

/** A paged answer; pages count from 1. */
export interface PagedResult<T> {
  items: T[]
  /** Missing where the platform doesn't say. */
  hasNextPage?: boolean
  totalPages: number
  totalCount: number
}
