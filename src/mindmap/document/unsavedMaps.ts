import { Notify } from 'quasar'
import type { Id } from '@/service/http/apiTypes'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { getPageOwner } from '@/service/session/pageOwner'
import { openDeviceDraft, type DeviceDraft } from '@/service/state/deviceDraft'
import { lacksPictures, leaveOutPictures, putPicturesBack } from './leftOutPictures'
import { markMap } from './markMap'
import type { MindMapDocument } from './mindMapDocument'

/** Marks of the maps that edits rest on: as they began, and as they were sent since. */
export interface MapBase {
  came: string[]
  sent: string[]
}
type UnsavedMap = DeviceDraft<MindMapDocument, MapBase>

/** The same for a map whose pictures found no room on the device. */
const markLight = (map: MindMapDocument) =>
  markMap(JSON.parse(leaveOutPictures(JSON.stringify(map))) as MindMapDocument)

/** What this page has edited. */
const inMemory = new Map<string, UnsavedMap>()
let release: (() => void) | undefined

/** Edits of the signed-in user's map of a book, until the platform has them. */
export function openUnsavedMap(bookId: Id) {
  const owner = getPageOwner()
  const getKey = (owner?: Id) => [owner, bookId].join(' ')
  const key = getKey(owner)
  const ofGuest = inMemory.get(getKey())
  if (owner && ofGuest) {
    inMemory.delete(getKey()) // who has signed in since
    if (!inMemory.has(key)) inMemory.set(key, ofGuest)
  }
  const device = openDeviceDraft<MindMapDocument, MapBase>('mind-map', bookId, leaveOutPictures)
  const find = (): UnsavedMap | null => inMemory.get(key) ?? device.find()
  return {
    find,
    /** The same with the pictures for which the device had no room: the platform's map has them. Null without that one. */
    restore(stored?: MindMapDocument) {
      const found = find()
      const text = !inMemory.has(key) && JSON.stringify(found)
      if (!text || !lacksPictures(text)) return found
      if (!stored) return null
      const tellMissing = () =>
        Notify.create({ type: 'warning', message: '有图片没能保留，请重新添加', group: 'map-pictures' })
      const map = JSON.parse(putPicturesBack(text, JSON.stringify(stored), tellMissing)) as UnsavedMap
      this.keep(map)
      return map
    },
    /** From now on the page doesn't reload by itself. */
    keep(map: UnsavedMap) {
      inMemory.set(key, map)
      device.keep(map)
      release ??= suppressNetworkReload(() => true)
    },
    /** The platform has this map, or it isn't wanted any more. Another page may have edited it further. */
    forget(map: MindMapDocument) {
      inMemory.delete(key)
      const kept = device.find()
      if (kept && markLight(kept.written) === markLight(map)) device.drop()
      if (inMemory.size) return
      release?.()
      release = undefined
    },
  }
}
