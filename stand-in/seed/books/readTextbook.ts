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

/** Ids of a book's articles in reading order; none for a book without texts of its own. */
export function listArticleIds(bookId: number) {
  const folder = findFolder(bookId)
  return folder
    ? readdirSync(folder)
        .map(file => toArticleId(bookId, file))
        .filter(Boolean)
        .sort((a, b) => a - b)
    : []
}

/** The text is read afresh each time, so that a writer sees a change at the next visit. */
export function readArticle(articleId: number) {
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
