/*
 * Tests the notice dialog in a real browser against a test server, from writing and publishing to
 * what students see. Most cases open the dialog through `open` or `writeNew`, act on it as a user
 * would, and then compare the page, the callback spies and the notices in the server's database.
 * `hold` delays an answer until the test releases it, and `fail` spoils one, which is how slow
 * uploads, lost answers and an ended session are played through. Cases that reopen the dialog
 * unmount it or end its page first.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { RouteLocationNormalized } from 'vue-router'
import { closeTopmost } from '@/service/nav/useBackToClose'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { writeTime } from '@/service/timing/platformTime'
import '@/sign-in/openLoginDialog'
import { endPage } from '../../tests/setup/endPage'
import { hold, onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import '../../tests/setup/pageLibraries'
import CreateNotice from './CreateNotice.vue'

/**
 * The ended class stands last, so `slice(0, 2)` gives just the two running ones.
 */
const rooms = [
  { id: 201, name: '软件工程1班' },
  { id: 202, name: '软件工程2班' },
  { id: 200, name: '软件工程1班（上届）', isEnded: true },
]
/**
 * Without `exact`, a name would also match longer ones that contain it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const close = () => page.getByRole('dialog').getByRole('button', { name: '关闭', exact: true }).click()
const title = () => page.getByLabelText('标题')

/**
 * `props` is spread last, so a case can replace the defaults, the room list included. The spies
 * come back with the app so that a case can count the calls.
 */
async function open(as: string, props: Record<string, unknown> = {}) {
  const [onCreateClose, onSuccess, onFailure] = [vi.fn(), vi.fn(), vi.fn()]
  const { app } = await openScreen(CreateNotice, {
    as,
    at: '/personal/myroomdetails/12/51/notice',
    props: {
      isShowCreate: true,
      semesterId: 51,
      roomList: rooms,
      onCreateClose,
      onSuccess,
      onFailure,
      ...props,
    },
  })
  return { app, onCreateClose, onSuccess, onFailure }
}

/**
 * The editor's text lives in the document of an iframe, out of reach of the page's locators. The
 * iframe must exist by then, which `writeText` waits for.
 */
const getText = () => document.querySelector('iframe')!.contentDocument!.body
async function writeText(text: string) {
  // The iframe alone isn't enough: while the skeleton shows, the editor isn't ready for keys.
  const isReady = () => !!document.querySelector('iframe') && !document.querySelector('.editor-skeleton')
  await expect.poll(isReady, { timeout: 20_000 }).toBe(true)
  getText().focus()
  await userEvent.keyboard(text)
}
/** Fills the form for a new notice to the second class. */
async function writeNew(name: string) {
  const dialog = await open('wang')
  await title().fill(name)
  await page.getByText('软件工程2班').click()
  await writeText('请带好电脑。')
  return dialog
}
/**
 * The callback gets the name as an argument instead of closing over it, as do the other calls that
 * need a value of the test.
 */
const findNotices = (name: string) =>
  onServer(({ db }, name) => db.notices.filter(notice => notice.name === name), name)

