import { beforeEach, expect, test } from 'vitest'
import { useUserStore } from '@/service/state/userStore'
import { server } from '../../tests/setup/server'
import { useResourceStore } from './resourceStore'

const store = useResourceStore()
beforeEach(async () => {
  server.signIn('lin')
  await useUserStore().fetchUserInfo()
})

const loadReplies = (postId: number, page = 1) =>
  store.getReplyHandler({ postId, roomId: 201, page, pageSize: 4 })

test('replies gather page by page, with the user’s own answer apart', async () => {
  await loadReplies(2)
  expect(store.myReply?.userId).toBe(useUserStore().userInfo.id)
  expect([store.postListAll.length, store.postReplyList.hasNextPage]).toEqual([3, true])
  await loadReplies(2, 2)
  const ids = store.postListAll.map(({ id }) => id)
  expect(new Set([...ids, store.myReply?.id]).size).toBe(8)
})

test('a discussion never shows the replies of the one before', async () => {
  const release = server.hold('/post/replyList')
  const late = loadReplies(2)
  store.resetPostReplyList()
  await loadReplies(1)
  const shown = store.postListAll
  release()
  await late
  expect(store.postListAll).toBe(shown)
  expect(shown.every(({ postId }) => postId === 1)).toBe(true)
})

test('an article has its own tasks only, also after a panel above it has gone', async () => {
  const loadArticle = (articleId: number) =>
    store.getBookTasksAndNonTasks({ bookId: 12, articleId, from: 'read', roomId: 201 })
  const readNames = () => store.bookTextResource.flatMap(({ items }) => items.map(({ name }) => name))
  const release = server.hold('/book/text/resources')
  const late = loadArticle(1232)
  await loadArticle(1231)
  release()
  await late
  store.$reset()
  expect(readNames()).toContain('阅读：后进先出')
  server.fail('/book/text/resources')
  await loadArticle(1232)
  expect(readNames()).toEqual([])
})
