import type { CertificationRequest } from '@/service/api/applications'
import type { Id } from '@/service/http/apiTypes'
import { toList, toNumber } from '@/service/http/readForms'

export interface CourseRow {
  key: number
  name: string
  /** null while the field is empty. */
  students: number | null
}
let rows = 0
export const createCourse = (name = '', students = 1): CourseRow => ({ key: ++rows, name, students })

/** What a teacher fills in to be certified. The photo stays with its uploader. */
export const createForm = () => ({
  name: '',
  phoneNumber: '',
  smsCode: '',
  email: '',
  school: '',
  faculty: '',
  title: '',
  duty: '',
  categoryIds: '',
  hierarchy: '',
  domain: '',
  specialty: '',
  province: '',
  city: '',
  address: '',
  zipcode: '',
  courses: [createCourse()],
  tenantIds: [] as Id[],
})
export type ApplicationForm = ReturnType<typeof createForm>

/** Never taken from an earlier application: each is proved or chosen anew. */
const ALWAYS_NEW = ['phoneNumber', 'smsCode', 'tenantIds']

/** What the form takes over from an earlier application. Some records hold the word "string" where nothing was given. */
export function readApplication({ courses, ...texts }: Partial<CertificationRequest>) {
  const names = Object.keys(createForm()).filter(name => !ALWAYS_NEW.includes(name))
  const known = names
    .map(name => [name, texts[name as keyof typeof texts]])
    .filter(([, text]) => typeof text === 'string' && text && text !== 'string')
  const filledIn: Partial<ApplicationForm> = Object.fromEntries(known)
  const rows = toList<{ name: string; students: number }>(courses)
  if (rows.length) filledIn.courses = rows.map(({ name, students }) => createCourse(name, toNumber(students)))
  return filledIn
}

/** The application as it is sent. */
export const buildRequest = (form: ApplicationForm, certificate: string) => ({
  ...form,
  zipcode: form.zipcode || null,
  courses: form.courses.map(({ name, students }) => ({ name, students: students ?? 0 })),
  certificate,
})

/** The publishers to choose from. The list comes bare or under one of several names, and so does what it says. */
export function readPresses(answer: unknown) {
  return toList<Record<string, Id | undefined>>(answer, 'list', 'presses').flatMap(press => {
    const value = press.tenantId ?? press.id ?? press.pressId ?? ''
    const label = press.name ?? press.pressName ?? press.shortName ?? press.title ?? value
    return value === '' ? [] : [{ value, label: String(label) }]
  })
}
