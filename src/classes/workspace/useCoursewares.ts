/*
 * Loads the slide decks of a book and narrows them, partly by the query and partly here. A chosen
 * folder or chapter starts a new request, whose answer passes through the chapter filter and then
 * the name search. Thumbnails are fetched afterwards and merged into what is shown, so the list
 * never waits for them.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { getCoursewareList, getCoursewareThumbnails, type Courseware } from '@/service/api/courseware'
import type { RoomOption } from '@/service/api/books'
import { isNestedArticle } from '@/service/book/contents'
import type { Id } from '@/service/http/apiTypes'
import { settle } from '@/service/http/failures'
import { useAnswer } from '@/service/http/useAnswer'
import { useGlobalStore } from '@/service/state/globalStore'
import type { ChapterChoice } from './chapterFilter'

/** The address that asks for them can't be of any length. */
const THUMBNAILS_AT_ONCE = 60

interface Place {
  bookId: Id
  /** 0 without one. */
  semesterId: number
  /**
   * A function, so that each query takes the class chosen at that moment.
   */
  getRoom: () => RoomOption | undefined
}

/** The slide decks of a book, as folder, chapter and name narrow them. */
export function useCoursewares({ bookId, semesterId, getRoom }: Place) {
  const store = useGlobalStore()
  /** All of the place, whatever chapter is chosen: they tell which chapters have any. */
  const all = shallowRef<Courseware[]>([])
  const folder = shallowRef<Courseware>()
  const choice = shallowRef<ChapterChoice>({})
  const keyword = ref('')
  const thumbnails = reactive(new Map<number, string>())

  // A chapter with several articles is asked for without any article, and `items` narrows the
  // answer. The semester of the place goes before that of the class; if both are 0, none is sent.
  // A heading inside a nested article is left out too, so the whole article is asked for.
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

  /** Pictures come after the list, each once. Nobody needs to hear that one is missing. */
  async function loadThumbnails(decks: Courseware[]) {
    const ids = decks.filter(({ id, isFolder }) => !isFolder && !thumbnails.has(id)).map(({ id }) => id)
    // 130 missing pictures make three requests, of 60, 60 and 10, one after the other. The first
    // failure ends the round; what is missing then is asked for again with the next list.
    for (let first = 0; first < ids.length; first += THUMBNAILS_AT_ONCE) {
      const some = ids.slice(first, first + THUMBNAILS_AT_ONCE)
      const answer = await getCoursewareThumbnails(some).catch(() => undefined)
      if (answer?.status !== 200) return void (answer && settle(answer))
      for (const { id, imageUrl } of answer.data) thumbnails.set(id, imageUrl)
    }
  }

  const { data, reason, load, replace } = useAnswer(() => getCoursewareList(getQuery()))
  // Folders stay whatever chapter is chosen. Without `articleIds` the server's answer is taken as
  // it is.
  const items = computed(() => {
    const { articleIds } = choice.value
    return data.value?.filter(
      deck => deck.isFolder || !articleIds || articleIds.some(id => String(id) === String(deck.articleId)),
    )
  })
  watch(data, found => {
    if (!found) return
    // A list narrowed to a chapter must not replace `all`, or the other chapters would vanish from
    // the filter.
    if (!choice.value.articleId) all.value = found
    void loadThumbnails(items.value!)
  })

  // The name search works on the loaded list and asks the server nothing. Decks with a picture are
  // copied, so the loaded ones stay unchanged. Undefined until there is a list.
  const shown = computed(() => {
    const words = keyword.value.trim().toLowerCase()
    return items.value
      ?.filter(({ name }) => !words || name?.toLowerCase().includes(words))
      .map(deck => (thumbnails.has(deck.id) ? { ...deck, thumbnail: thumbnails.get(deck.id) } : deck))
  })
  return {
    shown,
    all,
    reason,
    folder,
    choice,
    keyword,
    load,
    refresh: replace,
    // Without a deck this leads back out of the folder. The chosen chapter stays in force.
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
