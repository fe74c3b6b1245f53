/*
 * Plays a teacher's way through certification in a real browser, from the empty form to the
 * verdict, and the application for a book that can go with it. Tests open a screen as some user or
 * as a guest, act through the small locators below, and often read the server's `db` to see what
 * was really stored. Failures and unusual answers are arranged on the server just before the step
 * that is to meet them. Guests also have to prove their phone number, for which `proveNumber`
 * builds on `askForCode` and needs the number to be typed already.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { logoutAccount } from '@/service/api/account'
import { settings } from '@/service/settings'
import { useUserStore } from '@/service/state/userStore'
import { endPage } from '../../../tests/setup/endPage'
import { lookAway } from '../../../tests/setup/lookAway'
import { makePicture } from '../../../tests/setup/makePicture'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const button = (name: string | RegExp) => page.getByRole('button', { name })
/**
 * A part of the label is enough, so several fields can fit; the first in the document is taken.
 */
const field = (name: string) => page.getByLabelText(name, { exact: false }).first()
const submit = () => button('提交申请').click()
/**
 * Exact, since one option's name can be contained in another's.
 */
const option = (name: string) => page.getByRole('option', { name, exact: true })
const photo = makePicture('card.png')

/** The agreement's link stands in the middle of the words. */
const agree = () => page.getByText('您同意并接受教师认证').click({ position: { x: 20, y: 8 } })

async function choose(picker: string, name: string) {
  await page.getByRole('combobox', { name: picker }).click()
  await option(name).click()
}

test('a teacher is told all that is missing, and what is handed in waits for the reviewers', async () => {
  const { app, router } = await openScreen('/personal/certification?bookId=24', { as: 'xu', width: 1440 })
  // The number is filled in some time after the page opens. Submitting earlier would find it
  // missing, too.
  await expect.element(field('手机号')).toHaveValue('13800000013')
  await submit()
  for (const text of ['请输入您的姓名', '请选择您的专业', '请同意教师认证服务协议与隐私政策'])
    await expect.element(page.getByText(text)).toBeVisible()

  await field('姓名').fill('许文博')
  await page.getByRole('combobox', { name: /^学校/ }).fill('云州')
  await option('云州工业学院').click()
  // Nobody typed the address: it came with the school that was chosen.
  await expect.element(field('地址')).toHaveValue('云州大道120号')
  await expect.element(page.getByText('昆明市')).toBeVisible()
  await field('院系').fill('机械学院')
  await field('职位').fill('教研室主任')
  await field('职称').fill('副教授')
  for (const name of ['层次', '领域']) await field(name).fill('高职')
  await page.getByPlaceholder('若无所属专业').last().fill('数控技术')
  await choose('出版社', '工匠出版社')
  // The form holds a list of publishers, so choosing one needn't close the picker. Escape does.
  await userEvent.keyboard('{Escape}')
  await agree()

  await submit()
  await expect.element(page.getByText('至少填写一项课程')).toBeVisible()
  await page.getByPlaceholder('请输入课程名称').fill('数控编程')
  const students = page.getByPlaceholder('请输入人数')
  // Zero students empties the field, and 5000 is cut to 1000, the number that is stored in the
  // end.
  await students.fill('0')
  await expect.element(students).toHaveValue(null)
  await students.fill('5000')
  await expect.element(students).toHaveValue(1000)
  await submit()
  await expect.element(page.getByText('请上传工作证件照')).toBeVisible()
  await userEvent.upload(page.getByLabelText('上传证件照'), photo)

  // The failure holds for one call: the second submit goes through with nothing reset in between,
  // and with the form still filled in.
  await onServer(server => server.fail('/teacher/exclusivelinkauth', 500))
  await submit()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await expect.element(field('院系')).toHaveValue('机械学院')
  await submit()
  await expect.element(page.getByText('您的认证申请正在审核中！')).toBeVisible()
  const application = await onServer(({ db }) => db.applications[0])
  // The form sends the publishers' ids, while the record is expected to hold their names.
  expect(application).toMatchObject({
    userId: 13,
    schoolOk: true,
    province: '云南省',
    courses: [{ name: '数控编程', students: 1000 }],
    intentionTenantNames: ['工匠出版社'],
  })
  expect(application!.certificate).toBeTruthy()
  await router.push('/') // nothing is left that could get lost
  expect(router.currentRoute.value.name).toBe('Index')

  // Two mounted screens would both be searched for the texts that follow.
  app.unmount()
  await openScreen(`/admin/teacherCert/${application!.id}`, { as: 'zhao' })
  // Labels and values stand next to each other without spaces, so the element's text runs
  // together.
  await expect.element(page.getByText('职务教研室主任职称副教授')).toBeVisible()
})

