/*
 * Runs the pages as inside an Android app, with a made-up bridge in place of the phone. startApp
 * puts the bridge, the consent and, if given, a session into the browser before the page's own
 * scripts run. The bridge writes down the name of each recorded call in window.asked and keeps the
 * page's handler for the back button, so tests can read the calls and press the button. Versions,
 * sessions and connections are changed on the server's side.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { grantTokens } from '../stand-in/sessions.ts'
import { phone, server, visit } from './setup/visit.ts'

declare global {
  interface Window {
    /** What the page asked of the phone app. */
    asked: string[]
    /**
     * Missing until the page has registered its handler for the back button.
     */
    pressBack: () => void
  }
}

/** Stands for an Android phone around the page. */
function imitateApp() {
  // Runs anew with each load, so after a reload the list holds only the calls of that load.
  window.asked = []
  // Makes a method that records its name when called, not when the bridge is built, and resolves
  // to the given result.
  const answer = (name: string, result?: unknown) => async () => {
    window.asked.push(name)
    return result
  }
  Object.assign(window, {
    nativeBridge: {
      platform: 'android',
      app: {
        getInfo: answer('getInfo', { id: 'app', version: '3.4.1' }),
        exitApp: answer('exitApp'),
        addListener: async (event: string, handler: () => void) => {
          if (event === 'backButton') window.pressBack = handler
        },
      },
      bugly: { initBugly: answer('initBugly') },
      mobileLogin: { onekeyInit: () => Promise.reject(new Error('no SIM card')) },
      safeArea: {
        getInsets: answer('getInsets', { top: 96, bottom: 48 }),
        addListener: answer('watchInsets'),
      },
      statusBar: { setBackgroundColor: answer('setBackgroundColor'), setStyle: answer('setStyle') },
    },
  })
}

const startApp = ({ hasConsent = true, token = '' } = {}) =>
  visit('/', {
    device: { ...phone, viewport: { width: 390, height: 844 }, deviceScaleFactor: 3 },
    async prepare(page) {
      await page.addInitScript(imitateApp)
      if (hasConsent)
        await page.addInitScript(() => localStorage.setItem('CapacitorStorage.agreementPrivacy', 'accept'))
      if (token)
        await page.addInitScript(record => {
          // Init scripts run at each load. Without this check a reload would put back the first
          // record over one that was changed since.
          if (!localStorage.getItem('CapacitorStorage.token'))
            localStorage.setItem('CapacitorStorage.token', record)
        }, token)
    },
  })
const tabBar = (page: Page) => page.getByRole('navigation')
const asked = (page: Page) => page.evaluate(() => window.asked)

test('nothing shows or is reported before the user agrees to the privacy terms, once', async () => {
  const page = await startApp({ hasConsent: false })
  await page.getByRole('button', { name: '拒绝' }).click()
  expect(await asked(page)).toContain('exitApp')

  // Refusing isn't remembered as an answer: the terms must come up again.
  await page.reload()
  await page.getByText('温馨提示').waitFor()
  expect(await tabBar(page).count()).toBe(0)
  expect(await asked(page)).not.toContain('initBugly')
  await page.getByRole('button', { name: '同意' }).click()
  await tabBar(page).waitFor()
  await expect.poll(() => asked(page)).toContain('initBugly')

  await page.reload()
  await tabBar(page).waitFor()
  expect(await page.getByText('温馨提示').count()).toBe(0)
})

test('pages know the insets of an Android phone in their own pixels, and what is typed stands below them', async () => {
  const page = await startApp()
  await tabBar(page).waitFor()
  const style = await page.locator('html').getAttribute('style')
  // The bridge reports 96 and 48 in the phone's pixels; at a scale of 3 that makes 32 and 16 in
  // the page's. The sides were not given and become 0.
  expect(style).toBe(
    '--app-safe-top: 32px; --app-safe-bottom: 16px; --app-safe-left: 0px; --app-safe-right: 0px;',
  )
  await page.goto(`${page.url().split('#')[0]}#/personal/certification`)
  await page.getByPlaceholder('请选择或输入您的学校').tap({ force: true })
  const school = page.getByRole('dialog').getByRole('combobox')
  // 32 is the upper inset from the test's bridge, so the field must not begin under the status
  // bar. The poll lets the dialog finish moving.
  await expect.poll(async () => (await school.boundingBox())?.y).toBeGreaterThanOrEqual(32)
})

test('the platform knows an installation again', async () => {
  const page = await startApp()
  const readId = async () => {
    const { anonymousUserId } = (await page.waitForRequest('**/app/device')).postDataJSON()
    return anonymousUserId as string
  }
  // readId comes first in the list, so it is already waiting for the request when the reload
  // starts.
  const [id] = await Promise.all([readId(), page.reload()])
  // The start of a random UUID, whose third group begins with the version, 4.
  expect(id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4/)
  expect(await Promise.all([readId(), page.reload()])).toContain(id)
})

