/*
 * Walks a browser through the application's screens, person by person, and reports the named
 * routes that none of the addresses reached. Four walks for each person, every one in its own
 * browser context, take their entries from one shared list. An entry is opened through the
 * application's own router, then its taps follow, and each step waits until requests and drawing
 * have come to rest before `look` gets the page. The route names come from the running
 * application, so a new named screen shows up in the result until an entry leads to it.
 */
import type { Page, Request } from 'playwright'
import type { App } from 'vue'
import type { Router } from 'vue-router'
import { desktop, phone, visit } from './visit.ts'

const term = 'bookId=12&semesterId=51'
/** Screens by who sees them, and the buttons that are tapped there, one after the other. */
const screens: Record<string, [address: string, ...taps: string[]][]> = {
  '': [
    ['/index'],
    ['/vizudive'],
    ['/press/3'],
    ['/organization'],
    ['/organization/details/1'],
    ['/tenantlist'],
    ['/home/group/4?groupName=书'],
    ['/page/old'],
    ['/vizuDive/details/12'],
    ['/about'],
    ['/agreement?name=服务协议&pageKey=protocol-agreement'],
    ['/shelf'],
    ['/shelf', '密码登录'],
    ['/shelf', '点击这里'],
  ],
  lin: [
    ['/personal'],
    ['/personal/baseinfo'],
    ['/personal/editbaseinfo'],
    ['/personal/changePassword'],
    ['/account/verifyOldPhone'],
    ['/account/changePhone'],
    ['/setting'],
    ['/closeAccount'],
    ['/personal/helpCenter'],
    ['/personal/feedback'],
    ['/personal/mybooks'],
    ['/personal/myfavbooks'],
    ['/personal/myerrata'],
    ['/personal/mynotification'],
    ['/personal/classnotification/12/201'],
    ['/personal/myreport'],
    ['/personal/studyreport?bookId=12'],
    ['/code'],
    ['/reader/12/read/1231'],
    ['/reader/12/read/1231', '作业'],
    ['/reader/12/read/1222', '去完成'],
    ['/reader/12/read/1232'],
    ['/reader/12/read/1232', '入栈先移动指针再写入，出栈先取值再移动指针'],
    ['/reader/12/resource'],
    ['/reader/12/work'],
    ['/reader/12/work', '去完成'],
    ['/reader/12/code'],
    ['/reader/12/code', '去完成'],
    ['/reader/12/discuss'],
    ['/reader/12/discuss', '点名册该用顺序表还是单链表？'],
    ['/reader/12/exam'],
    ['/reader/12/exam', '去完成'],
    ['/reader/12/notebook'],
    ['/reader/12/notebook', '思维导图'],
    ['/reader/12/notebook', '编辑'],
    ['/reader/12/bookreport'],
    ['/reader/12/classroom'],
    ['/reader/12/classreport/1'],
    ['/reader/12/activelist/顺序表/1'],
  ],
  wang: [
    ['/personal/teacherbook'],
    ['/personal/myapplied'],
    ['/personal/myroom/12'],
    ['/personal/myroom/12', '教材设置'],
    ['/personal/myroomdetails/12/51/class'],
    ['/personal/myroomdetails/12/51/notice'],
    ['/personal/myroomdetails/12/51/notice', '查看'],
    ['/personal/myroomdetails/12/51/notice', '发通知'],
    ['/personal/myroomdetails/12/51/room'],
    ['/personal/myroomdetails/12/51/room', '新建班级'],
    ['/room/roomdetails/201/1?semesterId=51'],
    ['/room/roomdetails/201/1?semesterId=51', '编辑学号'],
    ['/room/roomreport/201?bookId=12'],
    ['/room/studentreport/201/21?bookId=12'],
    ['/applybook/24'],
    ['/previewppt/1?state=prev&name=顺序表'],
    ['/classppt/1?state=class'],
    ['/class/list/1'],
    ['/report/list/1?name=顺序表&roomName=软件工程1班'],
    ['/class/report/700?classroomId=1&roomId=201&type=question'],
    [`/rollcall?${term}`],
    [`/rollcall?${term}`, '软件工程1班', '开始点名'],
    [`/rollcall?${term}`, '软件工程1班', '开始点名', '指定点名'],
    [`/attendance?${term}`],
    [`/attendance?${term}`, '软件工程1班', '开始签到'],
    [`/attendance/detail?${term}&id=500`],
    [`/activityrecord?${term}`],
    [`/Groups?${term}`],
    [`/group/detail/505?${term}`],
    [`/group/detail/505?${term}`, '查看详情'],
    [`/classquiz?${term}`],
    [`/classquiz?${term}`, '选择题'],
    [`/teachingvote?${term}`],
    ['/prepare/12/read/1232'],
    ['/prepare/12/resource'],
    ['/prepare/12/work'],
    ['/prepare/12/work', '2人待批'],
    ['/prepare/12/work', '2人待批', '批阅'],
    ['/prepare/12/code'],
    ['/prepare/12/discuss'],
    ['/prepare/12/exam'],
    ['/prepare/12/exam', '0人待批'],
    ['/prepare/12/notebook'],
    ['/prepare/12/roomreport?semesterId=51'],
  ],
  chen: [['/personal/assistantbook']],
  xu: [['/personal/certification']],
  zhao: [
    ['/admin'],
    ['/admin/teacherCert'],
    ['/admin/teacherCert/501'],
    ['/admin/revision'],
    ['/admin/revision/1000'],
    ['/admin/lectureNotes'],
    ['/admin/lectureNotes/2000'],
    ['/admin/publishReview'],
    ['/admin/publishReview/3000'],
  ],
}

