import { createServer, request } from 'node:http'
import { connect, type AddressInfo } from 'node:net'
import { createGzip } from 'node:zlib'
import { chromium, devices, type Page } from 'playwright'
import { launchOptions } from '../tests/setup/browser.ts'

const BARE_PAGE = '<!doctype html><meta charset="utf-8"><title>三个词</title><p>一 二 三</p>'

/**
 * An old phone on a slow network: a processor four times slower than this one, 9 Mbit/s, 170 ms to the server, which
 * gzips its answers. How long that takes depends on this machine and on what else it does, so all times are told beside
 * the first paint of a page with three words, opened in the same minute: 2.5 means two and a half times as long.
 */
export async function startOldPhone(platformOrigin: string) {
  const front = createServer((call, reply) => {
    if (call.url === '/bare') return reply.setHeader('content-type', 'text/html').end(BARE_PAGE)
    const { method, headers } = call
    const forwarded = request(platformOrigin + call.url, { method, headers }, answer => {
      delete answer.headers['content-length']
      reply.writeHead(answer.statusCode!, { ...answer.headers, 'content-encoding': 'gzip' })
      answer.pipe(createGzip()).pipe(reply)
    })
    call.pipe(forwarded)
  })
  front.on('upgrade', (call, socket) => {
    const { port } = new URL(platformOrigin)
    const hub = connect(Number(port), 'localhost', () => {
      const headers = call.rawHeaders.map((text, index) => text + (index % 2 ? '\r\n' : ': ')).join('')
      hub.write(`GET ${call.url} HTTP/1.1\r\n${headers}\r\n`)
      hub.pipe(socket).pipe(hub)
    })
    for (const end of [hub, socket]) end.on('error', () => [hub, socket].forEach(one => one.destroy()))
  })
  await new Promise<void>(resolve => front.listen(0, 'localhost', resolve))
  const origin = `http://localhost:${(front.address() as AddressInfo).port}`
  const browser = await chromium.launch(launchOptions)

  /** Runs `work` on a page that nobody has opened before. */
  async function visit<Result>(work: (page: Page) => Promise<Result>) {
    const context = await browser.newContext(devices['Pixel 5'])
    const page = await context.newPage()
    const devTools = await context.newCDPSession(page)
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    await devTools.send('Network.enable')
    const throughput = 9_000_000 / 8
    await devTools.send('Network.emulateNetworkConditions', {
      offline: false,
      latency: 170,
      downloadThroughput: throughput,
      uploadThroughput: throughput,
    })
    const result = await work(page)
    await context.close()
    return result
  }

  const openBarePage = () =>
    visit(async page => {
      await page.goto(`${origin}/bare`)
      return readFirstPaint(page)
    })

  return {
    origin,
    visit,
    /** What other times are told beside, in ms. */
    async measureBarePage() {
      const paints = []
      for (let run = 0; run < 5; run++) paints.push(await openBarePage())
      return takeMedian(paints)
    },
    /** The medians of what `measure` finds, in ms, as multiples of the bare page's first paint. */
    async compare(runs: number, measure: () => Promise<Record<string, number>>) {
      const bare: number[] = []
      const found: Record<string, number[]> = {}
      for (let run = 0; run < runs; run++) {
        bare.push(await openBarePage())
        for (const [name, ms] of Object.entries(await measure())) (found[name] ??= []).push(ms)
      }
      const unit = takeMedian(bare)
      return Object.fromEntries(
        Object.entries(found).map(([name, times]) => [name, Number((takeMedian(times) / unit).toFixed(2))]),
      )
    },
    async close() {
      await browser.close()
      front.closeAllConnections()
      front.close()
    },
  }
}

const takeMedian = (numbers: number[]) => [...numbers].sort((a, b) => a - b)[numbers.length >> 1]!

/** When the open page first showed something, ms after it was asked for. */
export async function readFirstPaint(page: Page) {
  const entry = await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint')[0])
  return await entry.evaluate(paint => paint!.startTime)
}