test('a school that nobody knows has no address of another one; a province without cities is a city', async () => {
  // Strips the provinces of everything but their names, so that no cities are listed under them.
  await onServer(server =>
    server.speakOtherwise((path, answer) =>
      path === '/province/list' ? (answer as { name: string }[]).map(({ name }) => ({ name })) : answer,
    ),
  )
  await openScreen('/personal/certification', { as: 'xu', width: 1440 })
  const school = page.getByRole('combobox', { name: /^学校/ })
  await school.fill('云州工业学院')
  await option('云州工业学院').click() // the very words typed
  await expect.element(field('地址')).toHaveValue('云州大道120号')
  await school.fill('无名学院')
  await expect.element(option('无名学院')).toBeVisible()
  await field('院系').click() // a focus alone wouldn't close the list of schools
  // The address of the school chosen before must not stay with one that has none known.
  await expect.element(field('地址')).toHaveValue('')
  await field('院系').fill('机械学院')
  await field('地址').fill('无名路1号')
  await choose('省份/直辖市', '上海市')
  // Without cities of its own, the province is offered once more as its only city.
  await choose('城市', '上海市')
  // This is the number that xu's account already has; no code is entered, and the form still goes
  // through.
  await fillIn('13800000013')
  await submit()
  await expect.element(page.getByText('您的认证申请正在审核中！')).toBeVisible()
})

test('what was filled in is there again when a phone has ended the page for its camera', async () => {
  const visit = () => openScreen('/personal/certification', { as: 'xu' })
  const { app } = await visit()
  await field('姓名').fill('许文博')
  await field('课程名称').fill('数据结构')
  await button('添加课程').click()
  // The page ends with nothing submitted, so only a stored draft can bring the words back.
  endPage(app)
  await visit()
  await expect.element(field('姓名')).toHaveValue('许文博')
  // One row of the empty form and one that was added. The name is awaited first because
  // `elements()` looks just once.
  expect(page.getByPlaceholder('请输入课程名称').elements()).toHaveLength(2)
})

test('on a phone the first thing that is missing comes into sight', async () => {
  await openScreen('/personal/certification', { as: 'xu' })
  await expect.element(field('手机号')).toHaveValue('13800000013')
  // The missing name is near the top, so from down here only scrolling by the page can bring its
  // message into view.
  window.scrollTo(0, document.body.scrollHeight)
  await expect.element(page.getByText('请输入您的姓名')).not.toBeInTheDocument()
  await submit()
  await expect.element(page.getByText('请输入您的姓名')).toBeInViewport()
})

test('whoever was turned down reads why, finds the form filled in, and is asked before leaving it', async () => {
  await onServer(server => server.fail('/teacher/authstatus', 500))
  const { router } = await openScreen('/personal/certification', { as: 'hao' })
  await expect.element(page.getByRole('alert')).toHaveTextContent('服务器忙')
  // As long as the status is unknown no form is offered, since an application may be waiting
  // already.
  await expect.element(button('提交申请')).not.toBeInTheDocument()
  await button('重新加载').click()
  await expect.element(page.getByText(/拒绝原因：工作证上的姓名看不清楚/)).toBeVisible()
  await expect.element(field('院系')).toHaveValue('信息工程学院')
  // Not awaited: the navigation stays pending until the question is answered, and the answer comes
  // two steps later.
  void router.push('/')
  await expect.element(page.getByText('是否放弃教师认证申请？')).toBeVisible()
  await button('继续申请').click()

  // carried out, but the answer gets lost: the page finds out, and nobody applies twice
  await agree()
  await onServer(server => server.fail('/teacher/exclusivelinkauth', 0))
  await submit()
  await expect.element(page.getByText('您的认证申请正在审核中！')).toBeVisible()
})

