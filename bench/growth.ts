/**
 * Whether screens stay quick while a college grows: each with a few things, then with ten times as many.
 * `npx tsx bench/growth.ts [part of a name]`: production build, a processor four times slower than this machine's.
 */
import { chromium, devices, type Page } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import type { Db } from '../stand-in/db.ts'
import { findPaper } from '../stand-in/model/papers.ts'
import { findTask } from '../stand-in/model/tasks.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'
import { measureBlocking } from './measureBlocking.ts'

interface Screen {
  name: string
  as: 'lin' | 'wang'
  address: string
  size: number
  isDesktop?: boolean
  fill(db: Db, count: number): unknown
  /** On the way there; not measured. */
  prepare?(page: Page): Promise<unknown>
  /** Resolves once one sees what was asked for. */
  show(page: Page): Promise<unknown>
  /** What else is to be quick. */
  use?(page: Page): Promise<unknown>
  leave?(page: Page): Promise<unknown>
}

const times = <Thing>(count: number, make: (n: number) => Thing) =>
  Array.from({ length: count }, (_, n) => make(n))
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const write = (text: string) => ({ html: `<p>${text}</p>`, raw: text })
const formula = (n: number) => `<span class="math-tex">\\(\\sum_{i=1}^{${n}} i^2\\)</span>`
async function scrollOn(page: Page) {
  for (let n = 0; n < 15; n++) {
    await page.mouse.wheel(0, 2500)
    await page.waitForTimeout(100)
  }
}

function enrol(db: Db, count: number) {
  const student = db.accounts.find(({ userName }) => userName === 'student21')!
  const students = times(count, n => ({
    ...student,
    id: 10_000 + n,
    userName: `s${n}`,
    nickName: `学生${n}`,
  }))
  db.accounts.push(...students)
  return students.map(({ id }) => id)
}

const screens: Screen[] = [
  {
    name: '指定点名, students',
    as: 'wang',
    address: '/rollcall?bookId=12&semesterId=51',
    size: 120,
    fill: (db, count) => (db.rooms.find(({ id }) => id === 201)!.studentIds = enrol(db, count)),
    async prepare(page) {
      await page.getByText('软件工程1班', { exact: true }).click()
      await button(page, '开始点名').click()
      await button(page, '指定点名').waitFor()
    },
    async show(page) {
      await button(page, '指定点名').click()
      await page.locator('.q-dialog').getByText('学生0').first().waitFor()
    },
    use: page => page.locator('.q-dialog').getByText('学生1').first().click(),
  },
  {
    name: '思维导图, topics',
    as: 'lin',
    address: '/reader/12/notebook',
    size: 200,
    isDesktop: true,
    fill(db, count) {
      const topics = (some: number, children: object[] = []) =>
        times(some, n => ({ data: { text: `第${n}条：线性表里每个元素都有自己的位置` }, children }))
      const raw = JSON.stringify({
        root: { data: { text: '复习' }, children: topics(20, topics(count / 20)) },
      })
      db.mindMaps.push({ id: 99, userId: 5, bookId: 12, raw, noteIds: '[]' })
    },
    prepare: page => button(page, '思维导图').waitFor(),
    async show(page) {
      await button(page, '思维导图').click()
      await page.locator('.smm-node').first().waitFor()
    },
    async use(page) {
      await page.locator('.smm-node').first().click()
      await page.keyboard.press('Tab')
      await page.locator('.smm-node-edit-wrap').waitFor()
    },
  },
  {
    name: '笔记本, notes',
    as: 'lin',
    address: '/reader/12/read/1231',
    size: 200,
    fill(db, count) {
      const note = db.notes.find(({ userId }) => userId === 5)!
      db.notes.push(...times(count, n => ({ ...note, id: 10_000 + n, body: `第${n}条笔记` })))
    },
    async show(page) {
      await page.evaluate(() => (location.hash = '#/reader/12/notebook'))
      await page.getByText('条笔记').first().waitFor()
    },
    use: scrollOn,
  },
  {
    name: '分组任务, groups',
    as: 'wang',
    address: '/activityrecord?bookId=12&semesterId=51',
    size: 150,
    fill(db, count) {
      const task = db.activities.find(({ id }) => id === 509)!
      const ids = enrol(db, count)
      task.groups = ids.map((id, n) => ({ id: 10_000 + n, roomId: 201, name: `第${n}组`, memberIds: [id] }))
    },
    async show(page) {
      await page.evaluate(() => (location.hash = '#/group/detail/509?bookId=12&semesterId=51'))
      await page.getByText('第0组').first().waitFor()
    },
    use: scrollOn,
  },
  {
    name: '课件, decks',
    as: 'wang',
    address: '/activityrecord?bookId=12&semesterId=51',
    size: 40,
    fill(db, count) {
      const deck = db.coursewares[0]!
      db.coursewares.push(...times(count, n => ({ ...deck, id: 10_000 + n, name: `第${n}份课件` })))
    },
    async show(page) {
      await page.evaluate(() => (location.hash = '#/personal/myroomdetails/12/51/class'))
      await page.getByText('份课件').first().waitFor()
    },
    use: scrollOn,
  },
  {
    name: '试卷, questions',
    as: 'lin',
    address: '/reader/12/work',
    size: 20,
    fill(db, count) {
      const questions = times(count, n => ({
        questionId: n + 1,
        questionType: '单选题',
        title: write(`已知${formula(n)}，下列说法正确的是？`),
        questionOptions: [...'ABCD'].map((code, id) => ({
          id,
          code,
          content: write(`它等于${formula(n + id)}`),
          isAnswer: !id,
        })),
        score: 1,
      }))
      const paper = findPaper(db, findTask(db, 123202).attributes!.resourceid)
      paper.questionGroups = [{ id: 1, name: '全部题目', questions }]
    },
    prepare: page => page.getByText('3.2课后练习').first().click(),
    async show(page) {
      await button(page, '去完成').first().click()
      await page.locator('.question').first().waitFor()
    },
    async use(page) {
      await page.getByRole('radio').first().click()
      await button(page, '提交').click()
      await page.getByText('我的答案').first().waitFor()
    },
    leave: page => page.locator('.task-drawer').getByRole('button', { name: '关闭' }).click(),
  },
  {
    name: '导航, tasks',
    as: 'wang',
    address: '/reader/12/read/1231',
    size: 150,
    fill(db, count) {
      const task = db.tasks.find(({ taskType }) => taskType === 'file')!
      db.tasks.push(...times(count, n => ({ ...task, id: 900_000 + n, name: `第${n}份资料` })))
    },
    prepare: page => page.locator('#text-wrap p').first().waitFor(),
    async show(page) {
      await button(page, '导航').click()
      await page.locator('.q-dialog').getByText('栈与队列').first().waitFor()
    },
  },
]

