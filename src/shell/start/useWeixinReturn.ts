import { onMounted, ref } from 'vue'
import { bindWeixin, weixinIdentityLogin } from '@/service/api/identity'
import { findFirstSignIn } from '@/service/sign-in/findFirstSignIn'
import { isWeixinBrowser, takeBindingMark } from '@/service/sign-in/leaveForWeixin'
import { keepNotice, showKeptNotice } from './noticeAfterReload'

/** Loads the page again without what WeChat put into its address. */
function clearSignInParams() {
  const address = new URL(location.href)
  address.searchParams.delete('code')
  address.searchParams.delete('state')
  location.replace(address)
}

/** In WeChat's browser: completes what the user had left for WeChat's authorisation page for. */
export function useWeixinReturn() {
  /** Stands for a WeChat identity that has no account yet. */
  const weiXinToken = ref('')

  async function signIn(code: string) {
    const answer = await weixinIdentityLogin({ code, useToken: false, authType: 'mp' }).catch(() => undefined)
    if (answer?.status === 200) {
      const firstSignIn = findFirstSignIn(answer.data)
      if (firstSignIn) return void (weiXinToken.value = firstSignIn.weixinUserToken)
      keepNotice({ type: 'positive', message: '微信登录成功' })
    }
    clearSignInParams()
  }

  async function bind(code: string) {
    // a link from somebody else would bind their WeChat to this account
    if (!takeBindingMark()) return clearSignInParams()
    try {
      const { status } = await bindWeixin({ code, authType: 'mp' })
      if (status !== 200) return
      keepNotice({ type: 'positive', message: '微信绑定成功' })
    } catch (error) {
      keepNotice({ type: 'negative', message: `绑定微信失败: ${(error as Error).message}` })
    }
    clearSignInParams()
  }

  onMounted(() => {
    showKeptNotice()
    const query = new URLSearchParams(location.search)
    const code = query.get('code')
    if (!code || !isWeixinBrowser()) return
    if (query.get('state') === 'login') void signIn(code)
    if (query.get('state') === 'bind') void bind(code)
  })

  return { weiXinToken, clearSignInParams }
}
