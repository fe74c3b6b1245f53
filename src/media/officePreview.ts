import { readTime } from '@/service/timing/platformTime'
import { getServerNow } from '@/service/timing/serverClock'
import { loadScriptOnce } from '@/service/web/loadScriptOnce'
import { settings } from '@/service/settings'

/** What the preview service gives for a session. Lifetimes are in ms. */
interface PreviewToken {
  token: string
  timeout: number
}
interface PreviewOptions {
  mount: HTMLElement
  url: string
  /** "simple" has no tools. */
  mode: 'simple'
  /** Asked when a token runs out. */
  refreshToken: () => Promise<PreviewToken>
  onHyperLinkOpen?: (link: { linkUrl: string }) => boolean
}
interface PreviewInstance {
  setToken: (token: PreviewToken) => void
  ready?: () => Promise<unknown>
  destroy: () => void
}
interface PreviewService {
  config: (options: PreviewOptions) => PreviewInstance
}

const SAFETY_MS = 180_000
const SHORTEST_MS = 10_000

/** How long a token may be used: a little less than it lives. */
export const getTokenTimeout = (expiresAt: string) =>
  Math.max(SHORTEST_MS, readTime(expiresAt) - SAFETY_MS - getServerNow())

/**
 * Draws a document into `container`. `getToken` is asked at once and whenever a token runs out; a link in the document
 * is told to `onLink` and opens nothing by itself. Rejects when the service can't be had.
 */
export async function openOfficePreview({
  container,
  url,
  getToken,
  onLink,
}: {
  container: HTMLElement
  url: string
  getToken: () => Promise<PreviewToken>
  onLink?: (url: string) => void
}) {
  await loadScriptOnce(settings.officePreviewScript)
  const service = (globalThis as { officePreview?: PreviewService }).officePreview
  if (!service) throw new Error('文档预览服务不可用')
  const instance = service.config({
    mount: container,
    url,
    mode: 'simple',
    refreshToken: getToken,
    ...(onLink && {
      onHyperLinkOpen({ linkUrl }) {
        onLink(linkUrl)
        return false
      },
    }),
  })
  try {
    instance.setToken(await getToken())
    await instance.ready?.()
  } catch (error) {
    instance.destroy()
    throw error
  }
  return { close: () => instance.destroy() }
}
