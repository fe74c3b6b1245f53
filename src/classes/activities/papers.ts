import { getBookOwnResources, type OwnResourceGroup } from '@/service/api/books'
import { getPaperList, type PersonalPaper } from '@/service/api/exams'
import type { Id } from '@/service/http/apiTypes'
import { toList } from '@/service/http/readForms'
import { parseJson } from '@/service/web/parseJson'

/** A paper as forms offer it. */
export interface PaperOption {
  name: string
  /** What is sent for it. Empty until a composed paper's is known. */
  value: string
  /** The platform knows its scores by this one. */
  scoreId: Id
  /** All ids by which a saved activity may name it. */
  ids: string[]
}
export type PaperSource = 'builtin' | 'personal'

/** Group tasks name a book's paper by its own id, quizzes by the one in its address. */
type PaperKey = 'paperId' | 'guid'

type OwnPaper = OwnResourceGroup['items'][number]
function readGuid({ attributes }: OwnPaper) {
  const { url = '' } =
    typeof attributes === 'string' ? parseJson(attributes, {} as { url?: string }) : (attributes ?? {})
  return new URLSearchParams(url.slice(url.lastIndexOf('?') + 1)).get('paperId') ?? ''
}

export const readBookPapers = (groups: OwnResourceGroup[], key: PaperKey): PaperOption[] =>
  groups
    .flatMap(group => toList<OwnPaper>(group))
    .flatMap(paper => {
      const ids = { paperId: String(paper.paperId ?? ''), guid: readGuid(paper) }
      const value = ids[key]
      const name = paper.name || value
      return value ? { name, value, scoreId: value, ids: Object.values(ids).filter(Boolean) } : []
    })

const readPersonalPaper = ({ name, guid, id }: PersonalPaper): PaperOption => ({
  name,
  value: guid,
  scoreId: id ?? guid,
  ids: [guid, String(id)],
})

export const findPaper = (papers: PaperOption[], id: string) =>
  papers.find(({ ids }) => ids.some(one => one.toLowerCase() === id.toLowerCase()))

/** Finds papers by name, in the book or in the teacher's own library. Nothing without an answer. */
export function createPaperSearch(bookId: Id, getCourseId: () => Id | undefined, key: PaperKey) {
  let ofBook: PaperOption[] | undefined
  async function listBookPapers() {
    if (ofBook) return ofBook
    const answer = await getBookOwnResources({ bookId, type: 'paper' }).catch(() => undefined)
    if (answer?.status === 200) ofBook = readBookPapers(answer.data, key)
    return ofBook
  }
  async function listPersonalPapers(name: string) {
    const query = { bookId, name, courseId: getCourseId() ?? null }
    const answer = await getPaperList(query).catch(() => undefined)
    return answer?.status === 200 ? answer.data.map(readPersonalPaper) : undefined
  }
  return async (source: PaperSource, name = '') => {
    if (source === 'personal') return listPersonalPapers(name)
    const words = name.trim().toLowerCase()
    return (await listBookPapers())?.filter(paper => paper.name.toLowerCase().includes(words))
  }
}
export type PaperSearch = ReturnType<typeof createPaperSearch>

/** The paper that a saved activity names, and where it is from. One that is in neither list keeps its id and `source`. */
export async function recallPaper(search: PaperSearch, id: string, source: PaperSource = 'personal') {
  const [ofBook, personal] = await Promise.all([search('builtin'), search('personal')])
  const inBook = findPaper(ofBook ?? [], id)
  if (inBook) return { source: 'builtin' as const, paper: inBook }
  const own = findPaper(personal ?? [], id)
  if (own) return { source: 'personal' as const, paper: own }
  const paper = { name: id, value: id, scoreId: id, ids: [id] }
  return { source, paper }
}
