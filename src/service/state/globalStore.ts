import { defineStore } from 'pinia'
import { computed, shallowRef, type ShallowRef } from 'vue'
import type { TenantInfo } from '../api/app'
import type { ArticleDetails, HighlightSource, NoteRecord } from '../api/articles'
import type { BookInfoRecord, RoomOption } from '../api/books'
import { buildContentsTree, type ChapterNode } from '../book/contents'
import type { Id } from '../http/apiTypes'
import { parseJson } from '../web/parseJson'
import { persist, readStored } from './persist'

/** The college whose site is in use; `{}` is the main site. */
export interface TenantListItem {
  /** First label of the site's host name. */
  identifier?: string
  name?: string
}

/** The open book; `{}` is none. */
type OpenBook = Partial<Omit<BookInfoRecord, 'contents'>> & { contents?: ChapterNode[] }

export interface BookStatusRecord {
  /** "上市销售" when the book is on sale. */
  bookState?: string
  /** The user has applied for the book. */
  isApplied?: boolean
  /** "已通过", "未通过" … */
  applyStatus?: string
  /** The user assists the book's teacher. */
  isAssistant?: boolean
}

/** What the article's highlight engine offers to everybody. */
interface Highlighter {
  remove(id: string): void
}

const NUMERALS = '一 二 三 四 五 六 七 八 九 十 十一 十二 十三 十四 十五 十六 十七 十八 十九 二十'

localStorage.removeItem('demoBookIds') // left by former versions; demo mode ends with the page

const readNumber = (key: string) => Number(localStorage.getItem(key)) || null

/** 8 to 64 letters, digits and signs, with at least one of each. */
const passwordRule =
  /^(?=.*[A-Za-z])(?=.*\d)(?=.*[()~!@#$%^&*\-_+=|{}[\]:;'<>,.?/`])[A-Za-z\d()~!@#$%^&*\-_+=|{}[\]:;'<>,.?/`]{8,64}$/

const createState = () => ({
  // never changed; lengths are in px
  regex: passwordRule,
  pageWidth: 1144,
  pageHeight: 800,
  columnGap: 120,
  readerHeaderHeight: 75,
  readerFocusHeaderHeight: 52,
  wordArr: NUMERALS.split(' '),
  imgExtList: ['.png', '.jpg', '.jpeg'],

  // shell and device
  device: 'pc' as 'pc' | 'ipad',
  bodyHidden: false,
  /** Guest sign-in is offered. */
  isGuest: false,

  // the open book and class
  bookInfo: readStored<OpenBook>('bookInfo', {}),
  bookStatus: {} as BookStatusRecord,
  /** Books open in demo mode. */
  demoBookIds: [] as string[],
  /** The article last open: what the reader shows when none of that book is named. */
  newestArticleInfo: {} as { id?: number; bookId?: Id },
  roomId: readNumber('roomId'),
  roomList: [] as RoomOption[],
  /** Never true, as no screen sets it: the route tells whether a book is being prepared. */
  isPrepareMode: (localStorage.getItem('isPrepareMode') === 'true') as boolean | '',
  /** What the user may do as an assistant, and the teacher whom they assist. */
  assistantPermissions: readStored<string[]>('assistantPermissions', []),
  assistantUserId: localStorage.getItem('assistantUserId') as Id | null,

  // tenant and unread notifications
  tenantInfo: readStored<TenantInfo>('tenantInfo', {}),
  tenantItem: readStored<TenantListItem>('tenantItem', {}),
  notificationCount: readNumber('notificationCount'),
  courseCount: readNumber('courseCount'),
  errataCount: readNumber('errataCount'),
  systemCount: readNumber('systemCount'),

  // the reader's page
  articleFontSize: readNumber('articleFontSize') ?? 16,
  resetPageStyle: {} as { activeFont?: string; activeTheme?: '' | 'green' | 'brown' | 'dark' },
  articleInfo: {} as Partial<ArticleDetails>,
  /** How far the open article has been read, 0 to 100. */
  percentage: 0,
  /** The printed page that is on the screen; "" in a text without any. */
  curPageNum: 1 as Id,
  turnPageData: { xNum: 0, lastPage: false },
  isFocusMode: false,
  isTurnPageMode: false,
  activeTab: null as number | null,
  menu: '',
  readerTabActive: {} as { type?: string; isFocus?: boolean },
  curTemplatePath: 'default',
  scrollTop: 0,

  // notes, discussions and marks
  /** The selection that is being annotated. */
  getSectionData: {} as { text?: string; hs?: HighlightSource },
  highlighter: {} as Partial<Highlighter>,
  isHighlighter: null as { lineType: string; isHighlighter: boolean; mode: string } | null,
  /** The user's marks in the open article; notes and discussions are marks too. */
  mineHighlights: [] as NoteRecord[],
  updateNoteInfo: {} as Partial<NoteRecord>,
  isShowNoteDiscuss: {} as { isShow?: boolean; note_discuss?: string },

  // signals: what one screen changed, for the others that show it
  createCounts: {} as { type?: 'note'; data?: NoteRecord },
  refreshAllNote: false as false | { operate: string; data: NoteRecord },
  refreshArticlePage: false,
})
export type GlobalStoreState = ReturnType<typeof createState>
type StateRefs = { [Field in keyof GlobalStoreState]: ShallowRef<GlobalStoreState[Field]> }

/** Actions that set one field and do nothing else. */
const SETTERS = {
  setTurnPageData: 'turnPageData',
  setFocusMode: 'isFocusMode',
  setTurnPageMode: 'isTurnPageMode',
  setSection: 'getSectionData',
  setIsShowNoteDiscuss: 'isShowNoteDiscuss',
  setUpdateNoteInfo: 'updateNoteInfo',
  setHighLighter: 'highlighter',
  setArticleInfo: 'articleInfo',
  setPercentage: 'percentage',
  setNewestArtcileInfo: 'newestArticleInfo',
  setRefreshAllNote: 'refreshAllNote',
  setReaderTabActive: 'readerTabActive',
  setCreateCounts: 'createCounts',
  setIsHighlighter: 'isHighlighter',
  setBookStatus: 'bookStatus',
  setCurPageNum: 'curPageNum',
  setRoomList: 'roomList',
  setMineHighlights: 'mineHighlights',
  setScrollTop: 'scrollTop',
  setResetPageStyle: 'resetPageStyle',
  setRefreshArticlePage: 'refreshArticlePage',
  setDevice: 'device',
  setBodyHidden: 'bodyHidden',
  setCurTemplatePath: 'curTemplatePath',
  setActiveTab: 'activeTab',
  setIsGuest: 'isGuest',
  setMenu: 'menu',
} as const satisfies Record<string, keyof GlobalStoreState>
type Setters = {
  [Name in keyof typeof SETTERS]: (value: GlobalStoreState[(typeof SETTERS)[Name]]) => void
}

const mapEntries = (record: object, change: (value: never) => unknown) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value as never)]))

