import { computed, ref, shallowRef } from 'vue'
import { getCoursewareList, getCoursewareThumbnails, type Courseware } from '@/service/api/courseware'
import type { RoomOption } from '@/service/api/books'
import { isNestedArticle } from '@/service/book/contents'
import type { Id } from '@/service/http/apiTypes'
import { takeReason } from '@/service/http/failures'
import { useGlobalStore } from '@/service/state/globalStore'
import type { ChapterChoice } from './chapterFilter'

interface Place {
  bookId: Id
  /** 0 without one. */
  semesterId: number
  getRoom: () => RoomOption | undefined
}

/** The slide decks of a book, as folder, chapter and name narrow them. */
export function useCoursewares({ bookId, semesterId, getRoom }: Place) {
  const store = useGlobalStore()
  const items = shallowRef<Courseware[]>()
  /** All of the place, whatever chapter is chosen: they tell which chapters have any. */
  const all = shallowRef<Courseware[]>([])
  const reason = ref('')
  const folder = shallowRef<Courseware>()
  const choice = shallowRef<ChapterChoice>({})
  const keyword = ref('')
  const thumbnails = new Map<number, string>()
  let newestLoad = 0

  function getQuery() {
    const { articleId, blockId, articleIds } = choice.value
    const room = getRoom()
    const isOneArticle = articleId && !articleIds
    return {
      bookId,
      ...(room && { roomId: room.id }),
      ...((semesterId || room?.semesterId) && { semesterId: semesterId || room!.semesterId }),
      ...(folder.value && { parentId: folder.value.id }),
      ...(isOneArticle && { articleId }),
      ...(isOneArticle && blockId && !isNestedArticle(store.bookInfo.contents, articleId) && { blockId }),
    }
  }

  /** Pictures come after the list, each once. */
  async function loadThumbnails(decks: Courseware[]) {
    const ids = decks.filter(({ id, isFolder }) => !isFolder && !thumbnails.has(id)).map(({ id }) => id)
    const answer = ids.length ? await getCoursewareThumbnails(ids).catch(() => undefined) : undefined
    if (answer?.status !== 200) return
    for (const { id, imageUrl } of answer.data) thumbnails.set(id, imageUrl)
    items.value = items.value?.map(addThumbnail)
  }
  const addThumbnail = (deck: Courseware) =>
    thumbnails.has(deck.id) ? { ...deck, thumbnail: thumbnails.get(deck.id) } : deck

  /** For the same decks once more: they stay until there is something newer. */
  async function refresh() {
    const load = ++newestLoad
    reason.value = ''
    const { articleId, articleIds } = choice.value
    const answer = await getCoursewareList(getQuery()).catch(() => undefined)
    if (load !== newestLoad) return // another folder, class or chapter has been chosen since
    reason.value = takeReason(answer)
    if (answer?.status !== 200) return
    const found = answer.data.items
    if (!articleId) all.value = found
    items.value = found
      .filter(
        deck => deck.isFolder || !articleIds || articleIds.some(id => String(id) === String(deck.articleId)),
      )
      .map(addThumbnail)
    void loadThumbnails(items.value)
  }
  function load() {
    items.value = undefined
    return refresh()
  }

  const shown = computed(() => {
    const words = keyword.value.trim().toLowerCase()
    return items.value?.filter(({ name }) => !words || name?.toLowerCase().includes(words))
  })
  return {
    shown,
    all,
    reason,
    folder,
    choice,
    keyword,
    load,
    refresh,
    openFolder(deck?: Courseware) {
      folder.value = deck
      void load()
    },
    choose(chapter: ChapterChoice) {
      choice.value = chapter
      void load()
    },
  }
}
