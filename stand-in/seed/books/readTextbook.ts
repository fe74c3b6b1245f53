// A textbook is a folder whose name begins with the book's id. To add an article, write "<chapter>.<section>.md" there:
// it is in the catalogue at the next visit. writeArticle.ts lists the forms of its blocks, inlineHtml.ts those inside a
// line, drawings/figures the figures it can ask for, and book 15 shows them all. "<chapter>.md" opens a chapter, and
// about.md says what the store tells of the book. Chapter 9 isn't in the catalogue: its articles can be recommended.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { writeArticle } from './writeArticle.ts'

const FOLDER = import.meta.dirname

/** The folder with a book's texts, such as "12-data-structures". */
const findFolder = (bookId: number) => {
  const name = readdirSync(FOLDER).find(one => one.startsWith(`${bookId}-`))
  return name && join(FOLDER, name)
}

/** "3.2.md" of book 12 is article 1232, and "3.md", which opens its chapter, article 1230. */
const toArticleId = (bookId: number, file: string) => {
  const [, chapter, section = 0] = /^(\d)(?:\.(\d))?\.md$/.exec(file) ?? []
  return chapter ? bookId * 100 + Number(chapter) * 10 + Number(section) : 0
}

/** Ids of the articles in a book's catalogue; none for a book without texts of its own. */
export function listArticleIds(bookId: number) {
  const folder = findFolder(bookId)
  return folder
    ? readdirSync(folder)
        .map(file => toArticleId(bookId, file))
        .filter(id => id && id % 100 < 90) // without chapter 9
        .sort((a, b) => a - b)
    : []
}

/** Long enough to measure with: 3000 blocks, among them 300 formulas and 12 resources, made from all the books. */
export const LONG_ARTICLE = 1590
function writeLongSource() {
  const paragraphs = [11, 12, 13, 14]
    .flatMap(bookId => readdirSync(findFolder(bookId)!, { withFileTypes: true }))
    .flatMap(({ parentPath, name }) => readFileSync(join(parentPath, name), 'utf8').split('\n\n'))
    .filter(text => /^[\u4e00-\u9fff]/.test(text) && !/[$\n{]/.test(text) && !text.startsWith('表'))
  const blocks = Array.from({ length: 2998 }, (_, n) => {
    if (n % 240 === 239) return `@audio 第${(n + 1) / 240}段录音 | C4 E4 G4 C5/2`
    if (n % 50 === 0) return `## 第${n / 50 + 1}节`
    const text = paragraphs[n % paragraphs.length]!
    return n % 10 === 5 ? `${text}第${n}步的结果是 $x_{${n}}=\\frac{${n}}{${n + 1}}\\sqrt{a^2+b^2}$ 。` : text
  })
  return ['# 长文', ...blocks, '全文完。'].join('\n\n')
}

/** The text is read afresh each time, so that a writer sees a change at the next visit. */
export function readArticle(articleId: number) {
  if (articleId === LONG_ARTICLE) return writeArticle(articleId, writeLongSource())
  const [bookId, chapter, section] = [
    Math.floor(articleId / 100),
    Math.floor((articleId % 100) / 10),
    articleId % 10,
  ]
  const file = join(findFolder(bookId) ?? '', `${chapter}${section ? `.${section}` : ''}.md`)
  return existsSync(file) ? writeArticle(articleId, readFileSync(file, 'utf8')) : undefined
}

/** The sections of a book's about.md: title and lines. */
export function readAbout(bookId: number) {
  const file = join(findFolder(bookId) ?? '', 'about.md')
  if (!existsSync(file)) return []
  return readFileSync(file, 'utf8')
    .split(/^# /m)
    .slice(1)
    .map(section => {
      const [title = '', ...lines] = section.trim().split('\n')
      return { title, text: lines.join('\n').trim() }
    })
}

/** One section's text. */
export const readAboutSection = (bookId: number, title: string) =>
  readAbout(bookId).find(section => section.title === title)?.text
