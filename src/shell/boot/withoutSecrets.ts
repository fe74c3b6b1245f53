import type { makeFetchTransport } from '@sentry/vue'

type Transport = ReturnType<typeof makeFetchTransport>
type Report = Parameters<Transport['send']>[0]
type Item = Report[1][number]

const NAMES = 'token|code|ticket|randstr|password|authorization'
/** How a value follows its name: in addresses, which may stand in other addresses, in words, and in JSON. */
const JOINTS = String.raw`=|%3D|:\s*(?:\\+"|')?(?:Bearer )?|\\*["']:\s*\\*["'](?:Bearer )?`
const SECRETS = new RegExp(String.raw`((?:${NAMES})(?:${JOINTS}))[^\s"'&#\\]+`, 'gi')

const maskText = (text: string) => text.replace(SECRETS, '$1…')
const mask = <Record>(record: Record) => JSON.parse(maskText(JSON.stringify(record))) as Record

/** A recording is a line about itself and its events. These travel compressed where the browser can do that. */
async function packRecording(text: string) {
  const masked = maskText(text)
  if (!('CompressionStream' in window)) return new TextEncoder().encode(masked)
  const start = masked.indexOf('\n') + 1
  const events = new Blob([masked.slice(start)]).stream().pipeThrough(new CompressionStream('deflate'))
  const parts = new Blob([masked.slice(0, start), await new Response(events).arrayBuffer()])
  return new Uint8Array(await parts.arrayBuffer())
}

async function maskItem([head, content]: Item) {
  if (typeof content !== 'string') return [head, mask(content)]
  const recording = await packRecording(content)
  return [{ ...head, length: recording.length }, recording]
}

/** Whatever the crash reporter sends goes through here, so that nobody finds a token or code in it that signs in. */
export const withoutSecrets = (transport: Transport): Transport => ({
  ...transport,
  send: async ([head, items]) =>
    transport.send([mask(head), await Promise.all((items as Item[]).map(maskItem))] as Report),
})
