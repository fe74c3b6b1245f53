import { Dialog, Notify } from 'quasar'
import type { ArticlePlace } from '@/service/book/textPart'
import { useGlobalStore } from '@/service/state/globalStore'
import { actAsButton } from '@/ui/actAsButton'
import { lazyDialog } from '@/ui/lazyDialog'
import { listParagraphs } from './paragraphs'
import type { Ticket } from './wrapTickets'

const TicketStudentDialog = lazyDialog(() => import('./TicketStudentDialog.vue'))

/** A work order or paragraph as the book has it. */
export interface BookExercise extends ArticlePlace {
  ticketId: number
  /** To be copied for each student. */
  content: HTMLElement
  /** The article's classes: with them it looks as in the text. */
  textClass: string
}

/** Puts a button beside each exercise that shows what the open class has answered. */
export function addTeacherLinks(
  text: HTMLElement,
  tickets: Ticket[],
  { bookId, articleId }: ArticlePlace,
  getSemesterId: () => string,
) {
  function openAnswers(ticketId: number, content: HTMLElement) {
    const { roomId, bookInfo } = useGlobalStore()
    const semesterId = getSemesterId() || bookInfo.semesterId
    if (!roomId || !semesterId)
      return Notify.create({ type: 'warning', message: '缺少必要的参数（学期ID或教室ID）' })
    const exercise: BookExercise = { ticketId, bookId, articleId, content, textClass: text.className }
    Dialog.create({ component: TicketStudentDialog, componentProps: { exercise, semesterId, roomId } })
  }

  // copied now, before cards, marks and search hits come into the text
  for (const { id, wrapper, button } of tickets) {
    const content = wrapper.cloneNode(true) as HTMLElement
    content.querySelector('.ticket-button-container')!.remove()
    button.addEventListener('click', () => openAnswers(id, content))
  }
  for (const { id, element } of listParagraphs(text)) {
    const content = element.cloneNode(true) as HTMLElement
    const link = document.createElement('span')
    link.className = 'fill-view-btn'
    link.textContent = '[查看]'
    actAsButton(link)
    link.addEventListener('click', event => {
      event.preventDefault()
      event.stopPropagation()
      openAnswers(id, content)
    })
    const place = element.querySelector('.ebook-tip .p') ?? element
    place.append(link)
  }
}
