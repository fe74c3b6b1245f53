/*
 * Answers the app's general questions: its release, the server's clock, the current tenant,
 * configured pages, feedback and QR pictures. Most answers are read straight from db or site;
 * feedback is the one thing stored, and the QR code is drawn per request.
 */
import QRCode from 'qrcode'
import type * as app from '../../src/service/api/app.ts'
import type * as pages from '../../src/service/api/pages.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'

export const appRoutes: Routes = {
  'GET /app/version': endpoint<typeof app.getAppVersion>(({ db }) => db.appRelease),
  'GET /app/timestamp': endpoint<typeof app.getAppTimestamp>(() => ({ timestamp: Date.now() })),
  'POST /app/device': endpoint<typeof app.registerAppDevice>(({ db }) => ({ isGuest: db.isGuestWelcome })),

  'GET /tenant/info': endpoint<typeof app.getTenantInfo>(
    ({ site }) => site.tenant ?? { id: 100, identifier: '', name: 'Zentova云教材', isRoot: true },
  ),
  'GET /tenant/list': endpoint<typeof app.getTenantList>(({ db }) => db.tenants),
  'GET /page/config': endpoint<typeof pages.getPageConfig>(({ db, query }) => ({
    content: db.pages[query.get('name') ?? ''],
  })),
  'GET /page/customerservicemobile': endpoint<typeof pages.getCustomerServicePage>(({ db }) => ({
    content: db.pages['customer-service'],
  })),
  'POST /feedback/create': endpoint<typeof pages.createFeedback>(({ db, user, body }) => {
    // An empty message is refused before storing. In the stored record userId comes last, so one
    // sent in the body can't replace the caller's.
    if (!body.content) throw new ApiError(400, '请输入反馈内容')
    db.feedbacks.push({ ...body, userId: user.id })
  }),
  'GET /qrcode': async ({ query }) => {
    // The library throws on empty text, so a missing or empty text is drawn as a single space.
    const picture = await QRCode.toString(query.get('text') || ' ', { type: 'svg', margin: 1 })
    return new Response(picture, { headers: { 'content-type': 'image/svg+xml' } })
  },
}
