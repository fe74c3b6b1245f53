import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { getBookTextResources } from '@/service/api/books'
import { getPostReply, getPostReplyList, type ReplyRecord } from '@/service/api/discussions'
import type { BookTaskGroup } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { takeReason } from '@/service/http/failures'
import { useUserStore } from '@/service/state/userStore'
import { getScreenShowUrl } from '@/service/web/imageUrl'
import { parseGroups } from './parseAttributes'

/** A reply as screens show it: `files` are the addresses of its pictures. */
export type PostReply = Omit<ReplyRecord, 'files'> & { files: string[] }

interface ReplyPage {
  items: PostReply[]
  currentPage: number
  hasNextPage: boolean
}

const toPostReply = (reply: ReplyRecord): PostReply => ({
  ...reply,
  files: (reply.files ?? []).map(({ fileKey }) => getScreenShowUrl(fileKey)),
})

/** The open article's tasks and resources, and the replies of the discussion opened last. */
export const useResourceStore = defineStore('resource', () => {
  /** The tasks and resources of the open article. */
  const bookTextResource = ref<BookTaskGroup[]>([])
  let latestArticle = 0

  /** Empties the list first: the cards of one article must never stand in another. */
  async function getBookTasksAndNonTasks(query: Parameters<typeof getBookTextResources>[0]) {
    const article = ++latestArticle
    bookTextResource.value = []
    const answer = await getBookTextResources(query).catch(() => undefined)
    if (article === latestArticle && answer?.status === 200) bookTextResource.value = parseGroups(answer.data)
  }

  /** The last page that was loaded. */
  const postReplyList = shallowRef<Partial<ReplyPage>>({})
  /** The user's own answer to the topic. */
  const myReply = shallowRef<PostReply | null>(null)
  /** All other replies loaded so far. */
  const postListAll = shallowRef<PostReply[]>([])
  /** A reply that a notification led to. */
  const replyItem = shallowRef<Partial<PostReply>>({})
  let latestPost = 0

  /** Resolves with why the page couldn't be had, "" if it could. */
  async function getReplyHandler(query: Parameters<typeof getPostReplyList>[0]) {
    const post = query.page === 1 ? ++latestPost : latestPost
    const answer = await getPostReplyList(query).catch(() => undefined)
    const failure = takeReason(answer)
    if (post !== latestPost || answer?.status !== 200) return failure
    const { currentPage, hasNextPage } = answer.data
    const items = answer.data.items.map(toPostReply)
    postReplyList.value = { items, currentPage, hasNextPage }
    if (currentPage > 1) {
      postListAll.value = [...postListAll.value, ...items]
      return ''
    }
    const [first] = items
    const isOwn = first?.isPrimary === true && first.userId === useUserStore().userInfo.id
    myReply.value = isOwn ? first : null
    postListAll.value = isOwn ? items.slice(1) : items
    return ''
  }
  async function getReply(postId: Id, replyId: Id) {
    const answer = await getPostReply({ postId, replyId }).catch(() => undefined)
    if (answer?.status === 200) replyItem.value = toPostReply(answer.data)
  }
  /** For a discussion that closes: the next one must not show its replies, nor those that are still on their way. */
  function resetPostReplyList() {
    latestPost++
    postReplyList.value = {}
    myReply.value = null
    postListAll.value = []
  }

  /** For a panel that goes. The article behind it keeps its cards. */
  function $reset() {
    resetPostReplyList()
    replyItem.value = {}
  }

  return {
    bookTextResource,
    getBookTasksAndNonTasks,
    postReplyList,
    myReply,
    postListAll,
    replyItem,
    getReplyHandler,
    getReply,
    resetPostReplyList,
    $reset,
  }
})
