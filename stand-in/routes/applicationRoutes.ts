/*
 * Handles teachers' applications for certification and for books, and serves the lists their forms
 * need. A person may apply before having an account session: findApplicant settles who applies,
 * addApplication records the certification request, and signIn then answers with a session. An
 * invitation code leads to a book, for which applyForBook files the request. Someone already
 * signed in gets an empty object instead of a new session.
 */
import type * as api from '../../src/service/api/applications.ts'
import type * as bookstore from '../../src/service/api/bookstore.ts'
import {
  addApplication,
  applyForBook,
  checkBookApplication,
  describeInvite,
  findApplicant,
  findInvite,
  getAuthStatus,
} from '../model/applications.ts'
import { findBook } from '../model/books.ts'
import { findByPhone } from '../model/people.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'
import { PROVINCES } from '../seed/places.ts'

/** What teachers apply for, and what the form for it offers. */
export const applicationRoutes: Routes = {
  'GET /teacher/authstatus': endpoint<typeof api.getTeacherAuthStatus>(({ db, user }) =>
    getAuthStatus(db, user),
  ),
  'GET /teacher/presses': ({ db }) => ({
    presses: db.presses.map(({ id, name }) => ({ tenantId: id, name })),
  }),
  'POST /teacher/exclusivelinkauth': endpoint<typeof api.authTeacherExclusiveLink>(call => {
    const { db, visitor, body, signIn } = call
    // The applicant must be settled first, since both the application and the sign-in below refer
    // to that person.
    const applicant = findApplicant(call, body)
    addApplication(db, applicant, body)
    return visitor ? {} : signIn(applicant, !!body.useToken)
  }),
  'GET /teacher/exclusivelinkinfo/:code': endpoint<typeof api.getTeacherExclusiveLinkInfo>(
    ({ db, params }) => {
      const link = db.exclusiveLinks.find(({ code }) => code === params.code)
      if (!link) throw new ApiError(400, '专属链接无效')
      return link
    },
  ),

  'GET /teacher/bookinviteinfo/:code': endpoint<typeof api.getTeacherBookInviteInfo>(
    ({ db, params, visitor }) => describeInvite(db, params.code, visitor),
  ),
  'POST /teacher/bookinviteapply': endpoint<typeof api.applyTeacherBookInvite>(call => {
    const { db, visitor, body, signIn } = call
    const { bookId } = findInvite(db, body.inviteQrKey)
    // A confirmed user needs no new certification, so only the book request is filed.
    if (visitor?.isConfirmed) {
      applyForBook(db, visitor, bookId, body.memo)
      return {}
    }
    // Runs before findApplicant and addApplication, so a refused book request leaves neither an
    // applicant nor a certification request behind. Without a session, the person is looked up by
    // the phone number given.
    checkBookApplication(db, visitor ?? findByPhone(db, body.phoneNumber), bookId, body.memo)
    const applicant = findApplicant(call, body)
    addApplication(db, applicant, body as api.CertificationRequest)
    applyForBook(db, applicant, bookId, body.memo)
    return visitor ? {} : signIn(applicant, !!body.useToken)
  }),
  'POST /teacher/applybook': endpoint<typeof api.applyTeacherBook>(({ db, user, body }) => {
    // Both conditions must hold: a teacher awaiting confirmation is refused just like a user of
    // another type.
    if (user.userType !== 'teacher' || !user.isConfirmed) throw new ApiError(400, '仅认证教师可以申请。')
    applyForBook(db, user, findBook(db, body.bookId).id, body.memo)
  }),

  'GET /school/search': endpoint<typeof bookstore.searchSchool>(({ db, query }) =>
    db.schools.filter(({ name }) => name.includes(query.get('name') ?? '')).map(({ name }) => ({ name })),
  ),
  'GET /school/info': endpoint<typeof bookstore.getSchoolInfo>(({ db, query }) => {
    // The name must match exactly here, whereas the search above accepts any part of it. An
    // unknown school gives an empty object, not an error, so the form can carry on.
    const school = db.schools.find(({ name }) => name === query.get('name'))
    return school ? { address: school.address, proviceName: school.province, cityName: school.city } : {}
  }),
  'GET /province/list': endpoint<typeof bookstore.getProvinceList>(() => PROVINCES),
}
