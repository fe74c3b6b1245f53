import type { AxiosRequestConfig } from 'axios'
import { getTicketsByArticle, submitTicket, type TicketForm } from '@/service/api/tasks'
import { findOwnRoom } from '@/service/book/findOwnRoom'
import type { ArticlePlace } from '@/service/book/textPart'
import { takeReason, tellFailure } from '@/service/http/failures'
import { keepAlive } from '@/service/http/keepAlive'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { tellIfReplaced } from '@/service/session/pageOwner'
import { openDeviceDraft } from '@/service/state/deviceDraft'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import {
  findValue,
  isChanged,
  noteSaved,
  noteSent,
  readField,
  writeField,
  type Field,
  type Form,
  type Unsent,
} from './fields'

/** An answer is saved once the keys have rested for so long. */
const REST_MS = 350
const RETRY_MS = 5000

/** What was written in an exercise, by the numbers of its fields, with what these know. JSON has null for what is missing. */
type Typed = [n: number, value: string, sent?: string | null, known?: string | null][]
interface Draft {
  keep: () => void
  drop: () => void
}
interface Written {
  field: Field
  value: string
  isChanged: boolean
}
interface Waiting {
  written: Written[]
  draft: Draft
  sending?: Written[]
  timer?: ReturnType<typeof setTimeout>
}

/** A refusal stands until something changes. Anything else may go better in a moment. */
const isRefusal = (status = 0) => status >= 400 && status < 500 && status !== 408 && status !== 429

/**
 * One user's answers in one article. They outlive the text: what couldn't be sent yet goes out later, and stands in the
 * text again when the article is opened anew.
 */
