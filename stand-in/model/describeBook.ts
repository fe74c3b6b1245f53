/*
 * Builds the detailed record that a book's page in the store shows. describeBook lists the
 * articles once, for both the resource counts and the contents, and lays the result of
 * describeTexts over the book's summary. Those texts come from about.md if it has sections, and
 * are otherwise composed from the book's category, author and organization. The visitor is
 * optional and matters only for the personal flags and roles.
 */
import type {
  BookCategory,
  BookDetailRecord,
  BookPerson,
  BookResourceInfo,
} from '../../src/service/api/bookstore.ts'
import { listArticles, toContents, type Article } from './articles.ts'
import { findBookRole, findDemoRole } from './bookRoles.ts'
import type { Db } from '../db.ts'
import type { Account } from '../seed/accounts.ts'
import type { Book } from '../seed/bookstore.ts'
import { readAbout, readAboutSection } from '../seed/books/readTextbook.ts'
import {
  findCategoryPath,
  getPublisher,
  isAbout,
  isPublished,
  listPublicBooks,
  sortBooks,
  toSummary,
} from './books.ts'

/** The people behind a book, and its texts for the store: from its about.md, else in general words. */
function describeTexts(db: Db, book: Book): Partial<BookDetailRecord> {
  const sections = readAbout(book.id)
  const find = (title: string) => readAboutSection(book.id, title)
  // The title carries the name: “主编 A” gives “A”, because slice skips the two characters of the
  // role and the space. The section's text becomes the introduction.
  const listPeople = (role: string): BookPerson[] =>
    sections
      .filter(({ title }) => title.startsWith(`${role} `))
      .map(({ title, text }) => {
        const name = title.slice(role.length + 1)
        return { name, introduction: text, avatarKey: `portrait/${name}.svg` }
      })
  // A single section is enough to choose this branch, and the two sources never mix: without a
  // “主编” section the author list is empty, not filled from book.author.
  if (sections.length)
    return {
      authors: listPeople('主编'),
      viceAuthors: listPeople('副主编'),
      auditor: find('主审'),
      editorNickName: find('责任编辑'),
      executiveEditor: find('执行编辑'),
      digitalEditor: find('数字编辑'),
      briefIntro: {
        highlight: find('本书特色'),
        abstract: find('内容摘要'),
        specialNotes: find('特别说明'),
      },
      certificate: `certificate/${book.id}.svg`,
    }
  // The path runs from the broadest level inwards; its second level isn't used here.
  const [layer, , subject] = findCategoryPath(db.categories, book.categoryId).map(({ name }) => name)
  const course = book.name.replace(/（.*）/, '') // without the edition
  // A book without about.md needs an organization whose categoryIds cover it, since the name is
  // read without a check.
  const college = db.organizations.find(({ categoryIds }) => isAbout(book, categoryIds))!.name
  // Authors are separated by full-width spaces. The first is introduced as 教授, later ones as 讲师.
  // With viceAuthors left out, the empty list from describeBook remains.
  return {
    authors: book.author.split('　').map((name, index) => ({
      name,
      avatarKey: `portrait/${name}.svg`,
      introduction: `${college}${index ? '讲师' : '教授'}，长期从事${subject}专业教学，主讲“${course}”课程。`,
    })),
    briefIntro: {
      highlight: '任务引领，读一节就能做一节。\n配有图示、音视频和随堂练习，课前、课上、课后都用得上。',
      abstract: `本书面向${layer}院校${subject}专业，按真实工作过程组织内容，可作为“${course}”课程的教材，也可供从业人员自学。`,
    },
  }
}