/** Goes on within the application. Tells the screen's name, and those of all that there are. */
async function open(page: Page, address: string) {
  // A reload can resolve before the application has mounted, and `__vue_app__` exists only after
  // that.
  await page.locator('#q-app > *').first().waitFor({ state: 'attached' }) // it may have loaded anew
  return page.evaluate(async address => {
    const { $router } = (document.querySelector('#q-app') as unknown as { __vue_app__: App }).__vue_app__
      .config.globalProperties as { $router: Router }
    // The push settles after guards and lazily loaded components. If a guard sends the person
    // elsewhere, the route where they ended up counts as seen, not the one in the address.
    await $router.push(address)
    const screens = $router.getRoutes().filter(({ redirect, components }) => !redirect && components)
    return { name: $router.currentRoute.value.name, names: screens.flatMap(({ name }) => name ?? []) }
  }, address)
}

/** Words that fade in, and an editor that can't be written into yet. */
const LOADING = '.q-inner-loading, .tox-statusbar__wordcount:empty'

/** The returned function resolves when a page has got all that it has asked for, and shows it. */
function watchWork(page: Page) {
  const pending = new Set<Request>()
  const end = (request: Request) => pending.delete(request)
  page.on('request', request => pending.add(request))
  page.on('requestfinished', end).on('requestfailed', end)
  const whenDrawn = () =>
    page.evaluate(
      quietMs =>
        new Promise<void>(resolve => {
          // This first timer ends the wait on a page that doesn't change at all. Each change in
          // the nodes starts it again: after a single one at 60 ms, the promise resolves at about
          // 160 ms.
          let timer = setTimeout(resolve, quietMs)
          new MutationObserver(() => {
            clearTimeout(timer)
            timer = setTimeout(resolve, quietMs)
          }).observe(document, { childList: true, subtree: true })
        }),
      100,
    )
  return async () => {
    // Quiet comes before the check, since a tap may need a moment to send its request. If one is
    // still open, or a loading sign is there, another quiet spell follows, in which the answer can
    // be drawn. Nothing here limits the rounds.
    do await whenDrawn()
    while (pending.size > 0 || (await page.locator(LOADING).count()))
  }
}

interface Walk {
  device: 'phone' | 'desktop'
  prepare?: (page: Page) => unknown
  /** Called with each screen once it is quiet. */
  look: (page: Page, screen: string) => Promise<unknown>
}

/** Opens all screens, each as somebody who may see it. Returns the names of those that it hasn't met. */
export async function walkThrough({ device, prepare, look }: Walk) {
  // Gets all route names again at each screen, so the ones already met can be taken out only at
  // the end.
  const unseen = new Set<unknown>()
  const seen = new Set<unknown>()

  async function walk(as: string, waiting: [string, ...string[]][]) {
    const [options, entry] = device === 'phone' ? [phone, '/m/index.html'] : [desktop, '/index.html']
    const page = await visit(`${entry}#/about`, {
      as,
      device: { ...options, reducedMotion: 'reduce' },
      prepare,
    })
    const settle = watchWork(page)
    await settle()
    // `shift` takes an entry with no await in between, so no two walks get the same one. A walk
    // that finds the list empty just closes.
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const [address, ...taps] = next
      const { name, names } = await open(page, address)
      names.forEach(one => unseen.add(one))
      seen.add(name)
      await settle()
      for (const words of taps) {
        // The same words may stand in several elements, some of them hidden, and a click on more
        // than one match would throw.
        await page.getByText(words, { exact: true }).filter({ visible: true }).first().click()
        await settle()
      }
      // The name reads, for example, "wang /prepare/12/work > 2人待批 > 批阅". `look` isn't called
      // between taps: a state on the way needs an entry of its own.
      await look(page, `${as} ${next.join(' > ')}`)
      // Taps can leave a dialog open or a choice made, which a mere change of route might carry
      // into the next screen.
      if (taps.length) await page.reload()
    }
    await page.context().close()
  }
  // One person after the other, since `visit` signs in at the one server that all pages share. The
  // guest's list stands first, before this function has signed anybody in.
  for (const [as, addresses] of Object.entries(screens)) {
    // A copy, because the walks empty it and the table has to serve the next call too.
    const waiting = [...addresses]
    await Promise.all(Array.from({ length: 4 }, () => walk(as, waiting)))
  }
  seen.forEach(name => unseen.delete(name))
  return [...unseen]
}