test('a new version is offered once, and demanded when this one is too old', async () => {
  // The app says it is 3.4.1. That is above the oldest version allowed, 3.0.0, and below the
  // latest, 3.10.0, if the parts are compared as numbers; as text, 3.10.0 would come before 3.4.1.
  server.db.appRelease.android = '3.0.0'
  server.db.appRelease.latest.android = '3.10.0'
  const page = await startApp()
  await page.getByText('已有新版本 3.10.0').waitFor()
  await page.getByRole('button', { name: '关闭' }).click()

  // Still newer than the app, but older than the 3.10.0 that was already turned down, so nothing
  // is offered. Compared as text, 3.9.0 would wrongly count as newer than 3.10.0.
  server.db.appRelease.latest.android = '3.9.0'
  await page.reload()
  await tabBar(page).waitFor()
  // Lets the requests finish, as a dialog could otherwise still come after the count.
  await page.waitForLoadState('networkidle')
  expect(await page.getByRole('dialog').count()).toBe(0)

  // Now 3.4.1 is below the oldest version allowed, so Escape must not close the dialog, and
  // pressing back twice leaves the app.
  server.db.appRelease.android = '3.5.0'
  await page.reload()
  await page.getByText('为了更好的体验，请升级APP。').waitFor()
  await page.keyboard.press('Escape')
  expect(await page.getByRole('dialog').isVisible()).toBe(true)
  await page.evaluate(() => (window.pressBack(), window.pressBack()))
  expect(await asked(page)).toContain('exitApp')
})

test('who has chosen a college whose site is gone gets back to the main one', async () => {
  const page = await startApp()
  // Requests to hosts that begin with gone fail, as they would for a site that no longer answers.
  await page.route(/\/\/gone\./, route => route.abort())
  await page.evaluate(() => localStorage.setItem('tenantItem', '{"identifier":"gone","name":"旧学院"}'))
  await page.reload()
  await page.getByRole('button', { name: '切换到主网站' }).click()
  await page.getByRole('link', { name: '数据结构' }).first().waitFor()
})

test('two presses of the back button on the store home close the app', async () => {
  const page = await startApp()
  // The handler is registered some time after loading; a press before that would call undefined.
  await page.waitForFunction(() => window.pressBack)
  await tabBar(page).getByText('我的').click()
  await page.waitForURL('**#/personal')
  // Even two presses without a pause must not close the app from a page other than the store's
  // home.
  await page.evaluate(() => (window.pressBack(), window.pressBack()))
  expect(await asked(page)).not.toContain('exitApp')

  await tabBar(page).getByText('首页').click()
  await page.waitForURL('**#/index')
  await page.evaluate(() => window.pressBack())
  await page.getByText('再按一次退出应用').waitFor()
  // The first press only brings up the hint; it takes the second to close the app.
  expect(await asked(page)).not.toContain('exitApp')
  await page.evaluate(() => window.pressBack())
  expect(await asked(page)).toContain('exitApp')
})

test('teachers can paste what they ask their classes', async () => {
  const page = await startApp({ token: JSON.stringify({ ...grantTokens(server.db, 7), date: Date.now() }) })
  const isMenuOffered = () => page.evaluate(() => localStorage.getItem('CapacitorStorage.showDefaultMenu'))
  await page.goto(`${page.url().split('#')[0]}#/teachingvote?bookId=12&semesterId=51`)
  await page.getByPlaceholder('请输入投票内容').waitFor()
  expect(await isMenuOffered()).toBe('true')
  await page.evaluate(() => void (location.hash = '#/activityrecord?bookId=12&semesterId=51'))
  // The setting holds only while the form is open, so going to another page must switch it off
  // again.
  await expect.poll(isMenuOffered).toBe('false')
})

test('an app that was away for longer than its session lasts hears of its class again', async () => {
  const page = await startApp({ token: JSON.stringify({ ...grantTokens(server.db, 5), date: Date.now() }) })
  const { connections } = server.hubs
  await expect.poll(() => connections.size).toBe(1)
  // Kept so that the new connection can be told from the old one.
  const [former] = connections
  await page.evaluate(() => {
    // A date of 0 makes the page's record as old as can be, while its tokens stay in place.
    const record = JSON.parse(localStorage.getItem('CapacitorStorage.token')!)
    localStorage.setItem('CapacitorStorage.token', JSON.stringify({ ...record, date: 0 }))
  })
  // The sessions end before the connection is dropped, so the page can't come back with what it
  // had.
  server.expireSessions()
  former!.drop()
  // A count of 1 alone could still be the old connection, so it must also be another one.
  await expect.poll(() => connections.size === 1 && !connections.has(former!)).toBe(true)
})
