import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { isSimulationEmbedded } from '@/service/book/extendedSettings'
import { bus } from '@/service/state/bus'
import { useContentReady } from '@/service/book/contentReady'
import { insistOn } from '@/service/web/insistOn'
import { mountIsland } from '@/ui/mountIsland'
import { findBlock } from '@/ui/findBlock'
import { nextPaint } from '@/service/timing/nextPaint'
import { getResourceId, getTaskKey } from '../getTaskKey'
import { useAnswerCards } from '../useAnswerCards'

interface PlacedCard {
  /** Stands at the card's place from the start, empty until the card's turn comes. */
  mountPoint: HTMLElement
  /** The text's own card of the resource, which leaves the page while this one is there. */
  replaced: Element | null
  end: () => void
}

/** So many cards are shown in one turn of the event loop; the page stays responsive between. */
const BATCH_SIZE = 5

const cards = new Map<string, PlacedCard>()
let currentRun = 0

const loadTaskComponent = () => insistOn(() => import('./TaskComponent.vue')).catch(() => undefined)
void loadTaskComponent() // while the article is on its way

function isShown(item: TaskDetails, text: HTMLElement, bookId: Id) {
  const { type, subtype } = item.attributes ?? {}
  if (!item.blockId || type === 'mark' || type === 'gallery') return false
  if (type === 'video' && findBlock(item.blockId, text)?.querySelector('.ebook-card')?.closest('td, th'))
    return false // too narrow: the table keeps its own card
  const isSimulation = [subtype, item.taskSubType].includes('code_h5')
  return !!item.taskType || !isSimulation || !isSimulationEmbedded(bookId)
}

function placeCard(item: TaskDetails, text: HTMLElement, articleId: Id): PlacedCard {
  const resourceId = getResourceId(item)
  const mountPoint = document.createElement('div')
  mountPoint.className = 'card-mount-point'
  mountPoint.dataset.taskId = getTaskKey(item)
  mountPoint.dataset.articleId = String(item.articleId ?? articleId)
  if (resourceId) mountPoint.dataset.resourceId = String(resourceId)

  const ownCard = resourceId
    ? text.querySelector(`.ebook-card[data-ebook-resourceid="${CSS.escape(String(resourceId))}"]`)
    : null
  const block = findBlock(item.blockId, text)
  const target = ownCard ?? block
  const table = target?.closest('.ticket-wrapper') ?? target?.closest('.table-p')
  if (!target) text.append(mountPoint)
  else if (ownCard || table || item.fromType !== 'fromBook') (table ?? target).before(mountPoint)
  else target.after(mountPoint)
  return { mountPoint, replaced: table ? null : ownCard, end: () => {} }
}

function removeCard(key: string) {
  const { end, mountPoint, replaced } = cards.get(key)!
  useAnswerCards().removeAnswerCard(key)
  end()
  if (replaced) mountPoint.replaceWith(replaced)
  else mountPoint.remove()
  cards.delete(key)
}

/**
 * Shows the article's tasks and resources, and no others, as cards at their places in the text. A card that is there
 * already stays and gets the new record. A resource that has been published shows as its task only.
 */
export async function mountTaskCards(
  text: HTMLElement,
  items: TaskDetails[],
  { bookId, articleId }: { bookId: Id; articleId: Id },
) {
  const run = ++currentRun
  const published = items.filter(item => item.taskType).map(item => `resource_${getResourceId(item)}`)
  const shown = items.filter(
    item => isShown(item, text, bookId) && (item.taskType || !published.includes(getTaskKey(item))),
  )
  const keys = new Set(shown.map(getTaskKey))
  for (const [key, { mountPoint }] of cards) if (!keys.has(key) || !text.contains(mountPoint)) removeCard(key)
  for (const item of shown) {
    const key = getTaskKey(item)
    if (!cards.has(key)) cards.set(key, placeCard(item, text, articleId))
  }

  const TaskComponent = (await loadTaskComponent())?.default
  if (run !== currentRun) return
  const total = items.length
  let succeeded = 0
  for (let processed = 0; processed < total;) {
    for (const item of items.slice(processed, (processed += BATCH_SIZE))) {
      const card = cards.get(getTaskKey(item))
      if (!card || !TaskComponent) continue // without its code the text keeps its own cards
      card.replaced?.remove()
      const props = {
        item,
        taskId: getTaskKey(item),
        onGotoComplete: (type: string, taskDetails: TaskDetails) =>
          bus.emit('gotoComplete', { type, taskDetails }),
      }
      card.end = mountIsland(TaskComponent, props, card.mountPoint)
      succeeded++
    }
    processed = Math.min(processed, total)
    const progress = Math.floor((100 * processed) / total)
    bus.emit('taskCardMountProgress', { processed, total, progress })
    if (processed < total) await nextPaint()
    if (run !== currentRun) return
  }
  useContentReady().updateCardsReady(true)
  if (total) bus.emit('taskCardMountComplete', { total, succeeded })
}

/** To call before the text is replaced, and on leaving. The text gets its own cards back. */
export function unmountAllTaskCards() {
  currentRun++
  for (const key of cards.keys()) removeCard(key)
}

/** Tells the task's card in the text, if there is one, whether it is completed. */
export const updateTaskCardStatus = (taskId: Id, isCompleted: boolean) =>
  bus.emit(`updateTask:${taskId}`, isCompleted)
