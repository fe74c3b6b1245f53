import type { InjectionKey, Ref } from 'vue'
import type { SearchedArticle } from '@/service/api/books'

/** What the search showed when it was closed. */
interface LastSearch {
  keyword: string
  found?: { words: string; articles: SearchedArticle[] }
  shownCount: number
  top: number
}

/** Held for as long as the book is open: the search finds the same list at the same place when it opens anew. */
export const lastSearchKey: InjectionKey<Ref<LastSearch | undefined>> = Symbol('lastSearch')