/** What the texts of a book hold, counted. */
function countResources(articles: Article[]): BookResourceInfo {
  const html = articles.flatMap(({ blocks }) => blocks.map(block => block.html)).join('')
  // The subtype wins over the type, so a resource of type code with subtype code_h5 counts as a
  // simulation and not as code.
  const kinds = articles.flatMap(({ resources }) =>
    resources.map(({ attributes: { type, subtype } }) => subtype ?? type),
  )
  const count = (kind: string) => kinds.filter(one => one === kind).length
  // Splitting gives one piece more than there are matches: two figures make three pieces, hence
  // the 1 taken off.
  const counts = {
    picCnt: html.split('<img src="/files/figure').length - 1,
    audioCnt: count('audio'),
    videoCnt: count('video'),
    readingCnt: count('reading'),
    fileCnt: count('file'),
    codeCnt: count('code'),
    simulationCnt: count('code_h5'),
    paperCnt: count('paper'),
  }
  // Words are thousands of characters outside tags, rounded up: 1200 give 2. Sizes are estimates
  // by kind: 4 pictures, 2 audios and 1 video give (8 + 10 + 120) / 10 = 13.8.
  return {
    ...counts,
    wordCnt: Math.ceil(html.replace(/<[^>]*>/g, '').length / 1000),
    totalSize: Math.round(counts.picCnt * 2 + counts.audioCnt * 5 + counts.videoCnt * 120) / 10,
  }
}

/** What the authors offer teachers to prepare lessons with, listed in about.md as "pptCnt: 11". */
const readAuthorResources = (bookId: number): BookResourceInfo =>
  Object.fromEntries(
    Array.from(
      (readAboutSection(bookId, '备课资源') ?? '').matchAll(/(\w+): ([\d.]+)/g),
      ([, kind, count]) => [kind, Number(count)],
    ),
  )

/** The book as its page in the store shows it to a visitor. */
export function describeBook(db: Db, book: Book, visitor?: Account): BookDetailRecord {
  const { id, categoryId, pressId, publishDate } = book
  const articles = listArticles(db, book)
  const resources = countResources(articles)
  // Without a visitor the id compared is undefined, which equals no numeric userId, so both marks
  // come out false.
  const isMarked = (marks: { userId: number; bookId: number }[]) =>
    marks.some(mark => mark.userId === visitor?.id && mark.bookId === id)
  const application = db.bookApplications.find(one => one.userId === visitor?.id && one.bookId === id)
  // Dropping the last digit widens the search to the category above: 1234 becomes 123. The book
  // itself is left out by identity, not by id.
  const related = listPublicBooks(db).filter(
    one => one !== book && isAbout(one, [Math.floor(categoryId / 10)]),
  )
  // Later entries win, so the empty lists are only defaults for describeTexts to replace. The
  // category is built from the innermost level outwards, which is why that level alone gets
  // isDefault true.
  return {
    ...toSummary(book),
    authors: [],
    viceAuthors: [],
    ...describeTexts(db, book),
    // each level of its subject holds the next one
    category: findCategoryPath(db.categories, categoryId).reduceRight<BookCategory[]>(
      (children, { name }) => [{ name, children, isDefault: !children.length }],
      [],
    ),
    tenantId: pressId,
    tenantName: getPublisher(db, book),
    orgs: db.organizations
      .filter(({ categoryIds }) => isAbout(book, categoryIds))
      .slice(0, 6)
      .map(one => ({ id: one.id, name: one.name })),
    publishDate,
    resourceInfo: resources,
    authorResourceInfo: readAuthorResources(id),
    bookTaskInfo: resources.paperCnt
      ? {
          videoCnt: resources.videoCnt,
          fileCnt: resources.fileCnt,
          codeProgramCnt: resources.codeCnt,
          codeH5Cnt: resources.simulationCnt,
          workCnt: resources.paperCnt,
          pptCnt: readAuthorResources(id).pptCnt,
        }
      : undefined, // no teaching package
    relatedBooks: sortBooks(related, 'sales').slice(0, 6).map(toSummary),
    contents: toContents(articles),
    bookState: isPublished(book) ? '上市销售' : '即将出版',
    isApplied: !!application,
    applyStatus: application?.status ?? '',
    isAssistant: findBookRole(db, id, visitor).isAssistant,
    isOwned: pressId > 100,
    isFav: isMarked(db.bookFavs),
    isVote: isMarked(db.bookVotes),
    demoRoleType: findDemoRole(db, id, visitor),
    bookUrl: readAboutSection(id, '纸质书') ?? '',
  }
}