test('a notice with a picture and a file reaches the students of the chosen class', async () => {
  const { app, onCreateClose, onSuccess } = await writeNew('实验课')
  const clipboardData = new DataTransfer()
  clipboardData.items.add(new File([new Uint8Array(100)], '图.png', { type: 'image/png' }))
  // The upload is held back so that the notice is published while its picture is still on the way.
  // The request to publish has to wait for it, or the body would lack the uploaded address checked
  // below.
  const letPictureArrive = await hold('/server/upload')
  const paste = new ClipboardEvent('paste', { bubbles: true, cancelable: true, clipboardData })
  getText().lastElementChild!.dispatchEvent(paste)
  await expect.poll(() => getText().querySelector('img')).toBeTruthy()
  // The refused file stands in the middle on purpose: the one before it is kept, the one after it
  // isn't taken any more.
  await userEvent.upload(document.querySelector<HTMLInputElement>('.notice-frame input[type=file]')!, [
    new File(['1,2'], '座位.txt'),
    new File(['1,2'], '程序.exe'),
    new File(['1,2'], '名单.txt'),
  ])
  await expect.element(page.getByText('不支持的文件类型：.exe。')).toBeVisible()
  await expect.element(page.getByText('名单.txt')).not.toBeInTheDocument()
  await button('发布').click()
  await letPictureArrive()
  await expect.element(page.getByText('通知已发布')).toBeVisible()
  expect(onCreateClose).toHaveBeenCalledOnce()

  const [notice] = await findNotices('实验课')
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith({ roomNotificationId: notice!.id })
  expect(notice).toMatchObject({ roomIds: [202], isAllRooms: false, isPublished: true })
  // The picture must point to the uploaded file, not to data embedded in the text.
  expect(notice!.body).toMatch(/^<p>请带好电脑。.*<img src="http:[^"]+\/uploads\/\w+\.png"/)
  app.unmount()
  await open('student31', { roomNotificationId: notice!.id, readOnly: true })
  await expect.element(page.getByText('请带好电脑。')).toBeVisible()
  await expect.element(page.getByText('座位.txt')).toBeVisible()
  // A student sees the file itself, but neither the list of classes nor the heading over the
  // attachments.
  for (const label of ['发送班级', '附件'])
    await expect.element(page.getByText(label, { exact: true })).not.toBeInTheDocument()
  await userEvent.click(document.querySelector('.notice-frame article img')!)
  await expect.poll(() => document.querySelector('.viewer-canvas img')).toBeTruthy() // a plan can be read on phones
  await userEvent.keyboard('{Escape}')
  await expect.poll(() => document.querySelector('.viewer-container')).toBeNull()
})

// The prepared answer holds `roomIds` without names, so 202 can only become 软件工程2班 by way of the
// `roomList` prop.
test('its teacher reads where a notice went, also when the platform names the classes by id only', async () => {
  const notice = { id: 1, name: '停课', body: '<p>周三</p>', isPublished: true, roomIds: [202] }
  await onServer((server, notice) => server.answer('/roomnotification/details/1', notice), notice)
  await open('wang', { roomNotificationId: 1, readOnly: true })
  await expect.element(page.getByText('软件工程2班')).toBeVisible()
  // Not an exact match, so it rules out the ended class 200 too, whose name begins the same.
  await expect.element(page.getByText('软件工程1班')).not.toBeInTheDocument()
})

test.each(['发布', '保存'])('a lost answer to “%s” does not make two notices', async name => {
  const { onCreateClose, onFailure } = await writeNew('只发一次')
  // Spoils one answer only; the next click gets through. The server still carries the request out,
  // so the second attempt must find the notice of the first instead of making another.
  await onServer(server => server.fail('/roomnotification/createoredit', 0))
  await button(name).click()
  await expect.element(page.getByText(`${name}通知失败`)).toBeVisible()
  expect(onCreateClose).not.toHaveBeenCalled()
  expect(onFailure).toHaveBeenCalledOnce() // whoever gives up now finds it in the list
  await button(name).click()
  await expect.poll(() => onCreateClose).toHaveBeenCalledOnce()
  expect(await findNotices('只发一次')).toHaveLength(1)
})

// The first save stores 第一次 as a draft, though its answer is lost. Publishing as 第二次 changes that
// same notice, and again the answer is lost. The third attempt meets a notice that is already out
// and is refused, so only 第二次 remains.
test('a title corrected after a lost answer reaches the notice that was made, unless it is out', async () => {
  await writeNew('第一次')
  const lose = () => onServer(server => server.fail('/roomnotification/createoredit', 0))
  await lose()
  await button('保存').click()
  await expect.element(page.getByText('保存通知失败')).toBeVisible()
  await title().fill('第二次')
  await lose()
  await button('发布').click()
  await expect.element(page.getByText('发布通知失败')).toBeVisible()
  await title().fill('第三次')
  await button('发布').click()
  await expect.element(page.getByText('通知已发放，不能修改')).toBeVisible()
  expect(await findNotices('第一次')).toHaveLength(0)
  expect(await findNotices('第二次')).toMatchObject([{ isPublished: true }])
  expect(await findNotices('第三次')).toHaveLength(0)
})

