import { renewToken } from './renewToken'
import { useTokenRecord } from './useTokenRecord'

const MARGIN_S = 120
const DAY_MS = 86_400_000

/** The one pending refresh, whoever started it. */
let tokenTimerHandle: ReturnType<typeof setTimeout> | undefined

const clearTokenTimer = () => clearTimeout(tokenTimerHandle)

/** Renews the token shortly before it expires, in `expires` seconds from now. */
function startTokenTimer({ expires = -1 }) {
  clearTokenTimer()
  if (expires >= MARGIN_S) waitForRefresh((expires - MARGIN_S) * 1000)
}

function waitForRefresh(restMs: number) {
  // browsers fire a timer of more than 24.8 days at once
  const waitMs = Math.min(restMs, DAY_MS)
  tokenTimerHandle = setTimeout(() => (restMs > waitMs ? waitForRefresh(restMs - waitMs) : refresh()), waitMs)
}

/** Where this fails, the next call finds the session expired and renews it. */
async function refresh() {
  if (await renewToken().catch(() => false)) await resumeTokenTimer()
}

async function resumeTokenTimer() {
  const { date, expiresIn } = await useTokenRecord().getToken()
  if (date && expiresIn) startTokenTimer({ expires: expiresIn + (date - Date.now()) / 1000 })
}

export const useTokenTimer = () => ({ startTokenTimer, resumeTokenTimer, clearTokenTimer })
