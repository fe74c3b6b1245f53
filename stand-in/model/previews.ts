import { toTimeText } from './dates.ts'

const LIFE_MS = 30 * 60_000

/** A session with the service that draws documents. */
export const grantPreview = () => ({
  accessToken: `preview-${crypto.randomUUID()}`,
  refreshToken: `renew-${crypto.randomUUID()}`,
  accessTokenExpiredTime: toTimeText(Date.now() + LIFE_MS),
})