test('a stored notice is saved when something has changed, and closes without losing what was typed', async () => {
  const { onCreateClose } = await open('wang', { roomNotificationId: 4 })
  // A letter typed and deleted leaves the text as it was, so the comparison has to go by content,
  // not by whether keys were pressed.
  await writeText('一{Backspace}') // which is no change
  await button('保存').click()
  await expect.element(page.getByText('内容未修改，无需保存')).toBeVisible()

  await title().fill('单元测验')
  await close()
  await button('继续编辑').click()
  expect(onCreateClose).not.toHaveBeenCalled()
  // With unsaved input in the dialog, a return of the network must not reload the page.
  expect(isNetworkReloadSuppressed()).toBe(true)
  await button('保存').click()
  const notice = { id: 4, isPublished: false, isTimed: true, roomIds: [201, 202] }
  await expect.poll(() => findNotices('单元测验')).toMatchObject([notice])
  // Closing right after the click would meet a dialog still busy saving, so the test waits until
  // the button can be used again.
  await expect.element(button('保存')).toHaveAttribute('tabindex', '0') // it is busy until the answer is there
  await close()
  await expect.poll(() => onCreateClose.mock.calls).toHaveLength(1)
})

// Notice 4 goes to 201 and 202, which are all the classes when it is opened. Once 209 joins the
// list, the saved notice must still name those two, with `isAllRooms` false, or the new class
// would receive it as well.
test('a class that is made while a notice is written for all others isn’t among them', async () => {
  const { app } = await open('wang', { roomNotificationId: 4, roomList: rooms.slice(0, 2) })
  await expect.element(page.getByRole('checkbox', { name: '全部班级' })).toBeChecked()
  await app.setProps({ roomList: [...rooms.slice(0, 2), { id: 209, name: '补考班' }] } as object)
  await title().fill('单元测验')
  await button('保存').click()
  await expect.poll(() => findNotices('单元测验')).toMatchObject([{ roomIds: [201, 202], isAllRooms: false }])
})

test('what a colleague has changed meanwhile is replaced only after a question', async () => {
  await open('wang', { roomNotificationId: 4 })
  await writeText('请带纸笔。')
  // The title changes behind the open dialog's back, so what it loaded is now out of date.
  await onServer(({ db }) => void (db.notices.find(({ id }) => id === 4)!.name = '单元测验改期'))
  await button('保存').click()
  await expect.element(button('继续提交')).toBeVisible()
  // While the question stands, the colleague's version is still stored; only the confirmation
  // replaces it, title included.
  expect(await findNotices('单元测验改期')).toHaveLength(1)
  await button('继续提交').click()
  await expect.poll(() => findNotices('单元测验改期')).toHaveLength(0)
})

test('a press on Back closes what the editor has opened, and asks before it takes the text away', async () => {
  const { onCreateClose } = await writeNew('未完')
  await button('插入/编辑链接').click()
  await expect.element(page.getByLabelText('要显示的文本')).toBeVisible()
  const before = { matched: [{}] } as unknown as RouteLocationNormalized
  // Calls the handler with made-up routes in place of a real navigation. The result false means
  // that the navigation is cancelled and the page stays.
  const pressBack = () => closeTopmost({ fullPath: '/' } as RouteLocationNormalized, before)
  location.hash = '#/'
  expect(pressBack()).toBe(false)
  await expect.element(page.getByLabelText('要显示的文本')).not.toBeInTheDocument()
  // The first press is used up by the link dialog. Only the second reaches the notice and brings
  // up the question.
  await expect.element(button('继续编辑')).not.toBeInTheDocument()
  pressBack()
  await button('继续编辑').click()
  await expect.element(title()).toHaveValue('未完')
  expect(onCreateClose).not.toHaveBeenCalled()
})

