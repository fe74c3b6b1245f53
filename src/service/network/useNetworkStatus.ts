/*
 * Combines two sources: the platform's events set `isOnline` and start or settle the polling,
 * while the polls count failures until the dialog is due. A change from offline to online reloads
 * the page unless a hold prevents it; then only the dialog goes.
 */
import { Dialog } from 'quasar'
import { onMounted, onUnmounted, ref, watch } from 'vue'
import { native } from '../native/native'
import { isNetworkReloadSuppressed } from './networkReload'

const CHECK_EVERY_MS = 2000
/**
 * 30 checks, one every 2 s, make the minute.
 */
const FAILURES_BEFORE_DIALOG = 30

/** Watches the connection for the whole application: after a minute without one it offers to reload the page. */
export function useNetworkStatus() {
  const isOnline = ref(true)
  let poll: ReturnType<typeof setInterval> | undefined
  let failures = 0
  let tip: ReturnType<typeof Dialog.create> | undefined

  const stopPoll = () => clearInterval(poll)
  function startPoll() {
    // One interval at a time. The failures stay, so a repeated offline event doesn't begin the
    // minute anew.
    stopPoll()
    poll = setInterval(check, CHECK_EVERY_MS)
  }
  async function check() {
    // A status that can't be read counts neither as a failure nor as a connection.
    const status = await native.network.getStatus().catch(() => undefined)
    if (status?.connected) settle()
    else if (status && ++failures === FAILURES_BEFORE_DIALOG) {
      stopPoll()
      tip = Dialog.create({
        title: '提示',
        message: '当前设备无网络或网络较差。',
        position: 'bottom',
        ok: { label: '重新加载' },
      }).onOk(() => location.reload())
    }
  }
  function settle() {
    stopPoll()
    failures = 0
    tip?.hide()
  }

  // Runs on changes only: a start with a network leaves the initial `true` as it is and so doesn't
  // reload.
  watch(isOnline, isBack => {
    if (isBack && !isNetworkReloadSuppressed()) location.reload()
  })

  let listener: ReturnType<typeof native.network.addListener> | undefined
  onMounted(() => {
    native.network.getStatus().then(
      ({ connected }) => (isOnline.value = connected),
      () => {},
    )
    // Also covers a start without a network, when no change may be reported; the first connected
    // check ends it.
    startPoll()
    listener = native.network.addListener('networkStatusChange', ({ connected }) => {
      isOnline.value = connected
      if (connected) settle()
      else startPoll()
    })
  })
  onUnmounted(async () => {
    stopPoll()
    // Registration may still be under way, so its promise is awaited before the listener can be
    // removed.
    await (await listener)?.remove()
  })

  return { isOnline }
}
