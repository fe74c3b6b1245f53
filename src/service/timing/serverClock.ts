import { shallowRef } from 'vue'
import { getAppTimestamp } from '../api/app'

/** After a failure the next question comes so much later. */
const RETRY_MS = 4000

/** When the page began, by the device's clock. It leaps when that clock is set, and when the device has slept. */
const getOrigin = () => Date.now() - performance.now()
const isSteady = (origin: number) => Math.abs(getOrigin() - origin) < 1000

/** What the device's clock lacks to the server's, in ms. It holds as long as the page's origin stays where it was. */
const measured = shallowRef({ offset: 0, origin: NaN })

/** Whether it is certain what time it is. Until then nothing ends for others. */
export const isTimeKnown = () => isSteady(measured.value.origin)

/** The server's answer counts for the middle of the request. */
async function measure() {
  const [origin, sentAt] = [getOrigin(), Date.now()]
  const answer = await getAppTimestamp().catch(() => undefined)
  const timestamp = answer?.status === 200 && answer.data?.timestamp
  if (timestamp && isSteady(origin))
    measured.value = { offset: timestamp - (sentAt + Date.now()) / 2, origin: getOrigin() }
}

let measuring: Promise<void> | undefined
/** Resolves when the time is known, or can't be learnt just now. */
export async function syncTime() {
  if (isTimeKnown()) return
  measuring ??= measure().finally(() => {
    const forget = () => (measuring = undefined)
    if (isTimeKnown()) forget()
    else setTimeout(forget, RETRY_MS)
  })
  await measuring
}

/** The server's time in ms. Where it isn't known this has it measured, and goes by the device's clock meanwhile. */
export function getServerNow() {
  void syncTime()
  return Date.now() + measured.value.offset
}

/**
 * A countdown that belongs to one screen or store, which stops it when it goes. It also serves to wait for a start.
 * Hidden pages slow their timers down, so it reads the clock each time.
 */
export function createCountdown() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stopCountdown = () => clearTimeout(timer)

  /**
   * Reports the whole seconds until `endsAt`, a moment of the server's in ms, now and each time that they change. At 0 it
   * looks again each second until the time is known. Takes the place of what was running.
   */
  function startCountdown(endsAt: number, report: (seconds: number) => void) {
    stopCountdown()
    const restMs = Math.max(0, endsAt - getServerNow())
    const seconds = Math.ceil(restMs / 1000)
    if (seconds || !isTimeKnown())
      timer = setTimeout(startCountdown, restMs - (seconds - 1) * 1000, endsAt, report)
    report(seconds) // which may stop it
  }
  return { startCountdown, stopCountdown }
}