// Notice 1 is requested first but answered last. By then the dialog shows notice 2, and the late
// answer has to be dropped.
test('a notice that comes late does not take the place of the one opened after it', async () => {
  const release = await hold('/roomnotification/details/1')
  const { app } = await open('lin', { roomNotificationId: 1, readOnly: true })
  await app.setProps({ roomNotificationId: 2 } as object)
  await expect.element(page.getByText('第一次作业讲评安排')).toBeVisible()
  await release()
  await expect.element(page.getByText('第一次作业已经批完')).toBeVisible()
  await expect.element(page.getByText('下周三实验课')).not.toBeInTheDocument()
})

test('an attachment that finds the session ended asks for a sign-in, above what waits for it', async () => {
  await open('wang')
  await onServer(server => server.fail('/server/upload', 401, '登录已过期'))
  await expect.element(button('添加附件')).toBeVisible()
  await userEvent.upload(
    document.querySelector('.notice-frame input[type=file]')!,
    new File(['1,2'], '名单.txt'),
  )
  await expect.element(button('登录')).toBeVisible()
  // Two dialogs are open, each with such a button; the last one belongs to the sign-in on top.
  // Giving up there ends the wait, and the upload is reported as failed.
  await button('关闭').last().click()
  await expect.element(page.getByText('文件 名单.txt 上传失败')).toBeVisible()
})

// The draft outlives `endPage` and fills the next dialog. Leaving by 离开 discards it, so the third
// dialog starts empty.
test('what was written is there again after a phone has ended the page, until it is sent or given up', async () => {
  const { app } = await writeNew('调课')
  endPage(app)
  const { app: next, onCreateClose } = await open('wang')
  await expect.element(title()).toHaveValue('调课')
  await expect.poll(() => getText()?.textContent, { timeout: 20_000 }).toContain('请带好电脑。')
  await close()
  await button('离开').click()
  await expect.poll(() => onCreateClose).toHaveBeenCalledOnce()
  next.unmount()
  await open('wang')
  await expect.element(title()).toHaveValue('')
})

// The notice is out, but the page ended before it learned so. The restored draft must still lead
// to that notice, so the server refuses a change instead of storing a second one.
test('a notice whose answer got lost with the page is not published again', async () => {
  const { app } = await writeNew('只发一次')
  await onServer(server => server.fail('/roomnotification/createoredit', 0))
  await button('发布').click()
  await expect.element(page.getByText('发布通知失败')).toBeVisible()
  endPage(app)
  await open('wang')
  await expect.element(title()).toHaveValue('只发一次')
  await button('发布').click()
  await expect.element(page.getByText('通知已发放，不能修改')).toBeVisible()
  expect(await findNotices('只发一次')).toHaveLength(1)
})

// The counterpart to the case before: a notice with the same title and text went out a minute ago,
// but this draft was never sent. Likeness alone must not count as an earlier attempt, so two
// notices are expected.
test('what has just gone to one class is published to another, though a phone has ended its page', async () => {
  const publishTime = writeTime(Date.now() - 60_000)
  const earlier = { name: '调课', body: '<p>请带好电脑。</p>', files: [], publishTime }
  await onServer(({ db }, earlier) => void Object.assign(db.notices[0]!, earlier), earlier)
  const { app } = await writeNew('调课')
  endPage(app)
  await open('wang')
  await expect.element(title()).toHaveValue('调课')
  await button('发布').click()
  await expect.poll(() => findNotices('调课')).toHaveLength(2)
})
