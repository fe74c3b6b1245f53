import type { TicketForm } from '../../src/service/api/tasks.ts'
import { hoursAgo } from '../model/dates.ts'
import { lookUp } from './findPassage.ts'

/** A student's answers in a work order or in a paragraph with blanks. */
export type Ticket = TicketForm & { userId: number; time: string }

/** What classmates of 林小满, who has yet to begin, have written into the table of 3.4: front, rear, elements, result. */
const queues = `
0 2 A、B A | 0 3 A、B、C B | 1 3 B、C A | 1 0 B、C、D A
0 2 A、B A | 0 0 A、B、C、D A | 1 0 B、C、D A | 1 1 B、C、D、D A
0 2 AB A | 0 3 ABC（D放不下） B | 1 3 BC A | 1 0 BCD A
1 2 A、B A | 1 3 A、B、C B | 2 3 B、C A
0 2 B、A A | 0 3 C、B、A B | 0 2 C、B A | 0 3 D、C、B A`
/** And into the blanks of 3.1. */
const orders = `
C C第一个出栈时，A和B都还在栈里，而且B压着A
C A在B的下面，不能先出来
B 我觉得B不能最先出栈
D 要全部放进去才能取
C B没有出栈，A出不来`

const readLines = (text: string) => text.trim().split('\n')
const toForm = (entries: [key: string, value: string][]) => entries.map(([key, value]) => ({ key, value }))

/** The answers in an article's only exercise, by the students from 21 on. */
function fillIn(articleId: number, mark: string, forms: TicketForm['form'][]): Ticket[] {
  const { html } = lookUp(articleId).blocks.find(block => block.html.includes(mark))!
  const ticketId = Number(html.split(mark)[1]!.match(/\d+/)![0])
  return forms.map((form, n) => {
    const userId = 21 + 2 * n
    return { ticketId, bookId: 12, articleId, roomId: 201, form, userId, time: hoursAgo(50 - 9 * n) }
  })
}

export function inventTickets() {
  const tables = readLines(queues).map(line =>
    line.split(' | ').flatMap((row, n) => {
      const values = row.split(' ')
      return toForm(['front', 'rear', 'items', 'result'].map((name, m) => [`${name}${n + 1}`, values[m]!]))
    }),
  )
  const paragraphs = readLines(orders).map(line =>
    toForm([
      ['order', line[0]!],
      ['reason', line.slice(2)],
    ]),
  )
  return [...fillIn(1234, 'data-ticket-id=', tables), ...fillIn(1231, 'data-fill-id=', paragraphs)]
}
