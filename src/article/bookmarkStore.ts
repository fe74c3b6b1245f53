import { defineStore } from 'pinia'
import { Notify } from 'quasar'
import {
  createBookmark,
  deleteBookmarkById,
  getBookmarkList,
  type BookmarkRecord,
} from '@/service/api/articles'
import type { Id } from '@/service/http/apiTypes'
import { takeReason, tellFailure } from '@/service/http/failures'
import { deleteOnce } from '@/service/http/deleteOnce'
import { onlyOnce } from '@/service/http/onlyOnce'
import { useUserStore } from '@/service/state/userStore'
import { findBlock } from '@/ui/findBlock'

/** Below the top of its block, where a flag stands beside the first line. */
const FLAG_OFFSET = 20

const compareByPlace = (a: BookmarkRecord, b: BookmarkRecord) =>
  a.articleRank - b.articleRank || a.percent - b.percent

const look = () => getBookmarkList(useBookmarkStore().bookId)
const createBookmarkOnce = onlyOnce({
  write: createBookmark,
  look,
  find: (bookmarks, { articleId, startBlockId }) =>
    bookmarks.find(one => String(one.articleId) === String(articleId) && one.startBlockId === startBlockId),
  getKey: ({ startBlockId }) => startBlockId,
})
const deleteBookmarkOnce = deleteOnce({
  write: deleteBookmarkById,
  look,
  isGone: (bookmarks, id) => !bookmarks.some(one => String(one.id) === String(id)),
})

/** The signed-in reader's bookmarks in the open book, in reading order. */
export const useBookmarkStore = defineStore('bookmark', {
  state: () => ({
    bookId: '',
    /** Whose they are. */
    userId: undefined as Id | undefined,
    bookmarks: [] as BookmarkRecord[],
    /** They have come from the platform. */
    areKnown: false,
    /** Why they haven't, else "". */
    failure: '',
  }),
  actions: {
    async fetchBookmarks(id: Id): Promise<void> {
      const bookId = String(id)
      const userId = useUserStore().userInfo.id
      if (this.bookId !== bookId || this.userId !== userId)
        this.$patch({ bookId, userId, bookmarks: [], areKnown: false })
      this.failure = ''
      const { bookmarks } = this
      const answer = await getBookmarkList(bookId).catch(() => undefined)
      const reason = takeReason(answer)
      if (this.bookId !== bookId) return
      if (answer?.status !== 200) return void (this.failure = reason)
      if (this.bookmarks !== bookmarks) return this.fetchBookmarks(id) // changed since: the answer may be older
      this.bookmarks = answer.data.sort(compareByPlace)
      this.areKnown = true
      this.setPosition()
    },

    /** Finds out where the flag of a bookmark stands in the open article: nowhere when its block is gone or folded. */
    setTop(bookmark: BookmarkRecord) {
      const block = findBlock(bookmark.startBlockId)
      bookmark.top = block?.offsetParent ? block.offsetTop + FLAG_OFFSET : undefined
    },
    /** To call when the article's blocks have moved. */
    setPosition() {
      this.bookmarks.forEach(this.setTop)
    },

    async addBookmark(draft: Parameters<typeof createBookmark>[0]) {
      const { bookId } = this
      const answer = await createBookmarkOnce(draft).catch(() => undefined)
      if (answer?.status !== 200) return tellFailure(answer, '添加失败！')
      if (this.bookId === bookId) {
        this.setTop(answer.data)
        this.bookmarks = [...this.bookmarks, answer.data].sort(compareByPlace)
      }
      Notify.create({ type: 'positive', message: '添加成功！' })
    },
    async deleteBookmark(id: Id) {
      const answer = await deleteBookmarkOnce(id).catch(() => undefined)
      if (answer?.status !== 200) return tellFailure(answer, '删除失败')
      this.bookmarks = this.bookmarks.filter(bookmark => String(bookmark.id) !== String(id))
      Notify.create({ type: 'positive', message: '删除成功！' })
    },
  },
})
