import { computed, ref, watch } from 'vue'
import { useRoute } from 'vue-router'
import { getBookNotes, type BookNotesQuery, type NoteRecord } from '@/service/api/articles'
import { joinName, nameToHtml } from '@/service/book/headings'
import type { Id } from '@/service/http/apiTypes'
import { groupHandler } from '@/service/lists/groupHandler'
import { usePagedList } from '@/service/lists/usePagedList'
import { useGlobalStore } from '@/service/state/globalStore'

type NoteView = 'mine' | 'course' | 'teacher'

export interface ListedNote extends NoteRecord {
  /** The headings that it lies under, as HTML. */
  allText: string
  /** The same for all notes below one heading. */
  place: string
}

/** The notes on the open book, narrowed and ordered as its reader likes, page by page. */
export function useBookNotes(firstArticleId?: Id) {
  const globalStore = useGlobalStore()
  const bookId = String(useRoute().params.bookId)
  const view = ref<NoteView>('mine')
  const sort = ref<BookNotesQuery['sort']>('content')
  /** A chapter or article, "" for the whole book. */
  const articleId = ref(String(firstArticleId ?? ''))

  function locate(note: NoteRecord): ListedNote {
    const { articleName = '', hBlockId, hTagName } = note
    const path = hTagName === 'H1' ? '' : joinName(globalStore.bookInfo.contents, hBlockId)
    return { ...note, allText: path || nameToHtml(articleName), place: `${note.articleId} ${hBlockId}` }
  }
  async function getNotes(page: Pick<BookNotesQuery, 'page' | 'pageSize'>) {
    const answer = await getBookNotes({
      ...page,
      id: bookId,
      sort: sort.value,
      [view.value]: true,
      articleId: articleId.value || undefined,
      roomId: globalStore.roomId,
    })
    if (answer.status !== 200) return answer as never
    return { ...answer, data: { ...answer.data, items: answer.data.items.map(locate) } }
  }
  const { state, loading, reset, ...list } = usePagedList(getNotes)
  watch([view, sort, articleId, () => globalStore.roomId], reset)
  /** The notes wait for the contents, which name their places. */
  const isLoading = computed(() => loading.value || !globalStore.bookInfo.contents)

  const notes = computed(() => state.list)
  /** A note keeps its card, which isn't drawn again when more notes come. */
  const ownCards = new WeakMap<ListedNote, ListedNote[]>()
  function getOwnCard(note: ListedNote) {
    const card = ownCards.get(note) ?? [note]
    ownCards.set(note, card)
    return card
  }
  /** Cards below their headings, or all together in the order of time. Others' notes on the same words share a card. */
  const sections = computed(() => {
    if (sort.value === 'time') return [{ place: '', name: '', cards: notes.value.map(getOwnCard) }]
    return groupHandler(notes.value, 'place').map(section => ({
      place: section[0]!.place,
      name: section[0]!.allText,
      cards: view.value === 'mine' ? section.map(getOwnCard) : groupHandler(section, 'text'),
    }))
  })

  return {
    view,
    sort,
    articleId,
    pages: { ...list, state, loading: isLoading },
    notes,
    sections,

    change(id: number, fields: Partial<NoteRecord>) {
      const note = state.list.find(one => one.id === id)
      if (note) Object.assign(note, fields)
    },
    remove(id: number) {
      state.list = state.list.filter(note => note.id !== id)
    },
  }
}
