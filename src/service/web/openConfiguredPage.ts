import { Notify } from 'quasar'
import { getPageConfig } from '../api/pages'
import { tellFailure } from '../http/failures'
import { platformFlags } from '../native/platformFlags'
import { openInAppUrl } from './openInAppUrl'

/** Opens a legal text that the platform configures, beside whatever the user is filling in. */
export async function openConfiguredPage(pageKey: string, title: string) {
  if (!platformFlags.isNativeMobile) {
    // browsers show no "data:" address in a window of its own
    const query = new URLSearchParams({ name: title, pageKey })
    return openInAppUrl({ url: `${location.pathname}#/agreement?${query}`, title })
  }
  const answer = await getPageConfig(pageKey).catch(() => undefined)
  if (!answer) return Notify.create({ type: 'negative', message: '加载页面失败' })
  if (answer.status !== 200 || !answer.data.content) return tellFailure(answer, '加载页面失败')
  const url = `data:text/html;charset=utf-8,${encodeURIComponent(answer.data.content)}`
  await openInAppUrl({ url, title }).catch(() => {}) // they have been told
}

export const openUserAgreement = () => openConfiguredPage('protocol-agreement', '用户协议')
export const openPrivacyPolicy = () => openConfiguredPage('protocol-privacy', '隐私政策')
