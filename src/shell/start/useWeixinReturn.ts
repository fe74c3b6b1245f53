import { onMounted, ref } from 'vue'
import { useRouter } from 'vue-router'
import { bindWeixin, weixinIdentityLogin } from '@/service/api/identity'
import { createFailureNotice, settle } from '@/service/http/failures'
import { useConfirm } from '@/service/forms/useConfirm'
import { offlineText } from '@/service/network/offlineText'
import { keepNotice, showKeptNotice } from '@/service/notifications/noticeAfterReload'
import { clearStoredReturnUrl, resolveReturnTarget } from '@/service/session/returnAddress'
import { useUserStore } from '@/service/state/userStore'
import { findFirstSignIn } from '@/sign-in/findFirstSignIn'
import { readWeixinCode, takeBindingMark } from '@/sign-in/leaveForWeixin'

/** Loads the page again without what WeChat put into its address. */
function clearSignInParams() {
  const address = new URL(location.href)
  address.searchParams.delete('code')
  address.searchParams.delete('state')
  location.replace(address)
}

/** In WeChat's browser: completes what the user had left for WeChat's authorisation page for. */
export function useWeixinReturn() {
  const router = useRouter()
  const user = useUserStore()
  const confirm = useConfirm()
  /** Stands for a WeChat identity that has no account yet. */
  const weiXinToken = ref('')

  async function signIn(code: string) {
    // a link from somebody else would have the user go on in a stranger's account
    await user.waitForUser()
    if (user.isAuth && !(await askToSwitch())) return declineSignIn()
    const answer = await weixinIdentityLogin({ code, useToken: false, authType: 'mp' }).catch(() => undefined)
    if (answer?.status === 200) {
      const firstSignIn = findFirstSignIn(answer.data)
      if (!firstSignIn) return finishSignIn()
      weiXinToken.value = firstSignIn.weixinUserToken
      return
    }
    keepNotice(createFailureNotice(answer))
    clearSignInParams()
  }

  const askToSwitch = () =>
    confirm('您已经登录，要改用这个微信对应的账号吗？', {
      title: '微信登录',
      label: '改用微信账号',
      cancelLabel: '保持当前账号',
    })

  /** Another site may have sent the user here to sign in. */
  async function finishSignIn() {
    await user.fetchUserInfo({ timeout: 5000 }) // the next page begins as theirs
    const target = resolveReturnTarget('', router)
    clearStoredReturnUrl()
    if (target) return location.replace(target)
    keepNotice({ type: 'positive', message: '微信登录成功' })
    clearSignInParams()
  }

  /** The WeChat identity gets no account, or the user stays in their own: nobody signs in. */
  function declineSignIn() {
    clearStoredReturnUrl()
    clearSignInParams()
  }

  async function bind(code: string) {
    // a link from somebody else would bind their WeChat to this account
    if (!takeBindingMark()) return clearSignInParams()
    const answer = await bindWeixin({ code, authType: 'mp' }).catch((error: Error) => void settle(error))
    const isLost = !answer || answer.status >= 500
    if (isLost) await user.fetchUserInfo() // it may have been a success
    const isBound = isLost ? user.userInfo.isWeixinBound : answer.status === 200
    if (answer && !isBound) return // the client has told why
    keepNotice(
      isBound
        ? { type: 'positive', message: '微信绑定成功' }
        : { type: 'negative', message: `绑定微信失败: ${offlineText}` },
    )
    clearSignInParams()
  }

  onMounted(() => {
    showKeptNotice()
    const [loginCode, bindCode] = [readWeixinCode('login'), readWeixinCode('bind')]
    if (loginCode) void signIn(loginCode)
    if (bindCode) void bind(bindCode)
  })

  return { weiXinToken, finishSignIn, declineSignIn }
}
