import { HubConnectionState, type HubConnection } from '@microsoft/signalr'
import { serverOrigin } from '@/service/http/serverOrigin'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { getLiveToken } from '@/service/session/getLiveToken'
import { bus } from '@/service/state/bus'
import { buildHub } from './buildHub'

/** How often in a row a lost connection is opened again. Whoever looks at the page again has another go. */
const MOST_TRIES = 5
const LONGEST_WAIT_MS = 30_000

interface HubOptions {
  /** "/signalr/livehub" */
  path: string
  /** What the server sends, by name. */
  handlers: Record<string, (payload: never) => void>
  /** Says who is there, after each start and each gap in the network. */
  register: (hub: HubConnection) => unknown
  /** Nothing arrives until the next `register`. */
  onLost?: () => void
}

/** A connection to one of the platform's hubs that stays open until it is closed, whatever the network does. */
export function createHub({ path, handlers, register, onLost }: HubOptions) {
  let hub: HubConnection | undefined
  let connectedToken = ''
  let isWanted = false
  let isSeen = true
  let tries = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopWatching: Promise<{ remove: () => Promise<void> }> | undefined
  /** One step at a time, in the order in which they were asked for. */
  let work = Promise.resolve()
  const queue = (step: () => Promise<void>) => (work = work.then(step).catch(() => {}))

  async function tearDown() {
    const former = hub
    hub = undefined
    await former?.stop().catch(() => {})
  }

  function planNext() {
    if (!isWanted || !isSeen || tries >= MOST_TRIES) return
    clearTimeout(timer)
    timer = setTimeout(open, Math.min(1000 * 2 ** tries++, LONGEST_WAIT_MS))
  }

  async function connect() {
    const token = platformFlags.isNativeMobile ? await getLiveToken() : ''
    if (!isWanted) return
    // one that waits for its next try may do so for half a minute
    const isSound =
      hub?.state === HubConnectionState.Connected || hub?.state === HubConnectionState.Connecting
    if (isSound && token === connectedToken) return
    await tearDown()
    if (!isWanted) return
    connectedToken = token
    const own = buildHub(serverOrigin() + path, platformFlags.isNativeMobile ? getLiveToken : undefined)
    hub = own
    const isCurrent = () => hub === own
    for (const [name, handle] of Object.entries(handlers))
      own.on(name, (payload: never) => isCurrent() && handle(payload))
    const enter = () => isCurrent() && register(own)
    own.onreconnecting(() => isCurrent() && onLost?.())
    own.onreconnected(enter)
    own.onclose(() => {
      if (!isCurrent()) return // it was closed on purpose
      onLost?.()
      planNext()
    })
    try {
      await own.start()
      tries = 0
      await enter()
    } catch {
      planNext()
    }
  }

  /** Somebody looks at the page again, the network is back, or the session has new tokens. */
  function wake() {
    tries = 0
    if (isWanted) void queue(connect)
  }
  /** The connection that stands needs none. */
  const onNewToken = () => hub?.state !== HubConnectionState.Connected && wake()
  /** Opens it, or opens it anew for whoever is signed in now. */
  function open() {
    isWanted = true
    addEventListener('online', wake)
    bus.off('tokenSaved', onNewToken)
    bus.on('tokenSaved', onNewToken)
    stopWatching ??= native.app.addListener('appStateChange', ({ isActive }) => {
      isSeen = isActive
      if (isActive) wake()
    })
    return queue(connect)
  }
  /** Nothing arrives any more from now on. */
  async function close() {
    isWanted = false
    isSeen = true // of whoever opens it next
    clearTimeout(timer)
    removeEventListener('online', wake)
    bus.off('tokenSaved', onNewToken)
    const watching = stopWatching
    stopWatching = undefined
    await queue(tearDown)
    await (await watching)?.remove()
  }
  return { open, close, getConnection: () => hub }
}