function createSavedAnswers({ bookId, articleId, recommendedBy }: ArticlePlace) {
  const userStore = useUserStore()
  const userId = userStore.userInfo.id
  /** By exercise; nothing until the platform has answered. */
  let saved: Map<number, Form> | undefined
  let loading: Promise<string> | undefined
  /** Counts what the platform has been told: an answer of before is out of date. */
  let changes = 0
  const unsent = new Map<number, Waiting>()
  /** How often the network has come back: what was under way then, and fails, is tried again at once. */
  let returns = 0
  let stopWatching: (() => void) | undefined

  async function fetchForms(): Promise<string> {
    const before = changes
    const forms: TicketForm[] = []
    for (const id of recommendedBy ? [recommendedBy, articleId] : [articleId]) {
      const answer = await getTicketsByArticle({ bookId, articleId: id }).catch(() => undefined)
      if (answer?.status !== 200) return takeReason(answer)
      forms.push(...answer.data) // the article's own come last, and count
    }
    if (changes !== before) return fetchForms()
    saved = new Map(forms.map(({ ticketId, form }) => [Number(ticketId), form]))
    for (const [ticketId, { written, sending }] of unsent)
      if (!sending) for (const one of written) one.isChanged &&= !hasArrived(ticketId, one)
    answers.show()
    return ''
  }
  /** Whether the platform has by now what it was told, or what another device has told it since. */
  function hasArrived(ticketId: number, { field: { key, known, sent }, value }: Written) {
    const present = answers.findSaved(ticketId, key)
    return value === sent && present !== undefined && present !== known
  }
  /** Resolves with why they couldn't be had, else "". */
  const load = () => (loading ??= fetchForms().finally(() => (loading = undefined)))

  async function send(
    ticketId: number,
    form: Form,
    options: AxiosRequestConfig = {},
    roomId = useGlobalStore().roomId,
  ) {
    const body = {
      ticketId,
      bookId: Number(bookId),
      articleId: Number(articleId),
      form,
      ...(roomId && { roomId }),
    }
    const answer = await submitTicket(body, { isTapped: false, ...options }).catch(() => undefined)
    changes++
    if (answer?.status === 200) saved?.set(ticketId, form)
    return answer
  }

  function settle(ticketId: number) {
    unsent.get(ticketId)?.draft.drop()
    unsent.delete(ticketId)
    if (unsent.size) return
    stopWatching?.()
    stopWatching = undefined
  }
  function schedule(ticketId: number, one: Waiting, ms: number) {
    clearTimeout(one.timer)
    one.timer = setTimeout(deliver, ms, ticketId)
  }
  /**
   * One save of an exercise at a time, then the newest answers. It says all of an exercise, so it tries to learn first what
   * another device has saved there. A page that goes can't wait for either.
   */
  async function deliver(ticketId: number, isLeaving = false) {
    const one = unsent.get(ticketId)
    if (!one || userStore.userInfo.id !== userId || tellIfReplaced()) return
    clearTimeout(one.timer)
    const before = returns
    const retry = () => schedule(ticketId, one, returns === before ? RETRY_MS : 0)
    const isUnderWay = () => one.sending && (!isLeaving || one.sending === one.written)
    if (isUnderWay()) return
    if (!(isLeaving && saved)) await load()
    if (!saved) return retry()
    if (isUnderWay() || unsent.get(ticketId) !== one) return
    const { written } = one
    if (!written.some(({ isChanged }) => isChanged)) return settle(ticketId)

    one.sending = written
    const length = written.reduce((sum, { value }) => sum + value.length, 0)
    const known = saved.get(ticketId)
    const form = written.map(({ field, value, isChanged }) => {
      const present = findValue(known, field.key)
      if (isChanged) noteSent(field, value, present)
      return { key: field.key, value: isChanged ? value : (present ?? value) }
    })
    const answer = await send(ticketId, form, keepAlive(length))
    if (answer?.status === 200)
      for (const { field, value, isChanged } of written) if (isChanged) noteSaved(field, value)
    if (one.sending !== written) return
    one.sending = undefined
    if (answer?.status !== 200) {
      if (!isRefusal(answer?.status)) retry()
      else if (answer?.status !== 401) {
        one.draft.drop() // the next visit needn't try in vain
        tellFailure(answer)
      }
    } else if (one.written === written) settle(ticketId)
    else {
      one.draft.keep()
      void deliver(ticketId)
    }
  }
  const flush = (isLeaving = false) => {
    for (const ticketId of unsent.keys()) void deliver(ticketId, isLeaving)
  }

  /** While something is unsent, the page doesn't reload by itself. */
  function watchPage() {
    const allowReload = suppressNetworkReload()
    const onOnline = () => {
      returns++
      flush()
    }
    const onHide = () => document.hidden && flush(true)
    const onLeave = () => flush(true)
    addEventListener('online', onOnline)
    addEventListener('pagehide', onLeave)
    document.addEventListener('visibilitychange', onHide)
    return () => {
      allowReload()
      removeEventListener('online', onOnline)
      removeEventListener('pagehide', onLeave)
      document.removeEventListener('visibilitychange', onHide)
    }
  }

  const answers = {
    /** Called whenever `load` has learnt what the platform has. */
    show: () => {},
    load,
    flush,
    isLoaded: () => saved !== undefined,
    /** What the platform has; nothing where nothing was answered. */
    findSaved: (ticketId: number, key: string) => findValue(saved?.get(ticketId), key),
    /** What was written since, and is still on its way. */
    findUnsent(ticketId: number, key: string): Unsent | undefined {
      const one = unsent.get(ticketId)?.written.find(({ field, isChanged }) => isChanged && field.key === key)
      return one && { ...one.field, value: one.value }
    },
    /** Saves the answers of an exercise by and by. */
    write(ticketId: number, fields: Field[], draft: Draft) {
      const written = fields.map(field => {
        const value = readField(field.element)
        return { field, value, isChanged: isChanged(field) }
      })
      const one: Waiting = Object.assign(unsent.get(ticketId) ?? {}, { written, draft })
      draft.keep()
      unsent.set(ticketId, one)
      schedule(ticketId, one, REST_MS)
      stopWatching ??= watchPage()
    },
    /** Hands the answers of an exercise in at once. */
    submit: async (ticketId: number, form: Form) => send(ticketId, form, {}, await findOwnRoom(bookId)),
    /** The device has what isn't saved yet, too, as phones end pages, and over which words it was written. */
    openDraft(ticketId: number, fields: Field[]) {
      const device = openDeviceDraft<Typed, null>('ticket', [bookId, articleId, ticketId].join('_'))
      let left = device.find()?.written ?? []
      function keep() {
        const typed = fields.flatMap((field, n): Typed => {
          const { element, sent, known } = field
          return isChanged(field) ? [[n, readField(element), sent, saved && known]] : []
        })
        const waiting = left.filter(([n]) => !typed.some(one => one[0] === n))
        if (waiting.length + typed.length) device.keep({ base: null, written: [...waiting, ...typed] })
        else device.drop()
      }
      return {
        keep,
        drop: device.drop,
        /**
         * Writes again what an ended page or an earlier visit had left, once it is known what the platform has. What has just
         * been typed stays, and so does what was changed on another device since, unless the user `isAsked` about that.
         */
        restore(isAsked = false) {
          if (!saved || !left.length) return false
          const wanted = left.filter(([n, value, sent, known]) => {
            const field = fields[n]
            if (!field || isChanged(field) || value === field.known) return false
            return isAsked || [known ?? field.known, sent].includes(field.known)
          })
          left = []
          for (const [n, value, sent, known] of wanted) {
            writeField(fields[n]!.element, value)
            noteSent(fields[n]!, sent ?? undefined, known ?? undefined)
          }
          keep()
          return wanted.length > 0
        },
      }
    },
  }
  return answers
}
export type SavedAnswers = ReturnType<typeof createSavedAnswers>

const opened = new Map<string, SavedAnswers>()

/** The signed-in user's answers in an article: the same ones as at the last visit. */
export function openSavedAnswers({ bookId, articleId, recommendedBy }: ArticlePlace) {
  const key = [useUserStore().userInfo.id, bookId, articleId, recommendedBy].join('/')
  const answers = opened.get(key) ?? createSavedAnswers({ bookId, articleId, recommendedBy })
  opened.set(key, answers)
  return answers
}
