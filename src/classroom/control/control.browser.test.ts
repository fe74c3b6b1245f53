import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '@/service/settings'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

beforeEach(() => void (settings.mainSiteOrigin = settings.apiOrigin)) // which the links on slides lead to
const button = (name: string) => page.getByRole('button', { name, exact: true })

/** A lesson that the screen in front of the class is playing. */
const beginLesson = () =>
  onServer(async server => {
    const lesson = await server.callAs('wang', 'POST', '/classroom/begin', {
      coursewareId: 1,
      roomIds: [201],
    })
    return Number(lesson.id)
  })
const tellPhone = (type: string, metadata: object) =>
  onServer(
    ({ hubs }, type, metadata) =>
      hubs.push(({ hub }) => hub.endsWith('controlhub'), 'ReceiveAction', JSON.stringify({ type, metadata })),
    type,
    metadata,
  )
const isRegistered = () =>
  onServer(({ hubs }) =>
    [...hubs.connections].some(({ groups }) => [...groups].some(one => one.endsWith(':app'))),
  )

test('the phone follows the screen, also after a gap in the network, and runs the activity of a slide', async () => {
  const id = await beginLesson()
  await openScreen(`/classppt/1?state=class&classroomId=${id}`, { as: 'wang' })
  await expect.poll(isRegistered).toBe(true)
  await tellPhone('PLAY_PPT', { play: true })
  await tellPhone('GOTO_SLIDE', { page: 3 })
  const current = () => document.querySelector('.slide.current b')?.textContent
  await expect.poll(current).toBe('3')

  await onServer(({ hubs }) => hubs.connections.forEach(one => one.drop()))
  await expect.poll(isRegistered).toBe(false)
  await expect.poll(isRegistered, { timeout: 10_000 }).toBe(true)

  await button('开始').first().click()
  await button('发送').click()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
  const { x, y } = button('结束').element().getBoundingClientRect()
  expect(document.elementFromPoint(x + 20, y + 20)!.closest('button')).toBeNull() // for the second of two taps
  await button('结束').click()
  await expect.element(page.getByText('答题已结束')).toBeVisible()
  await tellPhone('CLOSE_ACTIVITY', {})
  await expect.element(page.getByText('答题已结束')).not.toBeInTheDocument()
})

test('an activity whose answer got lost isn’t started twice, even if nobody can tell at first', async () => {
  const id = await beginLesson()
  await openScreen(`/classppt/1?state=class&classroomId=${id}`, { as: 'wang' })
  await expect.poll(isRegistered).toBe(true)
  await tellPhone('PLAY_PPT', { play: true })
  await button('开始').first().click()
  await expect.element(button('发送')).toBeVisible()
  await onServer(server => {
    server.fail('/activity/create', 0)
    server.fail('/activity/checkresource')
  })
  await button('发送').click()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await button('发送').click()
  await expect.element(page.getByText('答题进行中')).toBeVisible()
  const count = await onServer(({ db }, id) => db.activities.filter(one => one.lessonId === id).length, id)
  expect(count).toBe(1)
})

test('what the screen opens starts nothing by itself', async () => {
  const id = await beginLesson()
  await openScreen(`/classppt/1?state=class&classroomId=${id}`, { as: 'wang' })
  await expect.poll(isRegistered).toBe(true)
  await tellPhone('PLAY_PPT', { play: true })
  await tellPhone('START_ACTIVITY', { urlObj: { type: 'post', id: '1', preview: '' } })
  await expect.element(button('发送')).toBeVisible()
  const count = await onServer(({ db }, id) => db.activities.filter(one => one.lessonId === id).length, id)
  expect(count).toBe(0)
})

test('a student joins an activity from the slides once it has begun', async () => {
  settings.officePreviewScript = `${settings.apiOrigin}/libs/officepreview.js`
  const id = await beginLesson()
  const query = `state=class&student=true&classroomId=${id}&name=顺序表`
  await openScreen(`/previewppt/1?${query}`, { as: 'lin' })
  const start = page.frameLocator(page.getByTitle('文档预览')).getByRole('link').nth(1)
  await start.click()
  await expect.element(page.getByText('该活动还没有推送')).toBeVisible()
  const activity = { classroomId: id, type: 'question', questionId: 1, duration: 300 }
  await onServer((server, body) => server.callAs('wang', 'POST', '/activity/create', body), activity)
  await start.click()
  await expect.element(button('提交')).toBeVisible()
})