/**
 * What many screens share. Observers see a field's new value, but no change inside it: replace records and lists
 * instead of changing them. So catalogues, articles and the highlight engine cost nothing to hold.
 */
export const useGlobalStore = defineStore('global', () => {
  const state = mapEntries(createState(), value => shallowRef(value)) as StateRefs
  const setters = mapEntries(SETTERS, (field: keyof GlobalStoreState) => (value: never) => {
    state[field].value = value
  }) as Setters

  const createCountSetter =
    (field: 'notificationCount' | 'courseCount' | 'errataCount' | 'systemCount') =>
    (count: number | null) => {
      state[field].value = count ?? 0
      persist(field, count === null ? null : String(count))
    }
  const createTenantSetter =
    <Field extends 'tenantInfo' | 'tenantItem'>(field: Field) =>
    (record: GlobalStoreState[Field] | null) => {
      ;(state[field] as ShallowRef<object>).value = record ?? {}
      persist(field, record && JSON.stringify(record))
    }

  const { bookInfo, demoBookIds, mineHighlights } = state

  function removeDemoBookId(bookId?: Id | null) {
    demoBookIds.value = demoBookIds.value.filter(id => id !== String(bookId))
  }
  function addDemoBookId(bookId?: Id | null) {
    if (!bookId) return
    removeDemoBookId(bookId)
    demoBookIds.value = [...demoBookIds.value, String(bookId)]
  }

  return {
    ...state,
    ...setters,
    /** The page is narrower than 1201 px: phones, tablets and small windows. */
    isNarrow: computed(() => state.device.value === 'ipad'),

    setArticleFontSize(size: number) {
      state.articleFontSize.value = size
      persist('articleFontSize', String(size))
    },
    setReaderMode(isPrepareMode: boolean | '') {
      state.isPrepareMode.value = isPrepareMode
      persist('isPrepareMode', isPrepareMode ? 'true' : null)
    },
    /** The focus store follows with the class's ended state. */
    setRoomId(roomId: number | null) {
      state.roomId.value = roomId
      persist('roomId', String(roomId))
    },
    setTenantInfo: createTenantSetter('tenantInfo'),
    setTenantItem: createTenantSetter('tenantItem'),
    setNotificitionCount: createCountSetter('notificationCount'),
    setNotificitionCourseCount: createCountSetter('courseCount'),
    setNotificitionErrataCount: createCountSetter('errataCount'),
    setNotificitionSystemCount: createCountSetter('systemCount'),
    setAssistantPermissions(permissions: string[] | null) {
      state.assistantPermissions.value = permissions ?? []
      persist('assistantPermissions', permissions?.length ? JSON.stringify(permissions) : null)
    },
    setAssistantUserId(userId?: Id | null) {
      state.assistantUserId.value = userId || null
      persist('assistantUserId', userId ? String(userId) : null)
    },

    /** Takes the server's record, or the open one with other fields. Writing it takes a while: once per load. */
    setBookInfo(record: Partial<BookInfoRecord>) {
      const isBuilt = record.contents === bookInfo.value.contents
      const contents = isBuilt
        ? bookInfo.value.contents
        : record.contents && buildContentsTree(record.contents)
      bookInfo.value = { ...record, contents }
      persist('bookInfo', JSON.stringify(bookInfo.value))
      if (record.id) (record.demoRoleType ? addDemoBookId : removeDemoBookId)(record.id)
    },
    addDemoBookId,
    removeDemoBookId,

    addMineHighlights(record: NoteRecord) {
      mineHighlights.value = [...mineHighlights.value, record]
    },
    removeMineHighlights(id: Id) {
      const found = mineHighlights.value.find(record => String(record.id) === String(id))
      if (!found) return
      if (typeof found.location === 'object') state.highlighter.value.remove?.(found.location.id)
      mineHighlights.value = mineHighlights.value.filter(record => record !== found)
    },
    updateMineHighlights({ type, data }: { type: NoteRecord['type']; data: NoteRecord }) {
      if (!mineHighlights.value.some(({ id }) => id === data.id)) return
      const location =
        typeof data.location === 'string' ? parseJson(data.location, data.location) : data.location
      mineHighlights.value = mineHighlights.value.map(record =>
        record.id === data.id ? { ...data, type, location } : record,
      )
    },
  }
})
