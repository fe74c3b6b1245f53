/*
 * Runs through all the screens while the server gives its answers in other forms, and collects
 * whatever looks wrong. For each path with an entry in forms the answer is reshaped, and then
 * empty lists are taken out of it. walkThrough calls prepare for a page and look for a screen.
 * Errors, nonsense in the text and endless loading all end up in one list, which must be empty at
 * the end.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { walkThrough } from './setup/allScreens.ts'
import { server } from './setup/visit.ts'

type Fields = Record<string, unknown>
type List = Fields[]
/**
 * The parameter is never so that functions with different answer types fit into one table; the
 * caller has to cast.
 */
type Form = (answer: never) => unknown

/**
 * Fields without an entry in names keep theirs: with { id: 'roomId' }, { id: 1, code: 2 } becomes
 * { roomId: 1, code: 2 }.
 */
const rename = (fields: Fields, names: Record<string, string>) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [names[name] ?? name, value]))
const omit = (fields: Fields, ...names: string[]) =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => !names.includes(name)))
/**
 * Turns gestureCode into GestureCode; only the first letter changes.
 */
const toPascal = (fields: Fields) =>
  Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name[0]!.toUpperCase() + name.slice(1), value]),
  )
/** The entries of a page, changed. */
const each =
  (change: (item: Fields) => Fields) =>
  ({ items, ...page }: { items: List }) => ({ ...page, items: items.map(change) })

const SLIDE_CODES: Record<string, number> = { code: 3, exam: 4, post: 6, question: 10, vote: 11 }
/**
 * A type without a code in the table stays as it is, so exam becomes 4 and an unlisted one keeps
 * its word.
 */
const toCode = (item: Fields) => ({ ...item, type: SLIDE_CODES[String(item.type)] ?? item.type })

/** Another form that the platform has for the answers of a path. Lists that are empty are left out everywhere. */
const forms: Record<string, Form> = {
  '/room/list': (rooms: List) => rooms.map(room => ({ ...room, studentCount: 'null' })),
  '/room/student/list': ({ students }: { students: Fields }) => students,
  '/semester/listbybook': each(term => ({ ...omit(term, 'roomCount'), studentCount: '32' })),
  '/roomnotification/list': (page: Fields) => omit(page, 'currentPage'),
  '/book/tasks': (groups: { items: List }[]) =>
    groups.map(
      each(({ attributes, resourceId, ...item }) => ({
        ...item,
        attributes: JSON.parse(String(attributes ?? null)) as unknown,
        resourceid: resourceId,
        snapshot: 'null',
        score: item.score ?? '',
      })),
    ),
  '/article/details': (article: Fields) => ({
    ...article,
    templateCustomVars: JSON.parse(String(article.templateCustomVars || 'null')) as unknown,
  }),
  '/classroom/report': (report: Fields) => ({ ...report, id: undefined }),
  '/book/contents': (book: Fields) => ({ ...book, demoTeacherRooms: {} }),
  '/task/summary': each(row => ({ ...row, videoCompletePercent: '' })),
  '/task/hasscore': (checks: List) => checks.map(check => ({ ...check, taskId: String(check.taskId) })),
  '/activity/listbyclassroom': each(toCode),
  '/activity/listavailable': each(toCode),
  '/classroom/getjoineddays': () => '',
  '/courseware/list': () => '',
  '/category/tree': () => ({}),
  '/my/report': (report: Fields) => omit(report, 'studentId'),
  '/teaching/list': ({ items }: { items: List }) =>
    items.map(({ rooms = [], ...item }) => ({
      ...item,
      status: String(item.status).toLowerCase(),
      rooms: (rooms as List).map(room => rename(room, { id: 'roomId', name: 'roomName' })),
    })),
  '/teaching/initiatorlist': (people: List) => ({
    data: people.map(person => rename(person, { teacherName: 'name' })),
  }),
  '/teaching/attendance/code': ({ attendanceType, gestureCode, ...code }: Fields) => ({
    ...omit(code, 'attendanceMode'),
    ...toPascal({ attendanceType, gestureCode }),
  }),
  '/teaching/attendance/list': each(attendance => omit(attendance, 'startTime')),
  '/teaching/teamtask/result': ({ files = [], ...result }: { files?: List }) => ({
    ...result,
    files: files.map(file => rename(file, { name: 'resourceName', fileExt: 'extension', url: 'fileUrl' })),
  }),
  '/province/list': (provinces: List) => provinces.map(province => ({ ...province, cities: [] })),
}

function leaveOutEmpty(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(leaveOutEmpty)
  if (!value || typeof value !== 'object') return value
  // Drops fields, not entries: { items: [], total: 0 } becomes { total: 0 }, while an empty list
  // directly inside another list stays, so that positions don't shift. Null, zero and empty
  // strings are kept.
  const fields = Object.entries(value).filter(([, field]) => !(Array.isArray(field) && !field.length))
  return Object.fromEntries(fields.map(([name, field]) => [name, leaveOutEmpty(field)]))
}
function speakOtherwise(path: string, answer: unknown) {
  // The keys of forms are in lower case, so a path is found however it is written.
  const form = forms[path.toLowerCase()]
  const said = form ? form(answer as never) : answer
  // An answer that is itself an empty list has no field to be left out of, so it becomes null.
  return Array.isArray(said) && !said.length ? null : leaveOutEmpty(said)
}

/**
 * Traces of values or markup that reached the reader unhandled. The word null counts only when it
 * stands alone, not as part of a longer word.
 */
const NONSENSE = /undefined|NaN|\bnull\b|\[object Object\]|<\/?(p|br|span|img|div)\b|&(lt|gt|nbsp|amp);/
const LOADING = '.state .q-spinner, .list-status .q-spinner, .q-skeleton:not(.editor-skeleton), .q-loading'

async function findFaults(page: Page) {
  const text = await page.locator('body').innerText()
  // Passes at once if nothing visible is loading, and otherwise waits up to five seconds. The
  // failure is turned into a fault below, so the walk goes on to the next screen.
  const isLoading = page
    .locator(LOADING)
    .filter({ visible: true })
    .first()
    .waitFor({ state: 'hidden', timeout: 5000 })
  return [
    ...text.split('\n').filter(line => NONSENSE.test(line)),
    ...(await isLoading.then(
      () => [],
      () => ['loads for ever'],
    )),
  ]
}

test('every screen understands an answer in whichever form it comes', async () => {
  server.speakOtherwise(speakOtherwise)
  const faults: string[] = []
  // Errors come at any time, also between screens, so they are reported as coming after the screen
  // looked at last.
  let latest = ''
  const prepare = (page: Page) =>
    page
      .on('pageerror', error => faults.push(`after ${latest}: ${error.message}`))
      .on('console', message => {
        // Takes only messages that begin with the name of an error, such as TypeError; other
        // output is let through.
        if (/^\w*Error\b/.test(message.text())) faults.push(`after ${latest}: ${message.text()}`)
      })
  const look = async (page: Page, screen: string) => {
    latest = screen
    faults.push(...(await findFaults(page)).map(fault => `${screen}: ${fault}`))
  }
  await walkThrough({ device: 'phone', prepare, look })
  // Compared with an empty list and not by its length, so a failure prints all faults at once.
  expect(faults).toEqual([])
}, 300_000)
