import type { TaskDetails } from '@/service/api/taskRecords'
import { areaPorts } from '@/service/areaPorts'
import { mountIsland } from '@/ui/mountIsland'
import { getResourceId, getTaskKey } from './getTaskKey'

interface AnswerCardOptions {
  /** The exam may be looked at. */
  open?: boolean
  isEnded?: boolean
  /** The paper takes the place of its own card. */
  isNoCard?: boolean
}

interface AnswerCard {
  container: HTMLElement
  /** What it was made for. */
  state: string
  end: () => void
}
/** By the keys of their tasks and resources. One for the application: a paper is open in one place only. */
const cards = new Map<string, AnswerCard>()

/** Ends the card. What was written in it is saved. */
function removeAnswerCard(key: string) {
  const card = cards.get(key)
  if (!card) return false
  cards.delete(key)
  card.end()
  card.container.remove()
  return true
}

/** Folded cards stay in the page: editors would lose their text outside of it. */
function toggleAnswerCard(key: string, isShown: boolean) {
  const card = cards.get(key)
  if (!card) return false
  card.container.style.display = isShown ? 'block' : 'none'
  if (!isShown) card.container.previousElementSibling?.scrollIntoView({ block: 'nearest' })
  return true
}

async function placeCard(item: TaskDetails, options: AnswerCardOptions, state: string) {
  const key = getTaskKey(item)
  const mountPoint = document.querySelector<HTMLElement>(
    `.card-mount-point[data-task-id="${CSS.escape(key)}"]`,
  )
  if (!mountPoint) return false
  const container = document.createElement('div')
  container.className = 'answer-card-container'
  container.dataset.for = String(item.id || getResourceId(item))
  mountPoint.after(container)
  const card: AnswerCard = { container, state, end: () => {} }
  cards.set(key, card)

  const code = await areaPorts.taskDialogs.AnswerCard().catch(() => undefined)
  if (cards.get(key) !== card) return true // the reader has gone on
  if (!code) {
    removeAnswerCard(key)
    return false
  }
  type Component = new () => { $props: AnswerCardOptions & { taskDetails: TaskDetails } }
  const end = mountIsland(code.default as Component, { taskDetails: item, ...options }, container)
  if (options.isNoCard) mountPoint.style.setProperty('display', 'none', 'important')
  card.end = () => {
    end()
    mountPoint.style.removeProperty('display')
  }
  return true
}

/**
 * Opens a paper below its card in the text. One that was folded comes back as it was, unless the task has changed since.
 * False when it can't be shown there.
 */
async function insertAnswerCard(item: TaskDetails, options: AnswerCardOptions = {}) {
  const key = getTaskKey(item)
  const { isCompleted, isComplete, taskStatus, isInvalid, endTime } = item
  const state = JSON.stringify([isCompleted, isComplete, taskStatus, isInvalid, endTime, options])
  if (cards.get(key)?.state !== state) {
    removeAnswerCard(key)
    if (!(await placeCard(item, options, state))) return false
  }
  toggleAnswerCard(key, true)
  if (!options.isNoCard) cards.get(key)?.container.scrollIntoView({ block: 'nearest' })
  return true
}

/** The papers that are answered in the text of an article. Keys are those of `getTaskKey`. */
export const useAnswerCards = () => ({
  insertAnswerCard,
  removeAnswerCard,
  toggleAnswerCard,
  hasAnswerCard: (key: string) => cards.has(key),
})
