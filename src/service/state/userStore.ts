import { defineStore } from 'pinia'
import { getCurrentUserInfo, logoutAccount, type UserInfo } from '../api/account'
import { getTenantInfo } from '../api/app'
import type { RequestOptions } from '../http/apiTypes'
import { areaPorts } from '../areaPorts'
import { platformFlags } from '../native/platformFlags'
import { isNetworkReloadSuppressed, reloadUnasked, whenNothingIsHeld } from '../network/networkReload'
import { freePage, getPageOwner, isPageReplaced, keepSignedIn, readUserId } from '../session/pageOwner'
import { useTokenRecord } from '../session/useTokenRecord'
import { useTokenTimer } from '../session/useTokenTimer'
import { wait } from '../timing/wait'
import { bus } from './bus'
import { useGlobalStore } from './globalStore'
import { persist, readStored } from './persist'

let questionCount = 0
/** Number of the question to the server that the record answers, or since which it has changed. */
let knownSince = 0
let firstAnswer: Promise<boolean> | undefined

const LONGEST_PAUSE_MS = 30_000

/**
 * Who is signed in: somebody, or nobody. As long as the server hasn't told, the user of the last visit counts, and a visitor
 * without one is no guest yet: `fetchUserInfo` and `waitForUser` say whether it has.
 */
export const useUserStore = defineStore('user', {
  state: () => {
    const userInfo = readStored<UserInfo>('userInfo', {})
    const isOwn = getPageOwner() === readUserId(userInfo) // else another site has signed somebody in or out since
    return { userInfo: isOwn ? userInfo : {} }
  },
  getters: {
    isAuth: ({ userInfo }) => Number(userInfo.id) > 0,
    isStudent: ({ userInfo }) => userInfo.userType === 'student',
    isTeacher: ({ userInfo }) => userInfo.userType === 'teacher',
    isConfirmedTeacher: ({ userInfo }) => userInfo.userType === 'teacher' && userInfo.isConfirmed === true,
    tenantInfo: () => useGlobalStore().tenantInfo,
  },
  actions: {
    /** `question` is the number of the one that the platform has answered with it. */
    keepUserInfo(userInfo: UserInfo, question?: number) {
      if (!question && isPageReplaced()) return // who is signed in isn't for this page to say any more
      question ??= ++questionCount
      if (question < knownSince) return // a slow answer from before the user signed in or out
      knownSince = question
      // it goes on delivering to whom it was connected for
      if (this.isAuth && userInfo.id !== this.userInfo.id) void areaPorts.disconnectHub()
      const former = readStored<UserInfo>('userInfo', {})
      if (former.id === userInfo.id) userInfo.isAssistant ??= former.isAssistant // maybe only the profile tells it
      // the next person at this device needn't read what was searched for
      else if (former.id) for (const key of ['search-history', 'keywordInput']) persist(key, null)
      keepSignedIn(userInfo)
      if (!isPageReplaced()) this.userInfo = userInfo
    },
    /** Resolves with whether the server has told who is signed in, which may be nobody. */
    async fetchUserInfo(options?: RequestOptions) {
      const question = ++questionCount
      const answer = await getCurrentUserInfo(options).catch(() => undefined)
      const isTold = answer?.status === 200 || answer?.status === 401
      if (isTold) this.keepUserInfo(answer.status === 200 ? answer.data : {}, question)
      if (this.isAuth && isTold) bus.emit('userKnown')
      // after 401 the page's owner is asked to sign in again
      if (answer?.status === 200 && !answer.data.id && !this.isAuth) void this.goOnAsGuest()
      return isTold
    },
    /**
     * Settles once the server has been asked, for those whom the user of the last visit doesn't suffice. Resolves with
     * whether it has told.
     */
    async waitForUser() {
      const isTold = await (firstAnswer ??= this.fetchUserInfo())
      if (!isTold) firstAnswer = undefined // the next one asks again
      return isTold
    },
    /** Asks until the server has told. */
    async learnUser() {
      for (
        let pauseMs = 1000;
        !(await this.fetchUserInfo({ silentError: true }));
        pauseMs = Math.min(2 * pauseMs, LONGEST_PAUSE_MS)
      )
        await wait(pauseMs)
    },
    /** For a page that is seen again: on another one somebody may have signed in or out. */
    async lookAgain(): Promise<void> {
      const question = ++questionCount
      const options = { withoutSignIn: true, silentError: true }
      const answer = await getCurrentUserInfo(options).catch(() => undefined)
      if (answer?.status !== 200 || question < knownSince) return // that a session has ended is told by the next call
      const isLeft = this.isAuth && !answer.data.id
      // it may have run out: words that aren't sent yet stay for their writer, who may be signing in again
      if (isLeft && isNetworkReloadSuppressed()) return whenNothingIsHeld().then(() => this.lookAgain())
      this.keepUserInfo(answer.data, question)
      if (isLeft) location.reload()
    },
    /** Of the site that is chosen now. The record of the last visit stays until there is another one. */
    async fetchTenantInfo() {
      const store = useGlobalStore()
      const site = store.tenantItem
      const answer = await getTenantInfo().catch(() => undefined)
      if (answer?.status === 200 && answer.data.id && store.tenantItem === site)
        store.setTenantInfo(answer.data)
      return answer
    },
    /** The stored user has outlived their session. */
    clearStaleUserSession() {
      this.keepUserInfo({})
    },
    /** Nobody signs in again. The page stays its owner's as long as something unsaved of theirs stands there. */
    async goOnAsGuest() {
      if (this.isAuth) this.clearStaleUserSession()
      await whenNothingIsHeld()
      if (!this.isAuth && !isPageReplaced()) freePage()
    },
    updateUserInfo(fields: Partial<UserInfo>) {
      this.keepUserInfo({ ...this.userInfo, ...fields })
    },
    /**
     * In a browser a sign-out that the server refuses changes nothing: its cookie still works, unless the account has
     * been closed. 401: nobody is signed in. What the user has begun here ends with their page.
     */
    async logout({ isClosed = false } = {}) {
      void areaPorts.disconnectHub() // where its way is blocked it may take minutes
      const { isNativeMobile } = platformFlags
      const answer = await logoutAccount(isClosed || isNativeMobile).catch(() => undefined)
      if (isNativeMobile) {
        useTokenTimer().clearTokenTimer()
        await useTokenRecord().clearToken()
      } else if (!isClosed && answer?.status !== 200 && answer?.status !== 401) return
      this.keepUserInfo({})
      await this.$router.push({ name: 'Index' })
      reloadUnasked()
    },
  },
})
