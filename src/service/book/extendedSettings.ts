import type { BookExtendedSettings, PaperInteractive } from '../api/books'
import type { ApiResponse, Id } from '../http/apiTypes'
import { persist, readStored } from '../state/persist'
import { wait } from '../timing/wait'

const KEY = 'bookExtendedSettings'
const readAll = () => readStored<Record<Id, BookExtendedSettings>>(KEY, {})

/** How a book behaves, as stored when it was opened; null when it never was. */
export const readBookExtendedSettings = (bookId: Id) => readAll()[bookId] ?? null

export const writeBookExtendedSettings = (bookId: Id, settings: BookExtendedSettings) =>
  persist(KEY, JSON.stringify({ ...readAll(), [bookId]: settings }))

/** Texts wait no longer for the answer, and follow what was stored at the last visit. */
const PATIENCE_MS = 5000
let latest = { bookId: '' as Id, isSettled: Promise.resolve() }

/** Stores the settings of the book that is being opened when they come. Until then its texts aren't prepared. */
export function awaitBookExtendedSettings(bookId: Id, answering: Promise<ApiResponse<BookExtendedSettings>>) {
  const isStored = answering.then(
    ({ status, data }) => {
      if (status === 200 && data) writeBookExtendedSettings(bookId, data)
    },
    () => {},
  )
  const isLate = wait(PATIENCE_MS)
  latest = { bookId, isSettled: Promise.race([isStored, isLate]) }
}
/** For whatever follows the settings as soon as a text is there. */
export const whenBookSettingsSettled = (bookId: Id) =>
  String(latest.bookId) === String(bookId) ? latest.isSettled : Promise.resolve()

/** How papers open; the teacher's choice comes first. */
export const resolvePaperInteractive = (settings?: BookExtendedSettings | null) =>
  settings?.teacherPaperInteractive || settings?.bookPaperInteractive || null

/** How papers of a book open at their place: a book's "noCard" only concerns those outside of cards. */
export function getPaperInteractiveMode(bookId: Id, isInCard = false): PaperInteractive | null {
  const settings = readBookExtendedSettings(bookId)
  const isBookChoice = !settings?.teacherPaperInteractive
  const mode = resolvePaperInteractive(settings)
  return isBookChoice && mode === 'noCard' && isInCard ? 'embed' : mode
}

export function isSimulationEmbedded(bookId: Id) {
  const settings = readBookExtendedSettings(bookId)
  return (settings?.teacherSimulationInteractive || settings?.bookSimulationInteractive) === 'embed'
}

export const isCodeHighlightEnabled = (bookId: Id) =>
  readBookExtendedSettings(bookId)?.isCodeHighlight !== false
export const isDragProgressAllowed = (bookId: Id) =>
  readBookExtendedSettings(bookId)?.allowDragProgress !== false
export const isSpeedControlAllowed = (bookId: Id) =>
  readBookExtendedSettings(bookId)?.allowSpeedControl !== false