test('who waits for the verdict finds it on the page when the phone is unlocked', async () => {
  await openScreen('/personal/certification', { as: 'he' })
  await expect.element(page.getByText('您的认证申请正在审核中！')).toBeVisible()
  // The account is confirmed while nobody looks at the page, so the page has to ask again to learn
  // of it.
  await lookAway(61, () =>
    onServer(({ db }) => {
      db.accounts.find(({ userName }) => userName === 'he')!.isConfirmed = true
    }),
  )
  await expect.element(page.getByText('您已成为认证教师！')).toBeVisible()
})

test('a certified teacher asks for a book once, even when the answer gets lost', async () => {
  const { router } = await openScreen('/vizuDive/details/24', { as: 'zhou' })
  await button('教师用书申请').click()
  await expect.element(page.getByRole('heading', { name: '操作系统原理与实践' })).toBeVisible()
  const other = page.getByPlaceholder('其他理由')
  await page.getByText('同事推荐').click()
  await other.fill('下学期选用')
  // A reason in one's own words takes the place of the listed ones, which can't be chosen
  // meanwhile.
  await expect.element(page.getByRole('radio', { name: '同事推荐' })).toBeDisabled()

  await onServer(server => server.fail('/teacher/applybook', 500))
  await submit()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await expect.element(other).toHaveValue('下学期选用')
  await other.fill('') // the choice of before holds again
  await onServer(server => server.fail('/teacher/applybook', 0))
  await submit()
  await expect.element(page.getByText('已成功提交申请。')).toBeVisible()
  await expect.element(page.getByText('网络不通')).not.toBeInTheDocument()
  await router.push('/vizuDive/details/24')
  await expect.element(button('申请审核中')).toBeVisible()
  const applications = await onServer(({ db }) => db.bookApplications.filter(({ userId }) => userId === 12))
  // Matching an array compares its length, too, so a second application would fail here. The memo
  // is the listed reason, as the typed one was emptied before sending.
  expect(applications).toMatchObject([{ bookId: 24, memo: '同事推荐' }])
})

/**
 * Fills in what a guest can't have from an account, but neither school, faculty nor address. It
 * expects a single course row, as the course's placeholder has to fit one field.
 */
async function fillIn(phoneNumber: string) {
  await field('姓名').fill('秦若谷')
  await field('手机号').fill(phoneNumber)
  // The three fields share a placeholder and can only be told apart by their order.
  for (const place of [0, 1, 2]) await page.getByPlaceholder('若无所属专业').nth(place).fill('数控技术')
  await page.getByPlaceholder('请输入课程名称').fill('数控编程')
  await userEvent.upload(page.getByLabelText('上传证件照'), photo)
  await agree()
}
async function askForCode() {
  // Registered before anything can fail, so that a session begun by applying doesn't reach into
  // the next test.
  onTestFinished(async () => void (await logoutAccount()))
  // The captcha's script comes from the test server, and the setting has to be in place before the
  // button needs it.
  settings.captchaScript = `${await onServer(server => server.origin)}/libs/captcha.js`
  await button('发送验证码').click()
  await button('我不是机器人').click()
  // Fits 50s to 69s, thus a countdown that has just begun, such as 59s.
  await expect.element(button(/^[56]\ds$/)).toBeDisabled()
  expect(page.getByText('请输入验证码').elements()).toEqual([]) // it is on its way
}
async function proveNumber() {
  await askForCode()
  // No message reaches a phone here, so the code is read from the server. `askForCode` has seen
  // the countdown by then, so one has been made.
  await field('验证码').fill(await onServer(({ db }) => db.smsCodes[0]!.code))
}

test('a guest who signs in with the form half filled in keeps what was typed, and the photo', async () => {
  await openScreen('/personal/certification', { width: 1440 })
  await fillIn('13900008888')
  // Undefined until the uploaded picture is shown, which is why it is polled first.
  const findPhoto = () => document.querySelector<HTMLImageElement>('.picture img')?.src
  await expect.poll(findPhoto).toBeTruthy()
  const photo = findPhoto()
  await onServer(server => server.signIn('hao'))
  // The sign-in happened behind the page's back; fetching the user is what lets the form hear of
  // it.
  await useUserStore().fetchUserInfo()
  await expect.element(field('院系')).toHaveValue('信息工程学院') // of his last application
  // `fillIn` of the form passes over fields whose value differs from what it last put there, so
  // the typed name wins over the earlier application's.
  await expect.element(field('姓名')).toHaveValue('秦若谷')
  expect(findPhoto()).toBe(photo)
})

