import axios from 'axios'
import { Notify } from 'quasar'
import { offlineText } from '../network/offlineText'
import { isWebPage } from '../web/isWebPage'
import type { ApiResponse } from './apiTypes'

// Why calls fail, in the user's words. Screens without their content say it in its place (`takeReason`, for
// `FailedState`). Whatever else the user must hear of stands in one notice, which the HTTP client gives by itself.

/** What the user has read already, or needn't. */
const settled = new WeakSet<object>()

/** For a failure that needs no words: the page shows it already. */
export function settle<Failure extends object>(failure: Failure) {
  settled.add(failure)
  return failure
}

/** The texts by which the server refused: a text, `errorMessage`, or texts by field. A web page is none. */
export function readRefusal(body: unknown) {
  const reason = (body as { errorMessage?: unknown } | null)?.errorMessage || body
  const texts = typeof reason === 'object' ? Object.values(reason ?? {}).flat() : [reason]
  return texts.filter((text): text is string => typeof text === 'string' && !!text.trim() && !isWebPage(text))
}

/** Whoever has to sign in is asked to, and needs no other words. */
export const asksToSignIn = (failure?: object) => !!failure && 'status' in failure && failure.status === 401

const isAnswer = (failure: object): failure is ApiResponse => 'status' in failure && 'data' in failure

/** `failure` is a refusing answer or an error; nothing stands for a call without an answer. */
function findReasons(failure: object | undefined, words: string) {
  if (!failure || axios.isAxiosError(failure)) return [offlineText]
  const texts = isAnswer(failure) && failure.status !== 200 ? readRefusal(failure.data) : []
  return texts.length ? texts : [words]
}

/**
 * Why the screen has nothing to show, "" after a success. No notice repeats it. To be called as soon as the answer is
 * there; without an answer, with nothing.
 */
export function takeReason(answer?: ApiResponse, words = '加载失败，请稍后再试') {
  if (answer?.status === 200) return ''
  if (answer) settle(answer)
  return findReasons(answer, words).join(' ')
}

function toParagraph(text: string) {
  const paragraph = document.createElement('p')
  paragraph.textContent = text
  return paragraph.outerHTML
}

/** A notice of what stands in the way, each reason on a line of its own. */
export const createReasonsNotice = (texts: string[]) => ({
  type: 'negative' as const,
  ...(texts.length > 1 ? { html: true, message: texts.map(toParagraph).join('') } : { message: texts[0] }),
})

/** The notice that tells a failure, for whoever shows it later. `words` are for a server that gave no reason. */
export function createFailureNotice(failure?: object, words = '操作失败，请稍后再试') {
  if (failure) settle(failure)
  return createReasonsNotice(findReasons(failure, words))
}

/**
 * For the `catch` of a write: it may have been carried out although its answer got lost. When `isDone` finds it so, that
 * counts as a success; only else the user hears of the failure.
 */
export const unlessDone = (isDone: () => Promise<boolean | undefined>) => async (error: Error) => {
  const isTold = settled.has(error)
  settle(error)
  if (await isDone()) return { status: 200 } as ApiResponse<never>
  if (!isTold) Notify.create(createFailureNotice(error))
  return undefined
}

/**
 * Says why something didn't work, once for each failure. Callers need it where they have better `words` for a server
 * that gave no reason. Without a failure it does nothing: of a call that had no answer the client has told.
 */
export function tellFailure(failure?: object, words?: string) {
  if (failure && !settled.has(failure) && !asksToSignIn(failure))
    Notify.create(createFailureNotice(failure, words))
}
