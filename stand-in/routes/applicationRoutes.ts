import type * as api from '../../src/service/api/applications.ts'
import type * as bookstore from '../../src/service/api/bookstore.ts'
import { addApplication, applyForBook, checkRequest, getAuthStatus } from '../model/applications.ts'
import { endpoint, type Routes } from '../route.ts'
import { PROVINCES } from '../seed/places.ts'

/** What teachers apply for, and what the form for it offers. */
export const applicationRoutes: Routes = {
  'GET /teacher/authstatus': endpoint<typeof api.getTeacherAuthStatus>(({ db, user }) =>
    getAuthStatus(db, user),
  ),
  'GET /teacher/presses': ({ db }) => ({
    presses: db.presses.map(({ id, name }) => ({ tenantId: id, name })),
  }),
  'POST /teacher/exclusivelinkauth': endpoint<typeof api.authTeacherExclusiveLink>(({ db, user, body }) => {
    checkRequest(body)
    addApplication(db, user, body)
    return {}
  }),
  'POST /teacher/applybook': endpoint<typeof api.applyTeacherBook>(({ db, user, body }) =>
    applyForBook(db, user, body.bookId, body.memo),
  ),

  'GET /school/search': endpoint<typeof bookstore.searchSchool>(({ db, query }) =>
    db.schools.filter(({ name }) => name.includes(query.get('name') ?? '')).map(({ name }) => ({ name })),
  ),
  'GET /school/info': endpoint<typeof bookstore.getSchoolInfo>(({ db, query }) => {
    const school = db.schools.find(({ name }) => name === query.get('name'))
    return school ? { address: school.address, proviceName: school.province, cityName: school.city } : {}
  }),
  'GET /province/list': endpoint<typeof bookstore.getProvinceList>(() => PROVINCES),
}
