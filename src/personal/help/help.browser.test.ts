/*
 * Opens the help and feedback screens on the test server and follows what a user would do there.
 * Feedback is the larger part: a draft has to outlive the page, an unfinished upload and a refusal
 * by the server, and is cleared only once it has been accepted. The last test then reads the
 * stored record from the server's database.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { endPage } from '../../../tests/setup/endPage'
import { makePicture } from '../../../tests/setup/makePicture'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const sees = (text: string) => expect.element(page.getByText(text).first()).toBeVisible()

test('help articles open in the reader, for those who may read them', async () => {
  // The first load has to fail, or there would be no button for loading again.
  await onServer(server => server.fail('/page/config'))
  const { router } = await openScreen('/personal/helpCenter', { as: 'lin' })
  await button('重新加载').click()
  await page.getByText('教师怎样备课').click()
  await sees('仅供认证教师查看')
  await page.getByText('怎样完成任务').click()
  await expect.poll(() => router.currentRoute.value.path).toBe('/reader/15/read/1592')
})

test('feedback is there again when a phone has ended the page for its camera', async () => {
  const { app } = await openScreen('/personal/feedback', { as: 'lin' })
  const text = page.getByRole('textbox', { name: '反馈内容' })
  await text.fill('视频放不出来')
  endPage(app)
  await openScreen('/personal/feedback', { as: 'lin' })
  await expect.element(text).toHaveValue('视频放不出来')
})

test('feedback goes out with its pictures and the device, and stays when it is refused', async () => {
  const { router } = await openScreen('/personal/feedback', { as: 'lin' })
  await button('提交反馈').click()
  await sees('请输入反馈内容')
  const text = page.getByRole('textbox', { name: '反馈内容' })
  const picture = makePicture('fault.png')
  const release = await hold('/oss/policy')
  await userEvent.upload(page.getByLabelText('上传图片或视频'), picture)
  // Not awaited, because the navigation stays open until the question about the unfinished upload
  // is answered on the next line.
  void router.push('/personal')
  await button('取消').click() // the picture is still on its way
  await release()
  await text.fill('视频放不出来')
  // The picture can be deleted once it has arrived, so submitting waits for this.
  await expect.element(button('删除')).toBeVisible()

  await onServer(server => server.fail('/feedback/create', 500, '服务器忙'))
  await button('提交反馈').click()
  await sees('服务器忙')
  await expect.element(text).toHaveValue('视频放不出来')
  await button('提交反馈').click()
  await sees('提交成功。')
  await expect.element(text).toHaveValue('')
  await expect.element(button('删除')).not.toBeInTheDocument()

  const [feedback, ...others] = await onServer(({ db }) => db.feedbacks)
  // Neither the empty attempt nor the refused one may have left a record.
  expect(others).toEqual([])
  expect(feedback).toMatchObject({ content: '视频放不出来', files: [{ fileName: 'fault.png' }] })
  // toMatchObject lets further fields pass; comparing the sorted keys does not.
  expect(Object.keys(feedback!.files[0]!).sort()).toEqual(['fileExt', 'fileKey', 'fileName', 'fileSize'])
  const device = JSON.parse(feedback!.device) as object
  expect(device).toMatchObject({ userAgent: navigator.userAgent, appId: null, appVersion: null })
  // JSON keeps null but drops undefined, so a fact that couldn't be read is missing here, while
  // appId above is null.
  expect(device).not.toHaveProperty('manufacturer')
})
