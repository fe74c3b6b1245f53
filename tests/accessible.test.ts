import { readFileSync } from 'node:fs'
import type { AxeResults } from 'axe-core'
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import type { App } from 'vue'
import type { Router } from 'vue-router'
import { desktop, phone, server, visit } from './setup/visit.ts'

const axe = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/** Screens by who sees them, and what is tapped open there, one after the other. */
const term = 'bookId=12&semesterId=51'
const screens: Record<string, (string | [address: string, ...taps: string[]])[]> = {
  '': [
    '/index',
    '/vizudive',
    '/press/3',
    '/organization',
    '/organization/details/1',
    '/tenantlist',
    '/home/group/4?groupName=书',
    '/page/old',
    '/vizuDive/details/12',
    '/about',
    '/agreement?name=服务协议&pageKey=protocol-agreement',
    ['/shelf'],
  ],
  lin: [
    '/personal',
    '/personal/baseinfo',
    '/personal/editbaseinfo',
    '/personal/changePassword',
    '/account/verifyOldPhone',
    '/account/changePhone',
    '/setting',
    '/closeAccount',
    '/personal/helpCenter',
    '/personal/feedback',
    '/personal/mybooks',
    '/personal/myfavbooks',
    '/personal/myerrata',
    '/personal/mynotification',
    '/personal/classnotification/12/201',
    '/personal/myreport',
    '/personal/studyreport?bookId=12',
    '/code',
    '/reader/12/read/1231',
    '/reader/12/read/1232',
    '/reader/12/resource',
    '/reader/12/work',
    ['/reader/12/work', '去完成'],
    ['/reader/12/discuss', '查阅'],
    ['/reader/12/code', '去完成'],
    ['/reader/12/notebook', '思维导图'],
    ['/reader/12/notebook', '编辑'],
    '/reader/12/code',
    '/reader/12/discuss',
    '/reader/12/exam',
    '/reader/12/notebook',
    '/reader/12/bookreport',
    '/reader/12/classroom',
    '/reader/12/classreport',
    '/reader/12/activelist',
    '/previewppt/1',
  ],
  wang: [
    '/personal/teacherbook',
    '/personal/myapplied',
    '/personal/myroom/12',
    '/personal/myroomdetails/12/51/class',
    '/personal/myroomdetails/12/51/notice',
    '/personal/myroomdetails/12/51/room',
    '/room/roomdetails/201/1?semesterId=51',
    '/room/roomreport/201?bookId=12',
    '/room/studentreport/201/21?bookId=12',
    '/applybook/24',
    '/classppt/1?state=class',
    '/class/list/51',
    '/report/list/51',
    '/class/report/1',
    `/rollcall?${term}`,
    `/attendance?${term}`,
    `/attendance/detail?${term}&id=500`,
    `/activityrecord?${term}`,
    `/Groups?${term}`,
    `/group/detail/505?${term}`,
    `/classquiz?${term}`,
    `/teachingvote?${term}`,
    '/prepare/12/read/1232',
    '/prepare/12/resource',
    '/prepare/12/work',
    ['/prepare/12/work', '批阅'],
    ['/prepare/12/work', '批阅', '批阅'],
    ['/prepare/12/exam', '批阅'],
    ['/personal/myroomdetails/12/51/notice', '发通知'],
    ['/personal/myroomdetails/12/51/room', '新建班级'],
    ['/personal/myroom/12', '教材设置'],
    [`/rollcall?${term}`, '指定点名'],
    '/prepare/12/code',
    '/prepare/12/discuss',
    '/prepare/12/exam',
    '/prepare/12/notebook',
    '/prepare/12/roomreport?semesterId=51',
  ],
  chen: ['/personal/assistantbook'],
  xu: ['/personal/certification'],
  zhao: [
    '/admin',
    '/admin/teacherCert',
    '/admin/teacherCert/501',
    '/admin/revision',
    '/admin/revision/1000',
    '/admin/lectureNotes',
    '/admin/lectureNotes/2000',
    '/admin/publishReview',
    '/admin/publishReview/3000',
  ],
}

const getRouter = (page: Page) =>
  page.evaluateHandle(
    () =>
      (document.querySelector('#q-app') as unknown as { __vue_app__: App }).__vue_app__.config
        .globalProperties.$router as Router,
  )

async function scan(page: Page, name: string) {
  const { violations } = await page.evaluate(() =>
    (window as unknown as { axe: { run: (where: unknown, options: object) => Promise<AxeResults> } }).axe.run(
      { exclude: [['iframe']] },
      {
        resultTypes: ['violations'],
        iframes: false,
        rules: {
          'meta-viewport': { enabled: false }, // the page's own controls change the size of words
          // heads of pages stand between the bar and the main part, and lists of links have no names
          region: { enabled: false },
          'landmark-unique': { enabled: false },
          'landmark-no-duplicate-banner': { enabled: false },
        },
      },
    ),
  )
  return violations.flatMap(({ id, nodes }) =>
    nodes.map(
      ({ target, html }) =>
        `${name}: ${id}: ${target.join(' ')} ${process.env.LONG ? html.slice(0, 200) : ''}`,
    ),
  )
}

test.each([
  { device: 'phone', options: phone },
  { device: 'desktop', options: desktop },
])(
  'every screen can be used by keyboard and by ear on a $device',
  async ({ options }) => {
    const faults: string[] = []
    const visited = new Set<string>()
    const all = new Set<string>()
    for (const [as, addresses] of Object.entries(screens)) {
      if (as) server.signIn(as)
      const waiting = [...addresses]
      const work = async () => {
        for (let one = waiting.shift(); one; one = waiting.shift()) {
          const [address, ...taps] = [one].flat() as [string, ...string[]]
          const page = await visit(`${options === phone ? '/m' : ''}/index.html#${address}`, {
            ...options,
            prepare: page => page.addInitScript(axe),
          })
          await page.waitForLoadState('networkidle')
          const router = await getRouter(page)
          const [name, names] = await router.evaluate(
            ({ currentRoute, getRoutes }) =>
              [
                String(currentRoute.value.name),
                getRoutes().flatMap(({ name, redirect }) => (name && !redirect ? String(name) : [])),
              ] as const,
          )
          names.forEach(one => all.add(one))
          visited.add(name)
          for (const tap of taps) {
            await page
              .getByRole('button', { name: tap })
              .first()
              .click({ timeout: 5000 })
              .catch(() => faults.push(`${address}: no ${tap}`))
            await page.waitForTimeout(1500)
          }
          faults.push(...(await scan(page, [address, ...taps].join(' > ') + ` (${name})`)))
          await page.context().close()
        }
      }
      await Promise.all([work(), work(), work(), work()])
    }
    console.log([...all].filter(one => !visited.has(one)))
    expect(faults).toEqual([])
  },
  600_000,
)
