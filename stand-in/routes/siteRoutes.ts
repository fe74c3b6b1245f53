/*
 * Supplies the settings script, captcha tickets, the sign-in hand-over, the WeChat page and the
 * intake of crash reports. The two routes that lead a browser on to an address from the query
 * first ask site.isOwn about it and refuse foreign ones. Codes from the WeChat page are proofs
 * issued into db.
 */
import { issueCaptchaTicket } from '../model/codes.ts'
import { issueProof } from '../model/proofs.ts'
import { ApiError, type Call, type Routes } from '../route.ts'
import { findUser } from '../sessions.ts'
import { weixinPage } from '../weixinPage.ts'

/** "+08:00": that of the times which the platform writes. */
function getOffset() {
  // getTimezoneOffset counts from local time to UTC, so its sign is turned: eight hours ahead it
  // returns -480, which becomes 480 and "+08:00".
  const minutes = -new Date().getTimezoneOffset()
  // Hours and minutes are taken from the absolute value, since rounding down a negative number
  // would go one hour too far: -210 gives 3 and 30, so "-03:30".
  const [hours, rest] = [Math.floor(Math.abs(minutes) / 60), Math.abs(minutes) % 60]
  return `${minutes < 0 ? '-' : '+'}${String(hours).padStart(2, '0')}:${String(rest).padStart(2, '0')}`
}

function settingsScript({ db, site, url }: Call) {
  const mainSiteOrigin = `${url.protocol}//${site.domain}`
  const origins = { mainSiteOrigin, platformDomain: site.domain, adminApiOrigin: mainSiteOrigin }
  // The stored settings come last and so replace a computed value of the same name.
  const settings = { ...origins, platformOffset: getOffset(), ...db.settings }
  const headers = { 'content-type': 'text/javascript' }
  return new Response(`window.appSettings = ${JSON.stringify(settings)}`, { headers })
}

/** What lies beside the API on every host of the platform. */
export const siteRoutes: Routes = {
  'GET /settings.js': settingsScript,
  'GET /m/settings.js': settingsScript,
  'POST /captcha/pass': ({ db }) => issueCaptchaTicket(db),
  /** Here the browser of the phone app takes over the app's sign-in. */
  'GET /auth': ({ db, query, site, signIn }) => {
    const target = query.get('returnUrl') ?? ''
    // Checked before the sign-in, so a refused address leaves the session untouched.
    if (!site.isOwn(target)) throw new ApiError(400, '返回地址不属于本平台')
    const user = findUser(db, query.get('token') ?? '')
    // A token that belongs to nobody still leads to the redirect, just without a sign-in.
    if (user) signIn(user, false)
    return Response.redirect(target)
  },
  /** WeChat's page, where somebody lets the platform know who he is. */
  'GET /weixin/authorize': ({ db, query, site }) => {
    if (!site.isOwn(query.get('redirectUri') ?? '')) throw new ApiError(400, '返回地址不属于本平台')
    const people = db.accounts.flatMap(({ weixin }) => weixin ?? [])
    // flatMap has built a new array, so the extra person is offered on the page without being
    // added to the accounts. The openId is new at each visit.
    people.push({ openId: crypto.randomUUID(), nickName: '新的微信用户' })
    return weixinPage(
      people.map(weixin => {
        // A separate URL is built for each person because each carries a proof of its own. Other
        // parameters of the address are kept.
        const target = new URL(query.get('redirectUri')!)
        target.searchParams.set('code', issueProof(db, { weixin }))
        target.searchParams.set('state', query.get('state') ?? '')
        return { name: weixin.nickName, address: target.href }
      }),
    )
  },
  'POST /api/:project/envelope/': ({ db, body }) => {
    // Newest first and at most 20: the twenty-first report pushes out the oldest.
    db.crashReports = [String(body), ...db.crashReports].slice(0, 20)
  },
}
