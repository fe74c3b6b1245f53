import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { defineComponent } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { server } from '../../../tests/setup/server'
import { useGlobalStore } from '../state/globalStore'
import { useUserStore } from '../state/userStore'
import { useAssistantPermissions } from './useAssistantPermissions'

const component = { render: () => null }
const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component }] })

beforeEach(() => {
  server.db.sessions[''] = { userId: 8, endsAt: Infinity }
  useUserStore().keepUserInfo({ id: 8 })
  const grant = { bookId: 12, userId: 8 }
  server.db.teamMembers = [
    { ...grant, semesterId: 50, permissionNames: ['ViewReport'] },
    { ...grant, semesterId: 51, permissionNames: ['PublishTask'] },
  ]
})

async function open(address: string) {
  await router.push(address)
  const Screen = defineComponent({ setup: () => useAssistantPermissions(), render: () => null })
  return mount(Screen, { global: { plugins: [router] } }).vm
}

test('an assistant may do what the teacher has granted for the semester', async () => {
  const { loadPermissions, checkPermission } = await open('/?from=assistant')
  await loadPermissions(12, 51)
  expect(checkPermission('PublishTask')).toBe(true)
  expect(checkPermission(['ManageTask', 'PublishTask'])).toBe(true)
  expect(checkPermission('ManageTask')).toBe(false)
})

test('when nothing can be learnt, an assistant may do nothing', async () => {
  const { loadPermissions, checkPermission } = await open('/?from=assistant')
  const failures = [
    () => void server.fail('/teachingteam/member/getpermission/12/51/8', 500),
    () => void server.fail('/teachingteam/member/getpermission/12/51/8', 0),
    () => useUserStore().clearStaleUserSession(),
  ]
  for (const fail of failures) {
    useGlobalStore().setAssistantPermissions(['PublishTask'])
    fail()
    await loadPermissions(12, 51)
    expect(checkPermission('PublishTask')).toBe(false)
  }
})

test('rights that a bad line has kept back come by themselves', async () => {
  const { loadPermissions, checkPermission } = await open('/?from=assistant')
  server.fail('/teachingteam/member/getpermission/12/51/8', 0)
  await loadPermissions(12, 51)
  await expect.poll(() => checkPermission('PublishTask'), { timeout: 8000 }).toBe(true)
})

test('the rights of the semester opened last hold, whichever answer comes first', async () => {
  const { loadPermissions, checkPermission } = await open('/?from=assistant')
  const release = server.hold('/teachingteam/member/getpermission/12/50/8')
  const late = loadPermissions(12, 50)
  await loadPermissions(12, 51)
  release()
  await late
  expect([checkPermission('PublishTask'), checkPermission('ViewReport')]).toEqual([true, false])
})

test('whoever did not come as an assistant is not held back', async () => {
  useGlobalStore().setAssistantPermissions(['ViewReport'])
  const { loadPermissions, checkPermission } = await open('/')
  expect(checkPermission('EndOrReopenRoom')).toBe(true)
  await loadPermissions(12, 51)
  expect(localStorage.getItem('assistantPermissions')).toBe(null)
})
