import type { Server } from 'node:http'
import { WebSocketServer } from 'ws'
import type { Account } from './seed/accounts.ts'

const END = '\x1e' // closes every message of the protocol
type Message = { type?: number; target: string; invocationId?: string; arguments: never[] }

export interface HubConnection {
  hub: string
  user: Account
  groups: Set<string>
  send: (target: string, ...args: unknown[]) => void
  sendTo: (group: string, target: string, ...args: unknown[]) => void
  close: (allowReconnect: boolean) => void
  drop: () => void // as when the network is lost
}
/** Methods by hub and name. `OnConnected` is called for each new connection. */
export type Hubs = Record<string, Record<string, (connection: HubConnection, ...args: never[]) => unknown>>

/** Speaks the SignalR hub protocol in its JSON form over WebSockets, without the negotiation request. */
export function attachHubs(http: Server, hubs: Hubs, findUser: (token: string) => Account | undefined) {
  const connections = new Set<HubConnection>()
  const sockets = new WebSocketServer({ noServer: true })
  const push = (isMeant: (to: HubConnection) => boolean, target: string, ...args: unknown[]) =>
    connections.forEach(to => isMeant(to) && to.send(target, ...args))

  http.on('upgrade', (request, socket, head) => {
    socket.on('error', () => {}) // whoever called may have left by now, which would end the process
    const { pathname: hub, searchParams } = new URL(request.url ?? '', 'http://hub')
    const { authorization, cookie = '' } = request.headers
    const token = searchParams.get('access_token') || authorization?.slice('Bearer '.length)
    const user = findUser(token || /\bsid=([^;]+)/.exec(cookie)?.[1] || '')
    const methods = hubs[hub]
    if (!methods || !user) return socket.end(`HTTP/1.1 ${methods ? 401 : 404} Refused\r\n\r\n`)

    sockets.handleUpgrade(request, socket, head, ws => {
      const write = (message: object) => ws.send(JSON.stringify(message) + END)
      const connection: HubConnection = {
        hub,
        user,
        groups: new Set(),
        send: (target, ...args) => write({ type: 1, target, arguments: args }),
        sendTo: (group, ...message) => push(to => to.hub === hub && to.groups.has(group), ...message),
        close: allowReconnect => (write({ type: 7, allowReconnect }), ws.close()),
        drop: () => ws.terminate(),
      }
      const ping = setInterval(write, 15_000, { type: 6 }) // clients give up after 30 s of silence
      ws.on('close', () => (clearInterval(ping), connections.delete(connection)))
      const receive = async ({ type, target, invocationId, arguments: args }: Message) => {
        if (type === undefined) {
          connections.add(connection)
          write({}) // the handshake
          return void methods.OnConnected?.(connection)
        }
        if (type === 7) return ws.close()
        if (type !== 1) return // a ping
        const answer: Record<string, unknown> = { type: 3, invocationId }
        try {
          if (!Object.hasOwn(methods, target)) throw new Error(`Unknown hub method '${target}'`)
          answer.result = (await methods[target]!(connection, ...args)) ?? null
        } catch (error) {
          answer.error = (error as Error).message
        }
        if (invocationId) write(answer) // send() asks for no answer, invoke() does
      }

      let work = Promise.resolve() // one call of a connection at a time, in order
      ws.on('message', data => {
        for (const text of String(data).split(END).filter(Boolean))
          work = work.then(() => receive(JSON.parse(text))).catch(() => ws.close(1002))
      })
    })
  })
  return { connections, push }
}
