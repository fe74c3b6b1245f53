/*
 * Plays a teacher's work with votes and quizzes against a test server: writing, keeping as a
 * draft, starting, extending and ending, along with lost answers, ended pages and a wrong clock.
 * `openScreen` shows an address as a given user, `onServer` reads or changes the server's side and
 * can make a request fail, and `tell` stands in for messages from the embedded question bank and
 * paper editor. Most checks poll, because the page follows the server with a delay. Settings or
 * flags that a test changes are set before the step that depends on them.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { putClockOn } from '../../../tests/setup/deviceClock'
import { endPage } from '../../../tests/setup/endPage'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import { platformFlags } from '@/service/native/platformFlags'
import { useTokenRecord } from '@/service/session/useTokenRecord'
import { settings } from '@/service/settings'
import PaperSiteFrame from './paperSite/PaperSiteFrame.vue'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const term = 'bookId=12&semesterId=51'
/**
 * The origin is read at the moment of the call and is the one that settings name for the main
 * site, so a test that changes it has to do so before the first message.
 */
const tell = (message: string, data: object) =>
  dispatchEvent(new MessageEvent('message', { origin: settings.mainSiteOrigin, data: { message, data } }))

test('a vote is kept, started, given more time and ended; its students are there with their answers', async () => {
  const { router } = await openScreen(`/teachingvote?${term}`, { as: 'wang' })
  await page.getByPlaceholder('请输入投票内容').fill('下次课讲什么？')
  await page.getByLabelText('选项A').fill('图')
  // One filled option is too few, so the step is refused and the writer stays where the second can
  // be added.
  await button('下一步：发布设置').click()
  await expect.element(page.getByText('投票选项不能少于两个')).toBeVisible()
  await page.getByLabelText('选项B').fill('查找')
  await button('增加选项').click()
  await expect.element(page.getByLabelText('选项C')).toHaveFocus()
  await page.getByLabelText('选项C').fill('树')
  await button('下一步：发布设置').click()
  await page.getByText('软件工程1班', { exact: true }).click()
  // The anchor keeps "15分钟" from matching, and the space between figure and unit may be missing.
  await page.getByRole('button', { name: /^5 ?分钟/ }).click()
  await button('暂存').click()
  await expect.poll(() => router.currentRoute.value.query.editTaskId).toBeTruthy()

  await button('开始').click()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
  // Read from the address after starting; before that, the address had just the draft's
  // `editTaskId`.
  const id = String(router.currentRoute.value.query.teachingActivityId)
  // The function uses its parameters alone; the id is handed over as an argument.
  await onServer(async (server, id) => {
    const answers = [{ answer: 'B', files: [] }]
    await server.callAs('lin', 'POST', `/teaching/${id}/submit`, { teachingActivityId: Number(id), answers })
  }, id)
  await button('延时').click()
  await page.getByRole('button', { name: /^1 ?分钟/ }).click()
  // Failing with 0 loses the answer but not the work: the page reports a dead network although the
  // server has added the minute.
  await onServer((server, id) => server.fail(`/teaching/${id}/expandTime`, 0), id)
  await button('确定').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  await button('确定').click() // the first try had worked
  // 5 minutes and 1 more make 06:00, which shows as 05:5x during the first ten seconds. Had the
  // repeated request counted again, it would be 06:5x.
  await expect.element(page.getByText(/^05:5\d$/)).toBeVisible()
  await button('结束').click()
  await button('确认').click()
  await button('查看作答详情').click()
  await expect.element(page.getByRole('row', { name: /林小满/ })).toBeVisible()
  await expect.element(page.getByText('已答1 / 11')).toBeVisible()
})

test('a question comes from the bank, and no way out loses what was written', async () => {
  // Set before the screen opens, since the bank's frame and the messages of `tell` both go by this
  // origin.
  settings.mainSiteOrigin = settings.apiOrigin
  const { router } = await openScreen(`/classquiz?${term}`, { as: 'wang' })
  await page.getByText('单题快速测验，系统自动批阅').click()
  await button('从题库选择').click()
  await expect.element(page.getByTitle('题库选题')).toBeInTheDocument()
  const options = [{ code: 'A', content: { html: '<p>7个</p>' } }]
  tell('choice', { id: 4, questionType: '单选题', title: { html: '<p>最多放几个元素？</p>' }, options })
  await expect.element(page.getByText('最多放几个元素？')).toBeVisible()
  const question = page.getByText('确定要离开当前页面吗？')
  // Not awaited: the navigation stays pending until the question is answered, so waiting here
  // would block the test.
  void router.push('/personal/myroom')
  await expect.element(question).toBeVisible()
  // The page has a 取消 of its own; the one in the question comes last in the document.
  await button('取消').last().click()
  await expect.element(question).not.toBeInTheDocument()
  // This is the page's own button, which must ask the same question as leaving by address.
  await button('取消').click()
  await expect.element(question).toBeVisible()
  await button('取消').last().click()

  await page.getByText('软件工程1班', { exact: true }).click()
  await button('开始').click()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
  expect(router.currentRoute.value.query.subType).toBe('Question')
})