buildWhenChanged()
const platform = await startStandIn()
const browser = await chromium.launch(launchOptions)

async function measure(screen: Screen, count: number) {
  platform.reset()
  screen.fill(platform.db, count)
  platform.signIn(screen.as)
  const context = await browser.newContext(
    screen.isDesktop ? { viewport: { width: 1440, height: 900 } } : devices['Pixel 5'],
  )
  const page = await context.newPage()
  await page.goto(`${platform.origin}/index.html#${screen.address}`)
  await screen.prepare?.(page)
  await page.waitForTimeout(1500)
  const devTools = await context.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await devTools.send('Performance.enable')

  let shownMs = 0
  const showing = await measureBlocking(page, async () => {
    const startedAt = Date.now()
    await screen.show(page)
    shownMs = Date.now() - startedAt
  })
  const using = await measureBlocking(page, async () => screen.use?.(page))
  await screen.leave?.(page)
  await page.waitForTimeout(1000)
  await devTools.send('HeapProfiler.collectGarbage')
  const { metrics } = await devTools.send('Performance.getMetrics')
  await context.close()
  return {
    'first sight, ms': shownMs,
    'longest block, ms': Math.round(showing),
    'in use, ms': Math.round(using),
    'elements that stay': metrics.find(({ name }) => name === 'Nodes')!.value,
  }
}

const [part = ''] = process.argv.slice(2)
for (const screen of screens.filter(({ name }) => name.includes(part))) {
  const few = await measure(screen, screen.size)
  const many = await measure(screen, screen.size * 10)
  console.log(screen.name)
  console.table(
    Object.fromEntries(
      (Object.keys(few) as (keyof typeof few)[]).map(what => [
        what,
        {
          [screen.size]: few[what],
          [screen.size * 10]: many[what],
          ratio: few[what] ? Number((many[what] / few[what]).toFixed(1)) : '',
        },
      ]),
    ),
  )
}
await browser.close()
await platform.close()
