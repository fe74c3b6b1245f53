import type { ContentsHeading, ContentsNode } from '../api/books'
import type { Id } from '../http/apiTypes'
import { parseJson } from '../web/parseJson'
import { replaceTags } from '../web/tags'

/** A chapter of the built catalogue, with its articles and the headings of them all. */
export interface ChapterNode extends ContentsNode {
  parentId: null
  children: ContentsNode[]
  structure: ContentsHeading[]
}

export interface ChapterOption {
  /** "" stands for all chapters. */
  id: number | ''
  name: string
  version?: number
  rank?: number
  children?: ChapterOption[]
}

type Contents = ChapterNode[] | null | undefined

const isSame = (a: unknown, b: unknown) => String(a) === String(b)

export const compareByRank = (a: { rank?: number }, b: { rank?: number }) => (a.rank ?? 0) - (b.rank ?? 0)

/** Some catalogues have entries that are null. */
const withoutGaps = <T>(list?: (T | null)[] | null) => (list ?? []).filter(entry => !!entry) as T[]

/** The headings that one node lists, without its own title. */
export function normalizeHeadings(structure: ContentsNode['structure'], nodeId: number): ContentsHeading[] {
  const headings = typeof structure === 'string' ? parseJson<unknown>(structure, []) : structure
  if (!Array.isArray(headings)) return []
  return withoutGaps(headings as ContentsHeading[])
    .map(heading => ({
      ...heading,
      tagName: heading.tagName ?? '',
      text: heading.text ?? '',
      articleId: heading.articleId ?? nodeId,
    }))
    .filter(({ tagName }) => tagName.toUpperCase() !== 'H1')
    .sort(compareByRank)
}

/** The headings of a chapter and its articles in reading order, ranked from 1. */
export function mergeChapterHeadings(chapter: ContentsNode): ContentsHeading[] {
  const nodes = [chapter, ...(chapter.children ?? [])]
  const headings = nodes.flatMap(({ structure, id }) => normalizeHeadings(structure, id))
  headings.forEach((heading, index) => (heading.rank = index + 1))
  return headings
}

/** Chapters with their articles, from the server's nodes: flat with parent ids, or nested already. */
export function buildContentsTree(contents?: (ContentsNode | null)[] | null): ChapterNode[] {
  const sent = withoutGaps(contents)
  const isFlat = sent.some(node => node.parentId)
  const nodes = sent.map(node => ({ ...node, children: isFlat ? [] : withoutGaps(node.children) }))
  const byId = new Map(nodes.map(node => [String(node.id), node]))
  const chapters = nodes.filter(node => {
    const parent = node.parentId && byId.get(String(node.parentId))
    if (parent) parent.children.push(node)
    return !parent
  })
  if (isFlat) chapters.sort(compareByRank)
  return chapters.map(chapter => {
    chapter.children.sort(compareByRank)
    return { ...chapter, parentId: null, structure: mergeChapterHeadings(chapter) }
  })
}

/** The entries of a chapter filter. */
export function getChapterOptions(
  contents?: ContentsNode[] | null,
  { includeAll = false } = {},
): ChapterOption[] {
  const toOptions = (nodes: ContentsNode[]): ChapterOption[] =>
    [...nodes].sort(compareByRank).map(({ id, name, version, rank, children }) => ({
      id,
      name,
      version,
      rank,
      ...(children?.length && { children: toOptions(children) }),
    }))
  return [...(includeAll ? [{ id: '' as const, name: '全部章节' }] : []), ...toOptions(contents ?? [])]
}

/** What a menu offers to narrow a list: the whole book, then each chapter followed by its articles. */
export const listChapterEntries = (contents?: ContentsNode[] | null) =>
  getChapterOptions(contents, { includeAll: true }).flatMap(({ children = [], ...chapter }) =>
    [chapter, ...children].map(({ id, name }) => ({
      value: id,
      label: stripTags(name) || name,
      isArticle: id !== chapter.id,
    })),
  )

/** The elements that names are written with. Others are what a name is about: "<ul></ul> 与 <ol></ol>". */
const WRITTEN_WITH = /^(?:a|b|big|br|code|div|em|font|h\d|i|img|mark|p|s|small|span|strike|strong|su[bp]|u)$/

export const dropTags = (text: string) =>
  replaceTags(text, (tag, name) => (WRITTEN_WITH.test(name) ? '' : tag))

/**
 * A name as plain text. Those that come from an editor have "&nbsp;" and "&amp;" for blanks and "&". Where any other "&"
 * stands, they are what the name is about: "&lt; 与 &amp; 是什么".
 */
export function stripTags<T>(name: T): T
export function stripTags(name: unknown) {
  if (typeof name !== 'string') return name // it may be missing
  const text = dropTags(name)
  return /&(?!nbsp;|amp;)/.test(text) ? text : text.replaceAll('&nbsp;', ' ').replaceAll('&amp;', '&')
}

