import { HttpTransportType, HubConnectionBuilder, LogLevel } from '@microsoft/signalr'

/** `getToken` only in the phone app; in browsers the cookie tells who connects. */
export const buildHub = (address: string, getToken?: () => Promise<string>) =>
  new HubConnectionBuilder()
    .withUrl(address, {
      skipNegotiation: true,
      transport: HttpTransportType.WebSockets,
      ...(getToken && { accessTokenFactory: getToken }),
    })
    .withAutomaticReconnect()
    .configureLogging(LogLevel.Warning) // below that it logs the address, with the token in it
    .build()
