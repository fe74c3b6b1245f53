/*
 * Signs a user in before each test, then lets two loads of the store overlap. The older answer,
 * coming last, has to be dropped, and a failed load has to leave the list empty.
 */
import { beforeEach, expect, test } from 'vitest'
import { useUserStore } from '@/service/state/userStore'
import { server } from '../../tests/setup/server'
import { useResourceStore } from './resourceStore'

const store = useResourceStore()
beforeEach(async () => {
  server.signIn('lin')
  await useUserStore().fetchUserInfo()
})

test('an article has its own tasks only', async () => {
  const loadArticle = (articleId: number) =>
    store.getBookTasksAndNonTasks({ bookId: 12, articleId, from: 'read', roomId: 201 })
  const readNames = () => store.bookTextResource.flatMap(({ items }) => items.map(({ name }) => name))
  // Keeps the request for 1232 open. The load of 1231 raises `latestLoad` to 2, so the late
  // answer, which belongs to load 1, is ignored.
  const release = server.hold('/book/text/resources?bookId=12&articleId=1232&from=read&roomId=201')
  const late = loadArticle(1232)
  await loadArticle(1231)
  release()
  await late
  expect(readNames()).toContain('阅读：后进先出')
  server.fail('/book/text/resources')
  await loadArticle(1232)
  expect(readNames()).toEqual([])
})
