import { Loading, Notify } from 'quasar'
import { onMounted, onUnmounted, ref } from 'vue'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'

const texts = {
  login: { missing: '请先安装微信应用', noPlugin: '启动微信登录失败', failure: '微信登录失败' },
  bind: { missing: '请先安装微信', noPlugin: '启动微信失败', failure: '绑定微信失败' },
}
const textOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

/** Phone app: has WeChat vouch for the user, once for each tap. `onCode` gets the code that proves it. */
export function useWeixinApp(purpose: keyof typeof texts, onCode: (code: string) => unknown) {
  const { missing, noPlugin, failure } = texts[purpose]
  const isInstalled = ref(true)
  /** Names the authorisation under way. A code that nobody asked for would stand for a stranger's WeChat. */
  let pendingState = ''

  function takeCode(code: string | null | undefined, state: string | null) {
    if (!code || !pendingState || state !== pendingState) return
    pendingState = ''
    onCode(code)
  }

  async function authorize() {
    const fail = (message: string) => Notify.create({ type: 'negative', message })
    const state = (pendingState = purpose === 'bind' ? purpose : `_${Date.now()}`)
    const hideOverlay = Loading.show({ group: 'weixin' }) // until WeChat covers the page
    try {
      const { installed } = await native.weChat.isInstalled()
      if (!installed) return Notify.create({ type: 'warning', message: missing })
    } catch (error) {
      const isMissing = (error as { code?: string }).code === 'UNIMPLEMENTED'
      return fail(isMissing ? noPlugin : `检查微信安装状态失败: ${textOf(error)}`)
    } finally {
      hideOverlay()
    }
    try {
      const { code } = await native.weChat.authorize({ scope: 'snsapi_userinfo', state })
      if (platformFlags.isAndroidNative) takeCode(code, state)
    } catch (error) {
      fail(`${failure}: ${textOf(error)}`)
    }
  }

  if (platformFlags.isIosNative) {
    const checkInstalled = async () => {
      const answer = await native.weChat.isInstalled().catch(() => undefined)
      isInstalled.value = answer?.installed ?? true
    }
    const listeners = [
      // iOS hands the code over by opening an address of the application
      native.app.addListener('appUrlOpen', ({ url }) => {
        const query = new URLSearchParams(url.split(/[?#]/)[1])
        if (url.includes('wx')) takeCode(query.get('code'), query.get('state'))
      }),
      native.app.addListener('appStateChange', ({ isActive }) => void (isActive && checkInstalled())),
    ]
    onMounted(checkInstalled)
    onUnmounted(() => listeners.forEach(async listener => (await listener).remove()))
  }
  return { isInstalled, authorize }
}