test('a vote that was being written is there again after a phone has ended the page, until it is given up', async () => {
  const { app } = await openScreen(`/teachingvote?${term}`, { as: 'wang' })
  await page.getByPlaceholder('请输入投票内容').fill('下次课讲什么？')
  // Ends the page without leaving it by navigation, so no question is asked and the text has to
  // have been kept already.
  endPage(app)
  const { router } = await openScreen(`/teachingvote?${term}`, { as: 'wang' })
  await expect.element(page.getByPlaceholder('请输入投票内容')).toHaveValue('下次课讲什么？')
  void router.push(`/activityrecord?${term}`)
  // Confirming gives the text up, so the kept copy must go as well; the next visit starts empty.
  await button('确认').click()
  await expect.poll(() => router.currentRoute.value.name).toBe('ActivityRecord')
  await router.push(`/teachingvote?${term}`)
  await expect.element(page.getByPlaceholder('请输入投票内容')).toHaveValue('')
})

test('a vote that has begun isn’t started again when its answer got lost with the page', async () => {
  const { app } = await openScreen(`/teachingvote?${term}`, { as: 'wang' })
  await page.getByPlaceholder('请输入投票内容').fill('下次课讲什么？')
  // A new vote begins with two empty options, so first and last are the whole list.
  await page.getByPlaceholder('请输入选项内容').first().fill('图')
  await page.getByPlaceholder('请输入选项内容').last().fill('查找')
  await button('下一步：发布设置').click()
  await page.getByText('软件工程1班', { exact: true }).click()
  // The server starts the vote, but its answer never arrives, so the page can't know the id before
  // it ends.
  await onServer(server => server.fail('/teaching', 0))
  await button('开始').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  endPage(app)
  const { router } = await openScreen(`/teachingvote?${term}`, { as: 'wang' })
  await button('下一步：发布设置').click()
  // Repeats a request that the server has already carried out; the page still has to arrive at a
  // running vote with its id in the address.
  await button('开始').click()
  await expect.poll(() => router.currentRoute.value.query.teachingActivityId).toBeTruthy()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
})

test('an open question bank gets each renewed token of the phone app', async () => {
  // The frame must have the page's own origin, or the test couldn't add a listener to its window.
  settings.mainSiteOrigin = location.origin
  await openScreen(PaperSiteFrame, { as: 'wang', props: { title: '题库选题', address: '/favicon.ico' } })
  const frame = page.getByTitle('题库选题').element() as HTMLIFrameElement
  // The listener is added after loading, because a document that loads later would not have it.
  await expect.element(page.getByText('加载中...')).not.toBeInTheDocument()
  platformFlags.isNativeMobile = true
  // The flag belongs to a shared module, so it is put back even when the test fails.
  onTestFinished(() => void (platformFlags.isNativeMobile = false))
  const heard: string[] = []
  frame.contentWindow!.addEventListener('message', ({ data }) => heard.push(`${data.type} ${data.token}`))
  await useTokenRecord().saveToken({ accessToken: 'renewed' })
  // Comparing the whole list also rules out that the token is sent twice.
  await expect.poll(() => heard).toEqual(['SET_TOKEN renewed'])
})

