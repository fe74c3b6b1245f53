/*
 * Drives the form for the user's own data in a browser, as the account `lin`, against a server
 * whose records the tests read and change directly. One test follows a save from a failed load to
 * the stored account and the user store. The other types during a save and checks that leaving the
 * page first needs consent.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { useUserStore } from '@/service/state/userStore'
import { makePicture } from '../../../tests/setup/makePicture'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const button = (name: string) => page.getByRole('button', { name })
const readAccount = () => onServer(({ db }) => db.accounts.find(({ userName }) => userName === 'lin')!)

test('a changed name and picture are seen everywhere once they are saved, and the rest stays', async () => {
  await onServer(server => server.fail('/my/info', 500, '服务器忙'))
  const { router } = await openScreen('/personal/editbaseinfo', { as: 'lin' })
  // what the form doesn't know yet would be wiped out by saving it
  await expect.element(page.getByRole('alert')).toHaveTextContent('服务器忙')
  await expect.element(button('保存')).not.toBeInTheDocument()
  await button('重新加载').click()

  const name = page.getByLabelText('姓名')
  await name.fill('   ')
  // The form was loaded before this change, so it holds the older faculty. The stored account must
  // still have 软件学院 after the save, which fails if the form sends back what it loaded.
  await onServer(({ db }) => {
    db.accounts.find(({ userName }) => userName === 'lin')!.faculty = '软件学院' // from another device
  })
  await button('保存').click()
  await expect.element(page.getByText('请输入姓名')).toBeVisible()
  await name.fill('林晓满')

  // Holding the upload's first step keeps the picture unfinished while Enter is pressed.
  const release = await hold('/oss/policy')
  const picture = makePicture('me.png')
  await userEvent.upload(page.getByLabelText('上传头像'), picture)
  await userEvent.type(name, '{Enter}') // the picture is still on its way
  await release()
  await expect.element(button('保存')).toHaveClass('q-btn--actionable') // a busy one takes no taps
  // Enter during the upload must neither save nor leave, or the account would go without its new
  // picture.
  expect(router.currentRoute.value.name).toBe('EditBasicInfo')
  await button('保存').click()

  await expect.element(page.getByRole('heading', { name: '林晓满' })).toBeVisible()
  const { userInfo } = useUserStore()
  const saved = await readAccount()
  expect(saved).toMatchObject({
    nickName: '林晓满',
    university: '东江信息职业技术学院',
    faculty: '软件学院',
    schoolNo: '20260005',
  })
  expect(saved.avatarImageKey).not.toContain('portrait')
  expect(userInfo).toMatchObject({ nickName: saved.nickName, avatarImageKey: saved.avatarImageKey })
})

test('what was typed goes only where the user agrees to lose it', async () => {
  const { router } = await openScreen('/personal/editbaseinfo', { as: 'lin' })
  // The answer to the save is held, so the school typed next isn't part of what was sent.
  const release = await hold('/my/updateinfo')
  await button('保存').click()
  await page.getByLabelText('学校').fill('另一所学校') // while the rest is being saved
  await release()
  await button('取消').click()
  // Not awaited, because the navigation waits for the answer that the next click gives.
  void router.push('/personal')
  await button('取消').click()
  await expect.element(page.getByLabelText('学校')).toHaveValue('另一所学校')
  await button('返回').click()
  await button('确认').click()
  await expect.element(page.getByText('东江信息职业技术学院')).toBeVisible()
})
