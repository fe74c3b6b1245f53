import { Loading, Notify } from 'quasar'
import { onMounted, onUnmounted, ref, shallowRef } from 'vue'
import type { TokenRecord } from '@/service/api/account'
import { phoneNumberIdentityLogin } from '@/service/api/identity'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { acceptSession } from '@/service/session/acceptSession'
import { useTokenRecord } from '@/service/session/useTokenRecord'
import { useUserStore } from '@/service/state/userStore'
import { closeCarrierPage } from './closeCarrierPage'
import type { LoginOptions, LoginTab } from '@/service/areaPorts'

const RETRY_AFTER_MS = 1500

interface Attempt {
  /** The carrier's page hasn't answered yet. */
  isCarrierAsked: boolean
  end: () => void
}

/**
 * Phone app: the carrier vouches for the phone's own number on a page that it lays over the application. Until that
 * page has answered, the dialog may show nothing; whatever goes wrong ends at the panel with the other ways in.
 */
export function useOneClickLogin(
  { forceTraditionalLogin, initialLoginTab }: LoginOptions,
  dialog: { onSignedIn: () => void; onKnown: () => void; onCancel: () => void },
) {
  const user = useUserStore()
  const startsWithCarrier = platformFlags.isNativeMobile && !forceTraditionalLogin
  const shown = ref<'panel' | 'identity' | 'nothing'>(startsWithCarrier ? 'nothing' : 'panel')
  const activeTab = ref<LoginTab>(initialLoginTab ?? 'mobileForm')
  /** The number that the carrier vouched for, while it has no account. */
  const pendingRegistration = shallowRef({ phoneNumber: '', token: '' })

  function showPanel(tab = activeTab.value) {
    activeTab.value = tab
    shown.value = 'panel'
  }
  function fallBack() {
    void closeCarrierPage()
    showPanel('mobileForm')
    Notify.create({ type: 'warning', message: '当前网络不支持一键登录，已为您跳转到其他方式登录' })
  }

  let current: Attempt | undefined
  /** What an attempt reports after the next one has begun, or after the dialog is gone, doesn't count. */
  const isCurrent = (attempt: Attempt) => attempt === current
  let isOpen = true

  function beginAttempt() {
    const allowReload = suppressNetworkReload() // it would interrupt the carrier's page
    const hideOverlay = Loading.show({ group: 'one-click', message: '加载中...' })
    const end = () => {
      current = undefined
      allowReload()
      hideOverlay()
    }
    return (current = { isCarrierAsked: true, end })
  }

  async function startOneClickLogin() {
    if (shown.value === 'identity') shown.value = 'nothing'
    const { accessToken } = await useTokenRecord().getToken()
    if (!isOpen) return
    if (user.isAuth && accessToken) {
      if (forceTraditionalLogin) showPanel(initialLoginTab ?? 'accountForm')
      else dialog.onKnown()
      return
    }
    if (user.isAuth) {
      user.clearStaleUserSession() // it has outlived its token
      showPanel('mobileForm')
    }
    if (current) return

    const attempt = beginAttempt()
    await askCarrier(attempt)
    if (!isCurrent(attempt)) return
    attempt.end()
    if (shown.value === 'nothing') showPanel('mobileForm')
  }

  async function askCarrier(attempt: Attempt) {
    const answer = await native.mobileLogin.onekeyLogin().catch(() => undefined)
    if (!isCurrent(attempt)) return
    attempt.isCarrierAsked = false
    if (!answer) {
      void closeCarrierPage()
      showPanel()
    } else if (answer.success) {
      if (answer.token) await signInWith(answer.token, attempt)
    } else if (answer.code === '700000') {
      dialog.onCancel() // the user left the carrier's page
    } else if (answer.code === 'OTHER_LOGIN_SELECTED') {
      void closeCarrierPage()
      showPanel('mobileForm')
    } else if (answer.code !== '700002') fallBack()
  }

  async function signInWith(token: string, attempt: Attempt) {
    try {
      const { status, data } = await phoneNumberIdentityLogin({ token })
      if (!isCurrent(attempt)) return
      if (status === 200 && data.accessToken) {
        await acceptSession(data)
        return dialog.onSignedIn()
      }
      if (status === 200 && data.phoneNumber && data.token) {
        void closeCarrierPage()
        pendingRegistration.value = { phoneNumber: data.phoneNumber, token: data.token }
        shown.value = 'identity'
        return
      }
    } catch {
      // no answer, or the phone couldn't keep the session
    }
    if (isCurrent(attempt)) fallBack()
  }

  async function acceptRegistration(session: TokenRecord) {
    try {
      await acceptSession(session)
      dialog.onSignedIn()
    } catch {
      showPanel('mobileForm')
      Notify.create({ type: 'negative', message: '登录失败，请重试' })
    }
  }

  /** The carrier's page may have waited in vain for a network that is back now. */
  async function askAgain() {
    if (shown.value !== 'nothing' || !current?.isCarrierAsked) return
    current.end()
    await closeCarrierPage()
    await startOneClickLogin()
  }

  if (platformFlags.isNativeMobile) {
    let wasConnected = true
    let retry: ReturnType<typeof setTimeout>
    const listener = native.network.addListener('networkStatusChange', ({ connected }) => {
      if (connected && !wasConnected) retry = setTimeout(askAgain, RETRY_AFTER_MS)
      wasConnected = connected
    })
    onMounted(async () => {
      if (startsWithCarrier) void startOneClickLogin()
      wasConnected = (await native.network.getStatus()).connected
    })
    onUnmounted(async () => {
      isOpen = false
      clearTimeout(retry)
      current?.end()
      await (await listener).remove()
    })
  }

  return { shown, activeTab, pendingRegistration, startOneClickLogin, acceptRegistration }
}