test('a composed paper shows the name that it was given last', async () => {
  settings.mainSiteOrigin = settings.apiOrigin
  await openScreen(`/classquiz?${term}`, { as: 'wang' })
  await page.getByText('整卷测验，支持主观题批阅').click()
  await page.getByText('组卷', { exact: true }).click()
  await button('去手动创建').click()
  await expect.element(page.getByTitle('编辑练习')).toBeInTheDocument()
  tell('closeEditPaperDialog', {})
  // The name comes after the editor has closed, and must still be taken.
  tell('getPaperName', { title: '第二章小测' })
  await expect.element(page.getByText('第二章小测')).toBeVisible()

  await button('重新创建').click()
  await expect.element(page.getByTitle('编辑练习')).toBeInTheDocument()
  // From the editor a teacher can go over to the bank; the frame changes its title with that.
  tell('navigateToQuestionList', { name: 'list' })
  await expect.element(page.getByTitle('题库选题')).toBeInTheDocument()
  const other = await onServer(({ db }) => db.ownPapers[0]!)
  // Waits for the editor before and after the message: sent too early it would find no editor to
  // close, and going on too early could meet the old one.
  const close = async () => {
    await expect.element(page.getByTitle('编辑练习')).toBeInTheDocument()
    tell('closeEditPaperDialog', {})
    await expect.element(page.getByTitle('编辑练习')).not.toBeInTheDocument()
  }
  // With the list failing, the edited paper's `value` can't be looked up, so saving is refused
  // until it has been read. The paper composed first must not be sent in its place.
  await onServer(server => server.fail('/paper/list'))
  tell('openEditPaper', { paperId: other.id })
  await close()
  await expect.element(page.getByText('没能读取编辑的试卷')).toBeVisible()
  await page.getByText('软件工程1班', { exact: true }).click()
  await button('暂存').click() // neither the first paper nor none
  await expect.element(page.getByText('还没有读取到编辑的试卷')).toBeVisible()
  await button('重新创建').click()
  await close()
  await expect.element(page.getByText(other.title)).toBeVisible()
  await button('暂存').click()
  // Papers are opened by `id` but saved by `guid`, so the activity must hold the latter.
  await expect
    .poll(() => onServer(({ db }) => db.activities.at(-1)!.paperId), { timeout: 5000 })
    .toBe(other.guid)
})

test('what has ended on another device shows as ended once it is refused more time', async () => {
  await openScreen(`/classquiz?${term}&teachingActivityId=508`, { as: 'wang' })
  await button('延时').click()
  // Ended while the choice of minutes is already open, so the page learns of it from the refusal.
  await onServer(server => server.callAs('wang', 'POST', '/teaching/508/end'))
  await button('确定').click()
  await expect.element(page.getByText('活动无法延时')).toBeVisible()
  await expect.element(button('查看作答详情')).toBeVisible()
  await expect.element(page.getByText('选择延时时间')).not.toBeInTheDocument()
})

test('a quiz isn’t over because the device’s clock was put on', async () => {
  await openScreen(`/classquiz?${term}&teachingActivityId=508`, { as: 'wang' })
  await expect.element(button('延时')).toBeVisible()
  // Held before the clock is changed, so that the page can't correct its time until `release` is
  // called.
  const release = await hold('/app/timestamp')
  putClockOn(10_000)
  await expect.element(page.getByText('00:00')).toBeVisible()
  // A countdown at 00:00 doesn't end the quiz by itself: the button for more time has to stay.
  await expect.element(button('延时')).toBeVisible()
  await release()
  await expect.element(page.getByText('00:00')).not.toBeInTheDocument()
  await expect.element(button('延时')).toBeVisible()
})

test('a draft that a colleague has changed meanwhile is replaced only after a question', async () => {
  await openScreen(`/teachingvote?${term}&editTaskId=511`, { as: 'wang' })
  await page.getByRole('button', { name: /^2 ?分钟/ }).click()
  const findName = () => onServer(({ db }) => db.activities.find(({ id }) => id === 511)!.name)
  // Changed after the page has read the draft, so what the teacher is about to save rests on an
  // older state.
  await onServer(({ db }) => void (db.activities.find(({ id }) => id === 511)!.name = '改问别的'))
  await button('暂存').click()
  await expect.element(button('继续提交')).toBeVisible()
  expect(await findName()).toBe('改问别的')
  await button('继续提交').click()
  // Going on sends the whole draft, so the name that the page had read replaces the colleague's.
  await expect.poll(findName).toBe('下次课先讲图还是先讲查找？')
  await page.getByRole('button', { name: /^5 ?分钟/ }).click()
  await button('暂存').click() // nobody else has changed it since
  // 5 minutes are kept as 300 seconds. No question comes this time: the page's own save must count
  // as the state it knows.
  await expect
    .poll(() => onServer(({ db }) => db.activities.find(({ id }) => id === 511)!.duration))
    .toBe(300)
})

test('a running activity never opens as a draft', async () => {
  const { router } = await openScreen(`/teachingvote?${term}&editTaskId=507`, { as: 'wang' })
  // The address asks for a draft, but 507 is running, so its id has to move from `editTaskId` to
  // `teachingActivityId`.
  await expect.poll(() => router.currentRoute.value.query.teachingActivityId).toBe('507')
})
