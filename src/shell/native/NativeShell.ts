import { Notify } from 'quasar'
import { defineComponent, onMounted, onUnmounted } from 'vue'
import { useRouter } from 'vue-router'
import { initOneKeyLogin } from '@/service/native/initOneKeyLogin'
import { native } from '@/service/native/native'
import { syncDeviceRegistration } from '@/service/native/syncDeviceRegistration'
import { useStatusBar } from '@/service/nav/statusBar'
import { closeWhatLiesOnTop } from '@/service/nav/useBackToClose'
import { checkAppVersion } from './checkAppVersion'

/** What the phone app needs beside the page: its version, its device, its back button. */
export default defineComponent(() => {
  const router = useRouter()
  const { useStatusBarColor } = useStatusBar()
  const isHome = () => router.currentRoute.value.name === 'Index'
  let lastPressAt = 0

  /** On the store home it closes what lies on top; then two presses close the app. Elsewhere it does nothing. */
  function onBackButton() {
    if (!isHome() || closeWhatLiesOnTop()) return
    if (Date.now() - lastPressAt < 2000) return void native.app.exitApp()
    lastPressAt = Date.now()
    setTimeout(() => {
      if (isHome()) Notify.create({ type: 'positive', message: '再按一次退出应用', timeout: 600 })
    }, 300)
  }

  onMounted(async () => {
    await initOneKeyLogin()
    void syncDeviceRegistration()
    void checkAppVersion()
    await native.app.addListener('backButton', onBackButton)
    await native.app.addListener('appStateChange', ({ isActive }) => {
      if (isActive && isHome()) useStatusBarColor('Index', false)
    })
  })
  onUnmounted(() => native.app.removeAllListeners())
  return () => null
})
