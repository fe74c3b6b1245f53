import { defineStore } from 'pinia'
import { getCurrentUserInfo, logoutAccount, type UserInfo } from '../api/account'
import { getTenantInfo } from '../api/app'
import { areaPorts } from '../areaPorts'
import { platformFlags } from '../native/platformFlags'
import { useTokenRecord } from '../session/useTokenRecord'
import { useTokenTimer } from '../session/useTokenTimer'
import { bus } from './bus'
import { useGlobalStore } from './globalStore'
import { persist, readStored } from './persist'

let questionCount = 0
/** Number of the question to the server that the record answers, or since which it has changed. */
let knownSince = 0
let firstAnswer: Promise<unknown> | undefined

/** Who is signed in. Until the server has answered, the user of the last visit counts. */
export const useUserStore = defineStore('user', {
  state: () => ({
    userInfo: readStored<UserInfo>('userInfo', {}),
    /** Whose session has ended on this page, until somebody signs in: what they wrote may still stand there. */
    formerId: undefined as UserInfo['id'],
  }),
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
      if (userInfo.id) this.formerId = undefined
      this.userInfo = userInfo
      persist('userInfo', JSON.stringify(userInfo))
    },
    /** Resolves with whether the server has told who is signed in, which may be nobody. */
    async fetchUserInfo() {
      const question = ++questionCount
      const answer = await getCurrentUserInfo().catch(() => undefined)
      if (answer) this.keepUserInfo(answer.status === 200 ? answer.data : {}, question)
      const isTold = answer?.status === 200
      if (this.isAuth && isTold) bus.emit('userKnown')
      return isTold
    },
    /** Settles once the server has been asked, for those whom the user of the last visit doesn't suffice. */
    waitForUser() {
      return (firstAnswer ??= this.fetchUserInfo())
    },
    async fetchTenantInfo() {
      const { status, data } = await getTenantInfo()
      useGlobalStore().setTenantInfo(status === 200 ? data : {})
    },
    /** The stored user has outlived their session. */
    clearStaleUserSession() {
      const formerId = this.userInfo.id ?? this.formerId
      this.keepUserInfo({})
      this.formerId = formerId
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
      this.keepUserInfo({})
      await this.$router.push({ name: 'Index' })
    },
  },
})
