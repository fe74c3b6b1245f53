/*
 * Follows a student who joins a class by its code, from the code field through the dialog for name
 * and number to the shelf. join signs somebody in on the test server, mounts the field and submits
 * the code; listClasses then reads from the server's records where the student ended up. So the
 * tests check what was really stored as well as what the page says.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter, type Router } from 'vue-router'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { onServer } from '../../tests/setup/onServer'
import RoomCode from './join/RoomCode.vue'

/**
 * Draws nothing, as the tests look only at the address that was reached.
 */
const screen = { render: () => null }
let router: Router
const button = (name: string) => page.getByRole('button', { name, exact: true })

beforeEach(async () => {
  const routes = [
    { path: '/', component: screen },
    { path: '/mybooks', name: 'MyBooks', component: screen },
  ]
  router = createRouter({ history: createMemoryHistory(), routes })
  await router.push('/')
})

/** Types a class's code as somebody whose name the platform knows as `nickName`. */
async function join(userName: string, code: string, nickName?: string) {
  await onServer(
    (server, userName, nickName) => {
      server.signIn(userName)
      // Without a nickName the account keeps the one it has.
      if (nickName) server.db.accounts.find(one => one.userName === userName)!.nickName = nickName
    },
    userName,
    nickName,
  )
  mount(RoomCode, { attachTo: document.body, global: { plugins: [router] } })
  await page.getByPlaceholder('请输入班级码').fill(code)
  await button('加入班级').click()
}
/** The codes of somebody's classes in this term of the book. */
const listClasses = (userId: number) =>
  onServer(
    ({ db }, userId) =>
      db.rooms
        .filter(({ semesterId, studentIds }) => semesterId === 51 && studentIds.includes(userId))
        .map(({ code }) => code),
    userId,
  )

test('a student gives name and number, and finds the book on the shelf', async () => {
  // The spaces around the code stay in the field, as the end of this test shows, yet class 573092
  // is found.
  await join('sun', ' 573092 ', '138****0011')
  await expect.element(page.getByLabelText('姓名')).toHaveValue('') // a masked phone number is no name
  // Confirming with both fields empty must bring both messages at once, not just the first.
  await button('确认').click()
  await expect.element(page.getByText('请输入姓名')).toBeVisible()
  await expect.element(page.getByText('请输入学号')).toBeVisible()
  await page.getByLabelText('姓名').fill('孙一鸣')
  // Six times "2026" is 24 characters; the field keeps 20, which is five times.
  await page.getByLabelText('学号').fill('2026'.repeat(6))
  await expect.element(page.getByLabelText('学号')).toHaveValue('2026'.repeat(5))
  await button('确认').click()
  await expect.element(page.getByText('加入班级成功')).toBeVisible()
  await expect.poll(() => router.currentRoute.value.fullPath).toBe('/mybooks?type=room&sort=addTime')
  await expect.element(page.getByPlaceholder('请输入班级码')).toHaveValue(' 573092 ')
  expect(await listClasses(11)).toEqual(['573092'])
})

test('who is in another class of the book changes only after a warning', async () => {
  // This student, whose id is 5, is already in class 820416 of the same term.
  await join('lin', '573092')
  await page.getByLabelText('学号').fill('20250117')
  await router.push('/mybooks') // neither this nor the network's return takes away what is typed
  expect(isNetworkReloadSuppressed()).toBe(true)
  await button('确认').click()
  const warning = page.getByText('尊敬的学员，您当前已加入：《数据结构与算法基础》- 软件工程1班班级')
  await expect.element(warning).toBeVisible()
  // The warning has opened over the dialog and both have a 取消 button; the last one belongs to the
  // warning. Only the warning may close, with the dialog and the typed number left as they were.
  await button('取消').last().click()
  await expect.element(warning).not.toBeInTheDocument()
  await expect.element(button('取消')).toBeEnabled()
  await expect.element(page.getByLabelText('学号')).toHaveValue('20250117')
  expect(await listClasses(5)).toEqual(['820416'])

  await button('确认').click()
  await expect.element(warning).toBeVisible()
  await onServer(server => server.fail('/room/enroll', 0)) // carried out, but the answer gets lost
  await button('确认').last().click()
  // Success has to be shown although the answer to the enrolment was lost, and without a network
  // message. The new class then replaces the old one instead of joining it in the list.
  await expect.element(page.getByText('加入班级成功')).toBeVisible()
  await expect.element(page.getByText('网络不通')).not.toBeInTheDocument()
  expect(await listClasses(5)).toEqual(['573092'])
})

// Both codes are refused before the dialog for name and number opens, and the button can be used
// again for another code.
test.each([
  ['000000', '班级码不存在，请核对后重新输入'],
  ['304817', '班级已结课，无法加入'],
])('the code %s leads into no class', async (code, reason) => {
  await join('sun', code)
  await expect.element(page.getByText(reason)).toBeVisible()
  await expect.element(button('加入班级')).toBeEnabled()
  await expect.element(page.getByText('确认加入班级')).not.toBeInTheDocument()
})
