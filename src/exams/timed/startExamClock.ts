import { createCountdown, getServerNow, syncTime } from '@/service/timing/serverClock'

const ASK_MS = 60_000
/** Once the time is up. What is handed in soon after the end still counts, so there is no minute to lose. */
const ASK_AT_END_MS = 5000

/**
 * The clock of a timed exam. It counts to a moment, so a page that has slept gives no extra time. Only the platform ends the
 * exam: it is asked every minute, and as soon as the count is up. Returns the way to stop.
 */
export function startExamClock(
  /** Left by now; nothing for an exam without a limit. */
  seconds: number | undefined,
  {
    ask,
    show,
    end,
  }: {
    /** Gets the seconds that are left by the platform, nothing when it can't say. */
    ask: () => Promise<number | undefined>
    show: (seconds: number) => void
    /** Time is up. Called again until the clock is stopped. */
    end: () => Promise<void>
  },
) {
  const { startCountdown, stopCountdown } = createCountdown()
  let timer: ReturnType<typeof setTimeout> | undefined
  let isUp = seconds !== undefined && seconds <= 0
  let isStopped = false

  async function count(from: number) {
    await syncTime() // else the count would leap once the time is known
    if (isStopped) return
    isUp = false
    startCountdown(getServerNow() + from * 1000, left => {
      show(Math.max(0, left - 1)) // the second that has begun is gone
      if (left) return
      stopCountdown()
      isUp = true
      void askRest()
    })
  }
  async function askRest() {
    clearTimeout(timer)
    const rest = await ask()
    if (isStopped) return
    if (seconds !== undefined && rest !== undefined) {
      if (rest > 0) await count(rest)
      else {
        stopCountdown()
        show(0)
        isUp = true
        await end()
      }
    }
    clearTimeout(timer)
    if (!isStopped) timer = setTimeout(askRest, isUp ? ASK_AT_END_MS : ASK_MS)
  }

  if (seconds !== undefined && !isUp) void count(seconds)
  void askRest()
  addEventListener('online', askRest) // time may have run out without a network
  return () => {
    isStopped = true
    removeEventListener('online', askRest)
    stopCountdown()
    clearTimeout(timer)
  }
}
