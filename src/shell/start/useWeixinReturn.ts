import { onMounted, ref } from 'vue'
import { bindWeixin, weixinIdentityLogin } from '@/service/api/identity'
import type { ApiErrorBody } from '@/service/http/apiTypes'
import { createErrorNotice } from '@/service/http/showErrorNotice'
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
  const query = new URLSearchParams(location.search)
  const code = isWeixinBrowser() ? query.get('code') : null
  const isSigningIn = !!code && query.get('state') === 'login'
  /** Stands for a WeChat identity that has no account yet. */
  const weiXinToken = ref('')

  async function signIn(code: string) {
    const answer = await weixinIdentityLogin({ code, useToken: false, authType: 'mp' }).catch(() => undefined)
    if (answer?.status === 200) {
      const firstSignIn = findFirstSignIn(answer.data)
      if (firstSignIn) return void (weiXinToken.value = firstSignIn.weixinUserToken)
      keepNotice({ type: 'positive', message: '微信登录成功' })
    } else if (answer) {
      const notice = createErrorNotice(answer.data as ApiErrorBody)
      if (notice) keepNotice(notice)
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
    if (isSigningIn) void signIn(code)
    else if (code && query.get('state') === 'bind') void bind(code)
  })

  return { isSigningIn, weiXinToken, clearSignInParams }
}
