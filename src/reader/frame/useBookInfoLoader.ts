import { computed, onScopeDispose, ref, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import {
  getBookContents,
  getBookExtendedSettings,
  getBookReader,
  type BookInfoRecord,
} from '@/service/api/books'
import { getRoomExtendedSettings } from '@/service/api/rooms'
import { applyDemoRole } from '@/service/book/applyDemoRole'
import { flattenArticleIds, getArticleIndex } from '@/service/book/contents'
import { awaitBookExtendedSettings } from '@/service/book/extendedSettings'
import { isTeacherView } from '@/service/book/isTeacherView'
import { readViewer } from '@/service/book/useViewer'
import type { Id } from '@/service/http/apiTypes'
import { takeReason } from '@/service/http/failures'
import { whenNothingIsHeld } from '@/service/network/networkReload'
import { isReadRoute } from '@/service/nav/isReadRoute'
import { useAssistantPermissions } from '@/service/permissions/useAssistantPermissions'
import { askForNextArticle } from '@/article/askForArticle'
import { openLoginDialog } from '@/sign-in/openLoginDialog'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { queryText } from '@/service/web/queryText'
import { beginBookLoad, roomIdReady } from '../bookState'
import { chooseRoom, findRightPlace, type ReadingMode } from './readingPlace'
import { useRouteCorrection } from './useRouteCorrection'

/** Loads the open book, settles in which class and mode it is read, and keeps the address right. For reader frames. */
export function useBookInfoLoader() {
  const route = useRoute()
  const router = useRouter()
  const store = useGlobalStore()
  const focusStore = useFocusStore()
  const user = useUserStore()
  const { isAssistantBook, loadPermissions } = useAssistantPermissions()

  const isNotReadRoute = computed(() => !isReadRoute(route.name))
  const isAuthor = () => readViewer(route).isAuthor
  /** Why the book can't be read, else "". */
  const failure = ref('')

  let load = beginBookLoad()
  /** Unknown while the book is loading. */
  let mode: ReadingMode | undefined
  /** The article to open unless the address names one: the one that was read last, null if that can't be found out. */
  let newestArticleId: Id | null | undefined
  /** For whom the book was loaded; nobody for guests. */
  let readerId: Id | undefined

  function findFirstArticle() {
    if (newestArticleId === undefined) return
    const ids = flattenArticleIds(store.bookInfo.contents)
    // it may have left the book since it was read
    return ids.find(id => String(id) === String(newestArticleId)) ?? ids[0] ?? newestArticleId ?? undefined
  }

  /** As soon as article and class are known. */
  function askForText() {
    const articleId = route.params.articleId || findFirstArticle()
    if (mode && articleId && !isNotReadRoute.value) askForNextArticle(String(articleId))
  }

  const correctRoute = useRouteCorrection({
    findRightPlace: place =>
      mode && findRightPlace(place, mode, findFirstArticle(), name => router.hasRoute(name)),
    onRight() {
      if (!mode) return
      mode = { isPreparing: mode.isPreparing } // from now on pages may name another term
      load.finish()
    },
    onFailed: () => (failure.value = takeReason()),
  })

  /** The term that the address names, or that of the class that was chosen outside of the book. */
  function findSemester({ teacherRooms, semesterId }: BookInfoRecord) {
    const room = teacherRooms?.find(({ id }) => String(id) === String(store.roomId))
    return queryText(route.query.semesterId) || (room?.semesterId ?? semesterId) // 0 is that of classes without one
  }
  function decideMode(record: BookInfoRecord): ReadingMode {
    const isTeacherBook = isTeacherView({
      userStore: user,
      bookInfo: record,
      routeQuery: route.query,
      bookId: record.id,
    })
    if (isTeacherBook && !user.isAuth) openLoginDialog()
    const isTeacherLike = record.demoRoleType ? record.demoRoleType === 'teacher' : user.isTeacher
    return {
      isPreparing: isTeacherBook && user.isAuth,
      semesterId: isTeacherLike && !isAuthor() ? String(findSemester(record) ?? '') : '',
    }
  }

  function checkEnded(roomId: Id | null, semesterId: Id | null | undefined) {
    if (user.isTeacher && semesterId)
      return void focusStore.checkSemesterEnded(roomId ? { semesterId, roomId } : { semesterId })
    focusStore.setIsSemesterEnded(false) // that of another book, maybe
    if (roomId) void focusStore.checkSemesterEnded({ roomId })
  }

  async function loadBook(bookId: Id) {
    const { isLatest } = (load = beginBookLoad())
    mode = undefined
    failure.value = ''
    store.setBookInfo({})
    const asking = getBookContents(bookId).catch(() => undefined)
    const [answer, reason] = await Promise.all([asking, asking.then(takeReason), user.waitForUser()])
    if (!isLatest()) return
    readerId = user.userInfo.id
    if (answer?.status !== 200) return void (failure.value = reason)

    const record = applyDemoRole(answer.data)
    store.setBookInfo(record)
    store.setBookStatus({ isAssistant: record.isAssistant })
    // assistants come from the class that they look after, unless they follow a link
    if (!isAssistantBook.value || !store.roomId)
      store.setRoomId(chooseRoom(store.roomId, record, queryText(route.query.semesterId)))
    const roomId = store.roomId ?? record.roomId ?? null
    mode = decideMode(record)
    askForText()
    awaitBookExtendedSettings(
      bookId,
      user.isTeacher || isAuthor()
        ? getBookExtendedSettings(bookId)
        : getRoomExtendedSettings({ roomId, bookId }),
    )

    const semesterId = findSemester(record)
    void correctRoute()
    checkEnded(roomId, semesterId)
    if (isAssistantBook.value && semesterId) void loadPermissions(bookId, semesterId)
  }

  const getBookInfoHandler = (bookId: Id) =>
    loadBook(bookId).catch(error => {
      reportError(error)
      failure.value = '教材数据有误，暂时无法打开'
    })

  /** Authors add articles and take others out, while a book may stay open for weeks. */
  async function renewContents() {
    const { isLatest } = load
    const answer = await getBookContents(String(route.params.bookId)).catch(() => undefined)
    if (answer?.status === 200 && isLatest())
      store.setBookInfo({ ...store.bookInfo, contents: answer.data.contents })
  }

  async function getNewestArticleInfo(bookId: Id) {
    newestArticleId = undefined
    const answer = await getBookReader(bookId).catch(() => undefined)
    if (route.params.bookId !== String(bookId) || route.params.articleId) return // another one is open by now
    store.setNewestArtcileInfo(answer?.status === 200 ? { ...answer.data, bookId } : {})
    newestArticleId = store.newestArticleInfo.id ?? null
    askForText()
    void correctRoute()
  }
  watch(
    [() => !isNotReadRoute.value && String(route.params.bookId), () => Number(route.params.articleId)],
    ([bookId, articleId]) => {
      if (!bookId) return
      if (!articleId) return void getNewestArticleInfo(bookId)
      store.setNewestArtcileInfo({ id: articleId, bookId }) // the other tabs lead back to it
      if (roomIdReady.value && getArticleIndex(store.bookInfo.contents, articleId) < 0) void renewContents()
    },
    { immediate: true },
  )

  // A session that ends changes nothing: the reader may sign in again and go on. So may a guest who is writing something;
  // the book as it is for them follows then.
  const isForOther = () => !!user.userInfo.id && !!mode && user.userInfo.id !== readerId
  let isLeft = false
  onScopeDispose(() => (isLeft = true))
  watch(
    () => user.userInfo.id,
    async () => {
      if (!isForOther()) return
      await whenNothingIsHeld()
      if (isForOther() && !isLeft) void getBookInfoHandler(String(route.params.bookId))
    },
  )

  return { roomIdReady, isNotReadRoute, failure, getBookInfoHandler, renewContents, getNewestArticleInfo }
}
