import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

const page = `<!doctype html><script>
  const { message, ...data } = Object.fromEntries(new URLSearchParams(location.search))
  const target = window.opener ?? window.parent
  target.postMessage({ message, data }, '*')
</script>`

/** A site that isn't the platform's. Each of its pages sends the message in its query to whoever holds or opened it. */
export async function startForeignSite() {
  const http = createServer((_, answer) => answer.setHeader('content-type', 'text/html').end(page))
  http.listen(0, 'localhost')
  await once(http, 'listening')
  return {
    origin: `http://localhost:${(http.address() as AddressInfo).port}`,
    close: () => void http.close().closeAllConnections(),
  }
}
