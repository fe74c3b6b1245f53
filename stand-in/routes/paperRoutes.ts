/*
 * Supplies the papers that activities can use, from two sources: papers embedded in the articles
 * of a book, which only staff may list, and papers the user has put together. An own paper starts
 * without questions in db.ownPapers, and a later post to its own route stores the chosen
 * questionIds. The questions come from db.questions, which the question bank routes list and
 * extend.
 */
import type { getBookOwnResources } from '../../src/service/api/books.ts'
import type * as api from '../../src/service/api/exams.ts'
import { listArticles } from '../model/articles.ts'
import { checkStaff } from '../model/bookRoles.ts'
import { findBook } from '../model/books.ts'
import { findPaper, listQuestions, toGuid } from '../model/papers.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'
import type { OwnPaper } from '../seed/ownPapers.ts'

/** A new paper of the user's own, still empty. */
function createPaper({ db, user }: Call, title: string): OwnPaper {
  // Papers draw on the id counter in db, and the guid is built from the same number: id 57 gives
  // A1F0-57.
  const id = ++db.lastId
  const paper = { id, guid: `A1F0-${id}`, title, userId: user.id, questionIds: [], hasScore: true }
  db.ownPapers.push(paper)
  return paper
}

/** The papers that activities choose from. */
export const paperRoutes: Routes = {
  'GET /book/ownresources': endpoint<typeof getBookOwnResources>(({ db, user, query }) => {
    const book = findBook(db, query.get('bookId'))
    checkStaff(db, user, { bookId: book.id })
    return listArticles(db, book).flatMap(({ resources }) => {
      const papers = resources.filter(({ attributes }) => attributes.type === 'paper')
      const items = papers.map(({ attributes: { name, resourceid } }) => ({
        name: name!,
        paperId: resourceid,
        attributes: JSON.stringify({ url: `/paper/index.html#/view?paperId=${toGuid(resourceid!)}` }),
      }))
      // flatMap drops the empty array, so an article without papers leaves no empty group in the
      // reply.
      return items.length ? { items } : []
    })
  }),
  'GET /paper/list': endpoint<typeof api.getPaperList>(({ db, user, query }) =>
    db.ownPapers
      .filter(({ userId, title }) => userId === user.id && title.includes(query.get('name') ?? ''))
      .map(({ id, guid, title }) => ({ id, guid, name: title })),
  ),
  'POST /paper/hasscore': ({ db, body }) =>
    (body as unknown[]).map(id => ({
      hasScore: listQuestions(findPaper(db, id)).some(({ score }) => score > 0),
    })),
  'POST /lumex/create': endpoint<typeof api.createQuestionPaper>(call =>
    createPaper(call, call.body.paperName),
  ),
}

/**
 * Id and owner must both match, so another user's paper gives the same refusal as one that does
 * not exist.
 */
function findOwnPaper({ db, user, params }: Call) {
  const paper = db.ownPapers.find(({ id, userId }) => id === Number(params.id) && userId === user.id)
  if (!paper) throw new ApiError(400, '试卷不存在')
  return paper
}

/** What the pages of the question bank ask for (stand-in/pages/paper). */
export const questionBankRoutes: Routes = {
  'GET /paper/questions': ({ db }) => db.questions.map(one => ({ ...one, id: one.questionId })),
  'POST /paper/questions': ({ db, body }) => {
    const { title, options } = body as { title: string; options: { text: string; isRight: boolean }[] }
    // One above the highest id in use. This needs at least one question in the bank, because
    // Math.max of nothing is -Infinity.
    const questionId = Math.max(...db.questions.map(one => one.questionId)) + 1
    // Two or more right options make the question 多选题, otherwise it is 单选题. Option ids derive from
    // the question id, so question 12 gets 120, 121 and so on, which stay distinct for up to ten
    // options; the letters reach only to the fourth.
    db.questions.push({
      questionId,
      chapter: '',
      questionType: options.filter(({ isRight }) => isRight).length > 1 ? '多选题' : '单选题',
      title: { raw: title },
      options: options.map(({ text, isRight }, index) => ({
        id: questionId * 10 + index,
        code: 'ABCD'[index]!,
        content: { raw: text },
        isRight,
      })),
    })
  },
  'GET /paper/own/:id': findOwnPaper,
  'POST /paper/own/:id': call => {
    const { title, questionIds } = call.body as Partial<OwnPaper>
    const paper = findOwnPaper(call)
    // A field left out keeps its stored value, but an empty title or an empty list of questions
    // does replace it, as ?? falls back only on null and undefined.
    Object.assign(paper, { title: title ?? paper.title, questionIds: questionIds ?? paper.questionIds })
  },
}