/** The chapter's id, those of its articles, and those of the articles that its headings name, each once. */
export function getChapterArticleIds(chapter?: ChapterNode | null): number[] {
  if (!chapter) return []
  const ids = [chapter, ...chapter.children].map(({ id }) => id)
  ids.push(...chapter.structure.map(heading => resolveArticleId(chapter, heading)))
  return [...new Map(ids.map(id => [String(id), id])).values()]
}

interface ContentsIndex {
  nodes: Map<string, { node: ContentsNode; chapter: ChapterNode }>
  /** The chapters that hold an article, by its id; a chapter holds itself. */
  holders: Map<string, ChapterNode[]>
  articleIds: number[]
  positions: Map<string, number>
}
const indexes = new WeakMap<ChapterNode[], ContentsIndex>()

/** Lists ask row by row: a catalogue, which never changes, is gone through once. */
function getIndex(contents: Contents): ContentsIndex {
  const known = contents && indexes.get(contents)
  if (known) return known
  const index: ContentsIndex = { nodes: new Map(), holders: new Map(), articleIds: [], positions: new Map() }
  for (const chapter of contents ?? []) {
    for (const node of [chapter, ...chapter.children]) {
      const key = String(node.id)
      if (!index.nodes.has(key)) index.nodes.set(key, { node, chapter })
    }
    for (const id of getChapterArticleIds(chapter)) {
      const key = String(id)
      index.holders.set(key, [...(index.holders.get(key) ?? []), chapter])
      if (!index.positions.has(key)) index.positions.set(key, index.articleIds.length)
      index.articleIds.push(id)
    }
  }
  if (contents) indexes.set(contents, index)
  return index
}

const findNode = (contents: Contents, id?: Id | null) => getIndex(contents).nodes.get(String(id))
const findHolders = (contents: Contents, id?: Id | null) => getIndex(contents).holders.get(String(id)) ?? []

export const resolveArticleId = (chapter: ContentsNode, entry?: { articleId?: number }) =>
  entry?.articleId ?? chapter.id

/** The chapter or article that a heading lies in. */
export function resolveArticleNode(chapter?: ContentsNode | null, entry?: { articleId?: number }) {
  if (!chapter) return null
  const id = resolveArticleId(chapter, entry)
  if (isSame(chapter.id, id)) return chapter
  return chapter.children?.find(child => isSame(child.id, id)) ?? chapter
}

export const chapterContainsArticle = (chapter: ChapterNode, articleId?: Id | null) =>
  getChapterArticleIds(chapter).some(id => isSame(id, articleId))

/** Whether an article lies in a chapter, instead of being one. */
export const isNestedArticle = (contents: Contents, articleId?: Id | null) =>
  findHolders(contents, articleId).some(chapter => !isSame(chapter.id, articleId))

export const findChapterOfArticle = (contents: Contents, id?: Id | null) =>
  findHolders(contents, id)[0] ?? null

export const findContentsNode = (contents: Contents, id?: Id | null) => findNode(contents, id)?.node ?? null

/** "chapter > article", in plain text. */
export function getArticlePath(contents: Contents, articleId?: Id | null, fallback = '') {
  const found = findNode(contents, articleId)
  const name = stripTags(found?.node.name || fallback)
  const chapterName = found && found.node !== found.chapter && stripTags(found.chapter.name)
  return chapterName ? `${chapterName} > ${name}` : name
}

export const getItemArticlePath = (
  item: { articleId?: Id | null; articleName?: string },
  contents: Contents,
) => getArticlePath(contents, item.articleId, item.articleName)

/** Name of the chapter that an article lies in, in plain text. */
export const getChapterName = (contents: Contents, id?: Id | null, fallback = '') =>
  stripTags(findNode(contents, id)?.chapter.name) ?? fallback

/** Name of an article or chapter; of its chapter for an article that only headings name. */
export const getContentsNodeName = (contents: Contents, id?: Id | null) =>
  (findContentsNode(contents, id) ?? findChapterOfArticle(contents, id))?.name ?? ''

/** All articles in reading order. */
export const flattenArticleIds = (contents: Contents) => getIndex(contents).articleIds

export const getArticleIndex = (contents: Contents, id?: Id | null) =>
  getIndex(contents).positions.get(String(id)) ?? -1

/** The articles before and after one in reading order. The first follows an article that has no place in it. */
export function findNeighbours(contents: Contents, id?: Id | null) {
  const ids = flattenArticleIds(contents)
  const index = getArticleIndex(contents, id)
  return { previousId: ids[index - 1], nextId: ids[index + 1] }
}

/** Whether a list that is filtered by a chapter or article (or by none) shows an article's entries. */
export function isArticleInChapterFilter(
  contents: Contents,
  filter: Id | false | null | undefined,
  articleId?: Id | null,
) {
  if (!filter) return true
  const chapter = contents?.find(({ id }) => isSame(id, filter))
  return chapter ? findHolders(contents, articleId).includes(chapter) : isSame(filter, articleId)
}

/** Turned pages and places that were jumped to say nothing about how far a chapter has been read. */
export const shouldTrackReadingProgress = (place: {
  hasAnchor: boolean
  isChildArticle: boolean
  isTurnPageMode: boolean
}) => !place.isTurnPageMode && (!place.hasAnchor || place.isChildArticle)
