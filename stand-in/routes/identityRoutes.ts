/*
 * Signs people in by WeChat identity or phone number and joins the two to accounts. A first
 * request trades its code for a proof; if no account fits, the reply carries a new proof token,
 * which the next request sends back to log in or register. Handlers that use readProof delete the
 * proof themselves, and only after the steps that may fail, so that the token still works for a
 * second try.
 */
import type * as api from '../../src/service/api/identity.ts'
import { useSmsCode } from '../model/codes.ts'
import type { Db } from '../db.ts'
import { checkPassword, findByPhone, register } from '../model/people.ts'
import { issueProof, readProof, takeProof } from '../model/proofs.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'
import type { Account, Proof } from '../seed/accounts.ts'
import { grantTokens } from '../sessions.ts'

/**
 * Accounts without a WeChat identity are skipped before their openId is read.
 */
const findByWeixin = ({ accounts }: Db, weixin: Proof['weixin']) =>
  accounts.find(account => account.weixin && account.weixin.openId === weixin?.openId)

/** A WeChat identity belongs to one account: it leaves the one that had it. */
function bindWeixin(db: Db, account: Account, weixin: Proof['weixin']) {
  // The old link has to go first. If the account already had this identity, the two lines remove
  // it and set it again; in the other order the search could find the account itself and delete
  // what was just bound.
  delete findByWeixin(db, weixin)?.weixin
  account.weixin = weixin
}

export const identityRoutes: Routes = {
  'GET /oauth/weixin/mp-authorize-url': endpoint<typeof api.getWeixinMpAuthorizeUrl>(
    ({ query, site, url }) => {
      // Refuses return addresses that aren't the platform's own before the query is passed on to
      // the authorize page.
      if (!site.isOwn(query.get('redirectUri') ?? '')) throw new ApiError(400, '返回地址不属于本平台')
      return { authorizeUrl: `${url.protocol}//${site.domain}/weixin/authorize?${query}` }
    },
  ),
  'POST /oauth/weixin/identity-login': endpoint<typeof api.weixinIdentityLogin>(({ db, body, signIn }) => {
    const { weixin } = takeProof(db, body.code, 'weixin')
    const account = findByWeixin(db, weixin)
    if (account) return signIn(account, body.useToken)
    return { data: { isFirstLogin: true, weixinUserToken: issueProof(db, { weixin }) } }
  }),
  'POST /oauth/weixin/first-login': endpoint<typeof api.weixinFirstLogin>(({ db, body, signIn }) => {
    const { weixin } = readProof(db, body.weixinUserToken, 'weixin')
    // A wrong password ends the request here, before the binding and the deletion, so the token
    // can be used again.
    const account = checkPassword(db, body.userName, body.password)
    bindWeixin(db, account, weixin)
    delete db.proofs[body.weixinUserToken]
    return signIn(account, body.useToken)
  }),
  'POST /oauth/weixin/first-login-phone': endpoint<typeof api.weixinFirstLoginPhone>(
    ({ db, body, signIn }) => {
      const { weixin } = readProof(db, body.weixinUserToken, 'weixin')
      let account: Account | undefined
      // The body comes in two forms: with a token that proves the number, or with a number and an
      // SMS code to be checked now.
      if ('token' in body) {
        const { phoneNumber } = takeProof(db, body.token, 'phoneNumber')
        account = findByPhone(db, phoneNumber)
        if (!account) {
          // The new proof holds identity and number together, so identity-register gets both from
          // one token.
          const weixinUserToken = issueProof(db, { weixin, phoneNumber })
          return { data: { isFirstLogin: true, weixinUserToken, phoneNumber } }
        }
      } else {
        const { phoneNumber, code, UserType } = body
        // Must precede the next line, which would otherwise register an account for a number that
        // nobody has confirmed.
        useSmsCode(db, phoneNumber, code)
        account = findByPhone(db, phoneNumber) ?? register(db, UserType, { phoneNumber })
      }
      bindWeixin(db, account, weixin)
      delete db.proofs[body.weixinUserToken]
      return signIn(account, body.useToken)
    },
  ),
  'POST /oauth/weixin/identity-register': endpoint<typeof api.weixinIdentityRegister>(({ db, body }) => {
    // The number is read from the proof, so the body can't put another in its place.
    const { weixin, phoneNumber } = readProof(db, body.token, 'weixin')
    const account = findByPhone(db, phoneNumber) ?? register(db, body.userType, { phoneNumber })
    bindWeixin(db, account, weixin)
    delete db.proofs[body.token]
    return grantTokens(db, account.id)
  }),
  'POST /oauth/weixin/bind': endpoint<typeof api.bindWeixin>(({ db, body, user }) =>
    bindWeixin(db, user, takeProof(db, body.code, 'weixin').weixin),
  ),
  'POST /oauth/weixin/unbind': ({ user }) => void delete user.weixin,

  'POST /oauth/phonenumber/identity-login': endpoint<typeof api.phoneNumberIdentityLogin>(({ db, body }) => {
    const { phoneNumber } = takeProof(db, body.token, 'phoneNumber')
    const account = findByPhone(db, phoneNumber)
    // A known number gets its tokens at once; an unknown one gets a new proof for
    // identity-register.
    return account ? grantTokens(db, account.id) : { phoneNumber, token: issueProof(db, { phoneNumber }) }
  }),
  'POST /oauth/phonenumber/identity-register': endpoint<typeof api.phoneNumberIdentityRegister>(
    ({ db, body }) => {
      const { phoneNumber } = readProof(db, body.token, 'phoneNumber')
      // Searches once more, because an account with this number may have come into being since the
      // proof was issued; a second one isn't made.
      const account = findByPhone(db, phoneNumber) ?? register(db, body.userType, { phoneNumber })
      delete db.proofs[body.token]
      return grantTokens(db, account.id)
    },
  ),
}
