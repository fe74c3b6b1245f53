import { keepHere } from './keepInHistory'

/** Loads the open book anew, for another class. Who stays, for something that they are writing, stays in the class, too. */
export function reopenForRoom(roomId: number) {
  keepHere('roomId', roomId)
  location.reload()
}
