import { HubConnectionState } from '@microsoft/signalr'
import { useDialogStore } from '@/service/state/dialogStore'
import { createHub } from '../hub/createHub'
import { receiveAction, type Actions, type ActionType } from './protocol'

let classroomId: number | undefined
/** The platform lets this phone steer the lesson. */
let isRegistered = false

const setConnected = (isConnected: boolean) => (useDialogStore().connectionStatus = isConnected)

const hub = createHub({
  path: '/signalr/controlhub',
  /** The screen's own answer makes the connection good. */
  async register(connection) {
    isRegistered = false
    await connection.invoke('ExitControl', classroomId, 'app').catch(() => {}) // a former role of this phone's
    await connection.invoke('Register', classroomId, 'app')
    isRegistered = true
    await sendAction('CONNECTED_STATUS', { end: true, status: true })
    await sendAction('INITIAL_STATUS', {})
  },
  onLost: () => setConnected(false),
  handlers: {
    ReceiveAction: (text: string) =>
      receiveAction(text, ({ end, status }) => {
        setConnected(status)
        if (end) void sendAction('CONNECTED_STATUS', { end: false, status: true })
      }),
  },
})
const findConnection = () => {
  const connection = hub.getConnection()
  return connection?.state === HubConnectionState.Connected ? connection : undefined
}

/** Tells the screen in front of the class. Without a connection nothing is sent, and the user sees that. */
export async function sendAction<Type extends ActionType>(type: Type, metadata: Actions[Type]) {
  const message = JSON.stringify({ type, timestamp: Date.now(), metadata })
  const sent = findConnection()?.invoke('SendAction', classroomId, 'web', message)
  await (sent ?? Promise.reject()).catch(() => setConnected(false))
}

/** Makes this phone the remote control of a lesson. False when it may not, or the hub can't be reached. */
export async function initControl(id: number) {
  classroomId = id
  await hub.open()
  return isRegistered && !!findConnection()
}

/** Gives the remote control back. */
export async function disconnectControl() {
  const connection = findConnection()
  if (connection) {
    await sendAction('CONNECTED_STATUS', { end: false, status: false })
    await connection.invoke('ExitControl', classroomId, 'app').catch(() => {})
  }
  await hub.close()
  setConnected(false)
}
