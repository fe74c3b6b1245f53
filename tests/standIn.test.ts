import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { keepState } from '../stand-in/keepState.ts'
import { startStandIn, type StandIn } from '../stand-in/startStandIn.ts'

async function start(options?: Parameters<typeof startStandIn>[1]) {
  const server = await startStandIn(0, options)
  // Belongs to the test that is running, so `start` has to be called from within one; the server
  // is closed even if an expectation fails.
  onTestFinished(() => server.close())
  return server
}

async function post({ origin }: StandIn, path: string, body: object) {
  const headers = { 'content-type': 'application/json' }
  // `fetch` resolves for a 400 as it does for a 200, so a refusal reaches the expectations as a
  // status and not as an exception.
  const answer = await fetch(`${origin}/api-v2${path}`, {
    method: 'POST',
    headers,
    body: JSON.stringify(body),
  })
  return { status: answer.status, data: await answer.json() }
}

async function requestCode(server: StandIn, phoneNumber: string) {
  const { ticket: captcha, randstr } = server.passCaptcha()
  await post(server, '/account/sendmobilecode', { phoneNumber, captcha, randstr })
  // Index 0 suffices because each test requests a single code.
  return server.db.smsCodes[0]!.code
}

const phoneNumber = '13912345678'
const newcomer = { phoneNumber, userType: 'teacher', useToken: true }

test('an account opened before a restart is there afterwards, unless a fresh start was asked for', async () => {
  const file = join(mkdtempSync(join(tmpdir(), 'platform-')), 'state.json')
  const server = await start(keepState(file))
  const code = await requestCode(server, phoneNumber)
  expect((await post(server, '/account/registerorsignin', { ...newcomer, code })).status).toBe(200)

  const isKnown = ({ db }: { db: StandIn['db'] }) => db.accounts.some(one => one.phoneNumber === phoneNumber)
  expect(isKnown(keepState(file))).toBe(true)
  const text = readFileSync(file, 'utf8')
  // One text is cut short by nine characters, the other is whole but names another version. Either
  // must lead to a state without the account, not to an exception.
  for (const unusable of [text.slice(0, -9), text.replace(/"version":"\w+"/, '"version":"old"')]) {
    writeFileSync(file, unusable)
    expect(isKnown(keepState(file))).toBe(false)
  }
  // The good text goes back first, so that the account's absence is due to the second argument and
  // not to the file spoilt above.
  writeFileSync(file, text)
  expect(isKnown(keepState(file, true))).toBe(false)
})

test('a refresh token buys one new pair, and none once the password has been reset', async () => {
  const server = await start()
  const code = await requestCode(server, phoneNumber)
  const { data: first } = await post(server, '/account/registerorsignin', { ...newcomer, code })
  const { data: second } = await post(server, '/account/refreshtoken', first)
  // The first pair was used up by the call before. The second isn't tried before the reset, so its
  // refusal below can't come from having been used.
  expect(await post(server, '/account/refreshtoken', first)).toMatchObject({ status: 400 })

  server.db.smsCodes.push({ phoneNumber, type: 'forgetpassword', code: '123456', sentAt: Date.now() })
  const reset = { phoneNumber, code: '123456', password: 'New-pass1' }
  expect((await post(server, '/account/resetpassword', reset)).status).toBe(200)
  expect(await post(server, '/account/refreshtoken', second)).toMatchObject({ status: 400 })
})

test('after five wrong guesses the right SMS code is refused as well', async () => {
  const server = await start()
  const code = await requestCode(server, phoneNumber)
  // Wrong whichever code was drawn: for 000000 the guess is 000001, for any other it is 000000.
  const wrong = code === '000000' ? '000001' : '000000'
  for (const guess of [wrong, wrong, wrong, wrong, wrong, code])
    expect((await post(server, '/account/registerorsignin', { ...newcomer, code: guess })).status).toBe(400)
})

test('a section that was read stays read in the reports when it is opened again', async () => {
  const server = await start()
  const readReport = async () =>
    (await server.callAs('lin', 'GET', '/book/report/bychapter?bookId=12')).readingProgress
  await server.callAs('lin', 'POST', '/book/studylog?articleId=1211&percent=100')
  const report = await readReport()
  // Less than the 100 percent logged before; a report that took the latest value would now differ.
  await server.callAs('lin', 'POST', '/book/studylog?articleId=1211&percent=40')
  expect(await readReport()).toEqual(report)
})