test('a guest scans the link of a school, and is signed in by applying', async () => {
  await openScreen('/personal/certification?code=YZGY2026', { width: 1440 })
  await expect.element(field('地址')).toHaveValue('云州大道120号')
  await expect.element(field('院系')).toHaveValue('机械工程学院')
  // Ten digits, one too few, so no code can be asked for yet.
  await fillIn('1390000888')
  await expect.element(button('发送验证码')).toBeDisabled()
  await field('手机号').fill('13900008888')
  await proveNumber()
  await submit()
  await expect.element(page.getByText('您的认证申请正在审核中！')).toBeVisible()
  // The guest never signed in: the account comes from the application, with the name of the form
  // as its nickname.
  await expect.poll(() => useUserStore().userInfo).toMatchObject({ userType: 'teacher', nickName: '秦若谷' })
  expect(await onServer(({ db }) => db.applications[0])).toMatchObject({
    school: '云州工业学院',
    exclusiveLinkId: 31,
  })
})

const invitation = '/personal/certification?code=SJJG2026&type=threeinone'

test('a guest who has asked for a code and sends the form without it is told so', async () => {
  await openScreen(invitation, { width: 1440 })
  await field('手机号').fill('13900008888')
  await askForCode()
  await submit()
  await expect.element(field('姓名')).toHaveFocus() // which is missing, too
  await expect.element(page.getByText('请输入验证码')).toBeVisible()
})

test('a guest who is invited to a book applies for it together with the certification', async () => {
  await openScreen(invitation, { width: 1440 })
  await fillIn('13900008888')
  await page.getByRole('combobox', { name: /^学校/ }).fill('云州工业学院')
  await field('院系').fill('机械学院')
  // The name was only typed and no option picked, yet the address is found.
  await expect.element(field('地址')).toHaveValue('云州大道120号')
  await proveNumber()
  await submit()
  // The certification is complete by now, but it is held back until the book's reason is given.
  // One submit then sends both.
  await expect.element(page.getByText('请选择申请理由')).toBeVisible()
  await choose('申请理由', '同事推荐')
  await submit()
  await expect.element(page.getByText('您的教材申请正在处理中！')).toBeVisible()
  await expect.element(page.getByText('您的认证申请正在审核中！')).toBeVisible()
  await expect.element(button('提交申请')).not.toBeInTheDocument()
})

test('a certified teacher only says why they want the book of an invitation', async () => {
  // Describes a teacher who is certified and hasn't applied for this book, so that only the reason
  // is left to ask.
  const book = { bookId: 25, bookName: '数据结构', isTeacherAuth: true, hasAppliedBook: false }
  await onServer((server, answer) => server.answer('/teacher/bookinviteinfo/SJJG2026', answer), book)
  await openScreen(invitation, { as: 'zhou' })
  await expect.element(page.getByRole('heading', { name: '教材申请' })).toBeVisible()
  expect(useUserStore().isConfirmedTeacher).toBe(true)
  await submit()
  await expect.element(page.getByText('请选择申请理由')).toBeVisible()
  await choose('申请理由', '同事推荐')
  await submit()
  await expect.element(page.getByText('您的教材申请正在处理中！')).toBeVisible()
  expect(await onServer(({ db }) => db.bookApplications[0])).toMatchObject({ userId: 12, bookId: 25 })
})

test('the school of a scanned link counts for more than the one of the last application', async () => {
  await openScreen('/personal/certification?code=YZGY2026', { as: 'hao' })
  // Only the school's details give way to the link; the name still comes from the last
  // application.
  await expect.element(field('姓名')).toHaveValue('郝建国')
  await expect.element(field('地址')).toHaveValue('云州大道120号')
  await expect.element(page.getByRole('combobox', { name: /^学校/ })).toHaveValue('云州工业学院')
})

test('the last school’s address isn’t taken for that of the scanned link when nothing is known of it', async () => {
  await onServer(server => server.fail('/school/info', 500))
  await openScreen('/personal/certification?code=YZGY2026', { as: 'hao' })
  await expect.element(page.getByRole('combobox', { name: /^学校/ })).toHaveValue('云州工业学院')
  // The old address is emptied before the new school is looked up, so a failed lookup leaves
  // nothing wrong behind. An empty field alone could also mean that nothing was filled in yet,
  // hence the check of the school first.
  await expect.element(field('地址')).toHaveValue('')
})
