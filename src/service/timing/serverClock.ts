import { shallowRef } from 'vue'
import { getAppTimestamp } from '../api/app'

/** As it was measured last. Until then the device's clock has to be believed. */
const lastOffset = shallowRef(0)

/**
 * What has to be added to the device's clock to get the server's, in ms. The server's answer counts for the middle of
 * the request. Undefined when it can't be learnt.
 */
export async function measureClockOffset() {
  const sentAt = Date.now()
  const answer = await getAppTimestamp().catch(() => undefined)
  const timestamp = answer?.status === 200 && answer.data?.timestamp
  if (!timestamp) return
  return (lastOffset.value = timestamp - (sentAt + Date.now()) / 2)
}

/** The server's time in ms, as far as it is known. The session measures it anew whenever the page comes into sight. */
export const getServerNow = () => Date.now() + lastOffset.value

/**
 * A countdown that belongs to one screen or store, which stops it when it goes. It also serves to wait for a start.
 * Hidden pages slow their timers down, so it reads the clock each time.
 */
export function createCountdown() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stopCountdown = () => clearTimeout(timer)

  /**
   * Reports the whole seconds until `endsAt`, now and each time that they change, 0 last. `endsAt` is in ms on the
   * device's clock: a time of the server's minus the offset. Takes the place of what was running.
   */
  function startCountdown(endsAt: number, report: (seconds: number) => void) {
    stopCountdown()
    const restMs = Math.max(0, endsAt - Date.now())
    const seconds = Math.ceil(restMs / 1000)
    if (seconds) timer = setTimeout(startCountdown, restMs - (seconds - 1) * 1000, endsAt, report)
    report(seconds) // which may stop it
  }
  return { startCountdown, stopCountdown }
}
