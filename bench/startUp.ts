/**
 * How fast the store home starts on a phone: `npx tsx bench/startUp.ts`
 * Production build, gzipped as real servers do, a processor four times slower than this one, 9 Mbit/s.
 * The editor and the formula typesetter load later and don't count.
 */
import { createServer, request, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createGzip } from 'node:zlib'
import { chromium, devices } from 'playwright'
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { startStandIn } from '../stand-in/startStandIn.ts'
import { launchOptions } from '../tests/setup/browser.ts'

const RUNS = 5

buildWhenChanged()
const platform = await startStandIn()
const browser = await chromium.launch(launchOptions)
const front = await startCompressing(platform.origin)

const runs = []
for (let run = 0; run < RUNS; run++) runs.push(await measure(`http://localhost:${front.port}/m/index.html`))
runs.sort((a, b) => a.paintMs - b.paintMs)
const { paintMs, scriptBytes } = runs[Math.floor(RUNS / 2)]!
console.log(`First contentful paint: ${Math.round(paintMs)} ms (median of ${RUNS})`)
console.log(`Start-up JavaScript, gzipped: ${Math.round(scriptBytes / 1000)} kB`)

await browser.close()
front.server.close()
await platform.close()

/** Opens the page like a first visitor. */
async function measure(address: string) {
  const context = await browser.newContext(devices['Pixel 5'])
  const page = await context.newPage()
  const devTools = await context.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await devTools.send('Network.enable')
  const throughput = 9_000_000 / 8
  await devTools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 40,
    downloadThroughput: throughput,
    uploadThroughput: throughput,
  })
  await page.goto(address)
  await page.waitForLoadState('networkidle')
  const figures = await page.evaluate(() => {
    const resources = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    const scripts = resources.filter(({ name }) => name.endsWith('.js'))
    return {
      paintMs: performance.getEntriesByName('first-contentful-paint')[0]!.startTime,
      scriptBytes: scripts.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
    }
  })
  await context.close()
  return figures
}

/** The same site, with gzipped answers. */
async function startCompressing(origin: string) {
  const server: Server = createServer((call, reply) => {
    const { method, headers } = call
    const forwarded = request(origin + call.url, { method, headers }, answer => {
      delete answer.headers['content-length']
      reply.writeHead(answer.statusCode!, { ...answer.headers, 'content-encoding': 'gzip' })
      answer.pipe(createGzip()).pipe(reply)
    })
    call.pipe(forwarded)
  })
  await new Promise<void>(resolve => server.listen(0, 'localhost', resolve))
  return { server, port: (server.address() as AddressInfo).port }
}
