import { HttpTransportType, HubConnectionBuilder, LogLevel } from '@microsoft/signalr'

/** Some networks swallow the way to the hub. Browsers would wait for minutes, and so would all that follows. */
const LONGEST_OPENING_MS = 20_000

/** `getToken` only in the phone app; in browsers the cookie tells who connects. */
export function buildHub(address: string, getToken?: () => Promise<string>) {
  class Socket extends WebSocket {
    constructor(url: string) {
      super(url)
      const timer = setTimeout(() => this.close(), LONGEST_OPENING_MS)
      this.addEventListener('open', () => clearTimeout(timer))
    }
  }
  const options = {
    skipNegotiation: true,
    transport: HttpTransportType.WebSockets,
    WebSocket: Socket, // which the library's types keep to themselves
    ...(getToken && { accessTokenFactory: getToken }),
  }
  return new HubConnectionBuilder()
    .withUrl(address, options)
    .withAutomaticReconnect()
    .configureLogging(LogLevel.Warning) // below that it logs the address, with the token in it
    .build()
}
