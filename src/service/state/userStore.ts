import { defineStore } from 'pinia'
import { getCurrentUserInfo, logoutAccount, type UserInfo } from '../api/account'
import { getTenantInfo } from '../api/app'
import type { RequestOptions } from '../http/apiTypes'
import { areaPorts } from '../areaPorts'
import { platformFlags } from '../native/platformFlags'
import { holdWrites } from '../session/heldWrites'
import { useTokenRecord } from '../session/useTokenRecord'
import { useTokenTimer } from '../session/useTokenTimer'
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
    return {
      userInfo,
      /**
       * Whose page this is, until they sign out: what they have written may stand there, also after their session has ended.
       * Somebody else gets a page of their own.
       */
      ownerId: userInfo.id,
    }
  },
  getters: {
    isAuth: ({ userInfo }) => Number(userInfo.id) > 0,
    isStudent: ({ userInfo }) => userInfo.userType === 'student',
    isTeacher: ({ userInfo }) => userInfo.userType === 'teacher',
    isConfirmedTeacher: ({ userInfo }) => userInfo.userType === 'teacher' && userInfo.isConfirmed === true,
    tenantInfo: () => useGlobalStore().tenantInfo,
  },
  actions: {
    keepUserInfo(userInfo: UserInfo, question = ++questionCount) {
      if (question < knownSince) return // a slow answer from before the user signed in or out
      knownSince = question
      if (this.isAuth && userInfo.id !== this.userInfo.id) {
        void areaPorts.disconnectHub() // it goes on delivering to whom it was connected for
        persist('search-history', null) // the next person at this device needn't read it
      }
      persist('userInfo', JSON.stringify(userInfo))
      if (userInfo.id && userInfo.id !== (this.ownerId ??= userInfo.id)) return
      this.userInfo = userInfo
    },
    /** Resolves with whether the server has told who is signed in, which may be nobody. */
    async fetchUserInfo(options?: RequestOptions) {
      const question = ++questionCount
      const answer = await getCurrentUserInfo(options).catch(() => undefined)
      const isTold = answer?.status === 200 || answer?.status === 401
      if (isTold) this.keepUserInfo(answer.status === 200 ? answer.data : {}, question)
      if (this.isAuth && isTold) bus.emit('userKnown')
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
        await new Promise(resolve => setTimeout(resolve, pauseMs))
    },
    /**
     * For a page that is seen again: a page of another site, with which this one shares its session, may have signed somebody
     * in. That nobody is signed in any more is told by the next call.
     */
    lookAgain() {
      const question = ++questionCount
      const look = async () => {
        const answer = await getCurrentUserInfo({ withoutSignIn: true }).catch(() => undefined)
        if (answer?.status === 200 && answer.data.id) this.keepUserInfo(answer.data, question)
      }
      return holdWrites(look())
    },
    /** Of the site that is chosen now. The record of the last visit stays until there is another one. */
    async fetchTenantInfo() {
      const store = useGlobalStore()
      const site = store.tenantItem
      const answer = await getTenantInfo().catch(() => undefined)
      if (answer?.status === 200 && store.tenantItem === site) store.setTenantInfo(answer.data)
      return answer
    },
    /** The stored user has outlived their session. */
    clearStaleUserSession() {
      this.keepUserInfo({})
    },
    /** The user has signed out: nothing on this page is theirs any more. */
    forgetOwner() {
      this.keepUserInfo({})
      this.ownerId = undefined
    },
    updateUserInfo(fields: Partial<UserInfo>) {
      this.keepUserInfo({ ...this.userInfo, ...fields })
    },
    /**
     * In a browser a sign-out that the server refuses changes nothing: its cookie still works, unless the account has
     * been closed. 401: nobody is signed in.
     */
    async logout({ isClosed = false } = {}) {
      await areaPorts.disconnectHub()
      const { isNativeMobile } = platformFlags
      const answer = await logoutAccount(isClosed || isNativeMobile).catch(() => undefined)
      if (isNativeMobile) {
        useTokenTimer().clearTokenTimer()
        await useTokenRecord().clearToken()
      } else if (!isClosed && answer?.status !== 200 && answer?.status !== 401) return
      this.forgetOwner()
      await this.$router.push({ name: 'Index' })
    },
  },
})
