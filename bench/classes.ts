/**
 * What teachers open for large classes: the report of 300 students, and a roster of 1000, scrolled to its end.
 * `npx tsx bench/classes.ts`: production build, this machine's speed.
 */
import { chromium, type Page } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import type { RoomStudent } from '../src/service/api/rooms.ts'
import type { RoomStudyReport } from '../src/service/api/studyReports.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'

const range = (length: number) => Array.from({ length }, (_, n) => n + 1)

buildWhenChanged()
const platform = await startStandIn()
platform.signIn('wang')
const browser = await chromium.launch(launchOptions)
console.table({
  'Report of 300 after its answer, ms': { measured: await measureReport(), goal: 150 },
  'Longest task while 1000 are scrolled, ms': { measured: await measureRoster(), goal: 50 },
})
await browser.close()
await platform.close()

async function openPage(path: string) {
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
  await page.goto(`${platform.origin}/index.html#${path}`)
  return page
}

/** From the answer until the last row is painted. */
async function measureReport() {
  const counts = {
    textCount: 3,
    videoCount: 1,
    fileCount: 2,
    codeCount: 4,
    postCount: 1,
    workCount: 2,
    examCount: 1,
  }
  const report: RoomStudyReport = {
    bookName: '数据结构与算法基础',
    bookCoverKey: '',
    roomName: '大班',
    roomCode: '820416',
    items: range(300).map(studentId => ({
      ...counts,
      studentId,
      studentNickName: `学生${studentId}`,
      studentSchoolNo: String(20_260_000 + studentId),
      studyTime: 60 * studentId,
      readingProgress: studentId % 101,
      noteCount: 5,
      workScore: 81,
      examScore: 77,
      totalScore: 80,
    })),
  }
  const page = await openPage('/prepare/12/roomreport?semesterId=51')
  await page.getByText('林小满').waitFor()
  platform.answer('/room/report/bystudent', report)
  const [ms] = await Promise.all([
    page.evaluate(
      () =>
        new Promise<number>(resolve => {
          let answeredAt = 0
          const { send } = XMLHttpRequest.prototype
          XMLHttpRequest.prototype.send = function (body) {
            this.addEventListener('readystatechange', () => {
              if (this.readyState === 4 && this.responseURL.includes('bystudent'))
                answeredAt = performance.now()
            })
            send.call(this, body)
          }
          new MutationObserver(() => {
            if (document.querySelectorAll('tbody tr').length < 300) return
            requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - answeredAt)))
          }).observe(document.body, { childList: true, subtree: true })
        }),
    ),
    page.getByRole('button', { name: '学号' }).click(),
  ])
  await page.close()
  return Math.round(ms)
}

async function measureRoster() {
  for (const number of range(10)) {
    const items = range(100).map((n): RoomStudent => {
      const userId = 10_000 + 100 * number + n
      return {
        userId,
        userNickName: `学生${userId}`,
        userSchoolNo: String(userId),
        userPhoneNumber: '138****0021',
      }
    })
    const students = { items, hasNextPage: number < 10, totalPages: 10, totalCount: 1000 }
    platform.answer('/room/student/list', { students })
  }
  const page = await openPage('/room/roomdetails/201/2?semesterId=51')
  await page.getByText('学生10200').waitFor()
  await watchTasks(page)
  while ((await page.locator('tbody tr').count()) < 1000) await page.mouse.wheel(0, 2000)
  await page.waitForTimeout(500)
  const longest = await page.evaluate(() => Math.max(0, ...(window as unknown as { tasks: number[] }).tasks))
  await page.close()
  return Math.round(longest)
}

/** The browser reports what takes longer than 50 ms. */
function watchTasks(page: Page) {
  return page.evaluate(() => {
    const tasks: number[] = []
    Object.assign(window, { tasks })
    new PerformanceObserver(list => tasks.push(...list.getEntries().map(one => one.duration))).observe({
      type: 'longtask',
    })
  })
}
