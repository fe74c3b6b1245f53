import { Notify } from 'quasar'
import { computed, toValue, type MaybeRefOrGetter, type Ref } from 'vue'
import type { Id } from '../http/apiTypes'
import { useFocusStore } from '../state/focusStore'
import { useGlobalStore } from '../state/globalStore'
import { useUserStore } from '../state/userStore'
import { isPast } from '../timing/isPast'

interface Room {
  id?: Id
  roomId?: Id
  isEnded?: boolean | null
}
type NotifyFunction = (notice: { type: 'warning'; message: string; position: 'top' }) => unknown

const ENDED_SELECT_MSG = {
  allEnded: '所选班级均已结课',
  partialFiltered: '已自动排除已结课班级',
  noneSelected: '请至少选择一个班级',
}

const toWarning = (message: string) => ({ type: 'warning', message, position: 'top' }) as const

/** What is left of a selection; null, with a warning, when that is nothing. */
function resolveActive<T>(
  chosen: T[],
  active: T[],
  notify?: NotifyFunction,
  onDropped?: (active: T[]) => void,
) {
  if (active.length === 0) {
    notify?.(toWarning(chosen.length ? ENDED_SELECT_MSG.allEnded : ENDED_SELECT_MSG.noneSelected))
    return null
  }
  if (active.length < chosen.length) {
    onDropped?.(active)
    notify?.(toWarning(ENDED_SELECT_MSG.partialFiltered))
  }
  return active
}

/** Keeps users from writing to semesters and classes that have ended. `ownRooms` are the calling screen's classes. */
export function useSemesterEndedGuard(ownRooms?: MaybeRefOrGetter<Room[] | undefined>) {
  const focus = useFocusStore()
  const globalStore = useGlobalStore()
  const user = useUserStore()

  const isRoomEnded = (room?: Room | null) => room?.isEnded === true
  /** What was learnt last about a class wins over the lists, which may be older. */
  function isRoomEndedById(id?: Id | null, rooms?: Room[]) {
    if (id == null || id === '') return false
    const known = focus.roomEndedMap[Number(id)]
    if (known !== undefined) return known
    const list: Room[] = rooms ?? toValue(ownRooms) ?? globalStore.roomList
    return isRoomEnded(list.find(room => [room.id, room.roomId].map(String).includes(String(id))))
  }

  const isCurrentRoomEnded = computed(() => focus.currentRoomEnded || isRoomEndedById(globalStore.roomId))
  const shouldBlockSemesterWrite = computed(() => focus.isSemesterEnded)
  const shouldBlockRoomWrite = computed(() => focus.isSemesterEnded || isCurrentRoomEnded.value)
  const shouldExcludeLearningFromReport = computed(() => user.isStudent && shouldBlockRoomWrite.value)

  function warnWhen(isEnded: boolean, message: string) {
    if (isEnded) Notify.create(toWarning(message))
    return isEnded
  }
  /** `action` is what can't be done any more, such as "发布任务". */
  const blockIfSemesterEnded = (action: string) =>
    warnWhen(focus.isSemesterEnded, `学期已结束，无法${action}`)
  const blockIfRoomEnded = (
    room: Room | Id | null | undefined,
    action: string,
    rooms?: Room[],
    message = `班级已结课，无法${action}`,
  ) => warnWhen(typeof room === 'object' ? isRoomEnded(room) : isRoomEndedById(room, rooms), message)

  /** What is written to the class that is open. */
  const blockIfOver = (action: string) =>
    blockIfSemesterEnded(action) || blockIfRoomEnded({ isEnded: isCurrentRoomEnded.value }, action)

  /** Only open tasks of students count: what is done, late or made up can be looked at for ever. */
  function blockStudentGotoComplete(task: {
    taskType?: string
    isMakeup?: boolean
    isCompleted?: boolean
    endTime?: string | null
  }) {
    const { taskType, isMakeup, isCompleted, endTime } = task
    if (!user.isStudent || !taskType || isMakeup || isCompleted || isPast(endTime)) return false
    return blockIfOver('完成任务')
  }

  const filterActiveRooms = <T extends Room>(rooms: T[]) => rooms.filter(room => !isRoomEnded(room))
  const filterActiveRoomIds = <T extends Id>(ids: T[], rooms?: Room[]) =>
    ids.filter(id => !isRoomEndedById(id, rooms))

  return {
    ENDED_SELECT_MSG,
    isRoomEnded,
    isRoomEndedById,
    isCurrentRoomEnded,
    shouldBlockRoomWrite,
    shouldBlockSemesterWrite,
    shouldExcludeLearningFromReport,
    blockIfSemesterEnded,
    blockIfRoomEnded,
    blockIfOver,
    blockStudentGotoComplete,
    filterActiveRooms,
    filterActiveRoomIds,
    areAllRoomIdsEnded: (ids: Id[], rooms?: Room[]) =>
      ids.length > 0 && filterActiveRoomIds(ids, rooms).length === 0,
    resolveActiveRoomObjects: <T extends Room>(rooms: T[], notify?: NotifyFunction) =>
      resolveActive(rooms, filterActiveRooms(rooms), notify),
    resolveActiveRoomIds: <T extends Id>(
      ids: T[],
      rooms?: Room[],
      notify?: NotifyFunction,
      { syncSelection }: { syncSelection?: (active: T[]) => void } = {},
    ) => resolveActive(ids, filterActiveRoomIds(ids, rooms), notify, syncSelection),
    /** Takes the ended classes out of a selection. */
    syncActiveRoomIdSelection<T extends Id>(
      selection: Ref<T[] | null | undefined>,
      rooms?: Room[],
      notify?: NotifyFunction,
    ) {
      const chosen = selection.value ?? []
      const active = filterActiveRoomIds(chosen, rooms)
      if (active.length < chosen.length) {
        selection.value = active
        if (active.length === 0) notify?.(toWarning(ENDED_SELECT_MSG.allEnded))
      }
      return active
    },
    /** Unlike the focus store's own, this also looks the class up in the lists. */
    syncCurrentRoomEnded: (roomId?: Id | null) => focus.setCurrentRoomEnded(isRoomEndedById(roomId)),
  }
}
