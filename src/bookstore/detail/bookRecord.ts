import type { BookCategory, BookDetailRecord, BookPerson } from '@/service/api/bookstore'
import { buildContentsTree, type ChapterNode } from '@/service/book/contents'
import { formatDate } from '@/service/timing/formatDate'

/** A person behind a book; each entry of the introduction is a paragraph. */
interface Author extends Omit<BookPerson, 'introduction'> {
  introduction: string[]
}

/** A book as its page shows it: texts as lists of paragraphs, the contents as a tree. */
export interface BookDetails extends Omit<
  BookDetailRecord,
  'authors' | 'viceAuthors' | 'briefIntro' | 'contents' | 'isFav' | 'isVote' | 'applyStatus'
> {
  authors: Author[]
  viceAuthors: Author[]
  briefIntro: Record<'highlight' | 'abstract' | 'specialNotes', string[]>
  contents: ChapterNode[]
  /** The book's subject from its layer down, as "高职-装备制造-自动化类". */
  categoryStr: string
  /** The user's own relation to the book is unknown between signing in and the next answer. */
  isFav?: boolean
  isVote?: boolean
  applyStatus?: BookDetailRecord['applyStatus']
}

const toParagraphs = (text?: string | null) => text?.split(/[\r\n]+/).filter(Boolean) ?? []

const toAuthors = (people?: BookPerson[] | null): Author[] =>
  (people ?? []).map(person => ({ ...person, introduction: toParagraphs(person.introduction) }))

function findDefaultPath(nodes: BookCategory[]): BookCategory[] {
  for (const node of nodes) {
    if (node.isDefault || node.isdefault) return [node]
    const path = findDefaultPath(node.children ?? [])
    if (path.length) return [node, ...path]
  }
  return []
}
function describeCategory(tree: BookCategory[]) {
  const first = tree[0]
  const firstPath = [first, first?.children?.[0], first?.children?.[0]?.children?.[0]]
  const marked = findDefaultPath(tree)
  return (marked.length ? marked : firstPath)
    .map(node => node?.name?.trim())
    .filter(Boolean)
    .join('-')
}

/** Puts the server's record in order. Any of its fields may be missing. */
export function normalizeBook(record: Partial<BookDetailRecord>): BookDetails {
  const { author = '', briefIntro } = record
  const authors = toAuthors(record.authors)
  if (!authors.length && (author || briefIntro?.authorInfo))
    authors.push({ name: author, introduction: toParagraphs(briefIntro?.authorInfo) })
  return {
    ...(record as BookDetailRecord),
    authors,
    viceAuthors: toAuthors(record.viceAuthors),
    briefIntro: {
      highlight: toParagraphs(briefIntro?.highlight),
      abstract: toParagraphs(briefIntro?.abstract),
      specialNotes: toParagraphs(briefIntro?.specialNotes),
    },
    contents: buildContentsTree(record.contents),
    categoryStr: describeCategory(record.category ?? []),
    isFav: !!record.isFav,
    isVote: !!record.isVote,
    applyStatus: record.applyStatus ?? '',
  }
}

/** The names in a field that may hold a text, or a list of texts and people. */
const joinNames = (value?: string | (string | { name: string })[] | null) =>
  Array.isArray(value)
    ? value
        .map(entry => (typeof entry === 'string' ? entry : entry.name))
        .filter(Boolean)
        .join(' ')
    : (value?.trim() ?? '')

/** Who made the book, by role. Compiled works name nobody but their compilers and reviewers. */
export function listEditors({ authorMode, authors, viceAuthors, auditor }: BookDetails) {
  const isCompiled = authorMode === '编著模式'
  return [
    { label: isCompiled ? '编著' : '主编', names: joinNames(authors) },
    { label: '副主编', names: isCompiled ? '' : joinNames(viceAuthors) },
    { label: '主审', names: joinNames(auditor) },
  ].filter(({ names }) => names)
}

/** What the publisher tells of the book; each value may take several lines. */
export function listPublicationFacts(book: BookDetails) {
  const { orgs, resourceInfo, isOwned } = book
  const facts: [label: string, ...lines: (string | undefined)[]][] = [
    ['书名', book.name],
    ['书号', book.isbn],
    ...listEditors(book).map(({ label, names }): [string, string] => [label, names]),
    ['责任编辑', joinNames(book.editorNickName)],
    ['执行编辑', joinNames(book.executiveEditor)],
    ['数字编辑', joinNames(book.digitalEditor)],
    ['合作院校', ...(orgs?.length ? orgs.map(({ name }) => name) : [book.organizationName])],
    ['出版社', book.tenantName, book.tenantAnotherName],
    ['出版日期', formatDate(book.publishDate, false)],
    ['字数', resourceInfo?.wordCnt ? `${resourceInfo.wordCnt}千字` : ''],
    ['层次', book.categoryStr],
    ['出版状态', isOwned ? '' : book.bookState],
  ]
  return facts
    .map(([label, ...lines]) => ({ label, lines: lines.filter(line => !!line) }))
    .filter(({ lines }) => lines.length)
}
