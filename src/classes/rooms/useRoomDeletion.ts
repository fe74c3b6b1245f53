/*
 * Deletes a class once the user has confirmed it, together with its semester where that was
 * agreed. The submit handler first looks up what would go, then asks, deletes, and finishes by
 * telling the result and leading back to MyRoom. What was agreed is kept outside the single
 * attempt, so a repeated one that finds the class already gone can still do the rest.
 */
import { Notify } from 'quasar'
import { useRoute, useRouter } from 'vue-router'
import { deleteRoom, getRoomDetails, getRoomListBySemester, type Room } from '@/service/api/rooms'
import { deleteSemester } from '@/service/api/semesters'
import { useConfirm } from '@/service/forms/useConfirm'
import { useFormSubmit } from '@/service/forms/useFormSubmit'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import type { Id } from '@/service/http/apiTypes'
import { settle, tellFailure } from '@/service/http/failures'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { withFrom } from '@/service/nav/withFrom'
import { useGlobalStore } from '@/service/state/globalStore'
import { queryText } from '@/service/web/queryText'
import { listSemesters } from './listSemesters'

const warn = (message: string) => void Notify.create({ type: 'warning', message })

/** "0" stands for the classes without a semester. */
const listRooms = (bookId: Id, semesterId: Id) =>
  getRoomListBySemester(Number(semesterId) ? { bookId, semesterId } : { bookId, isOld: true })

/** Deletes a class, and its semester when that was its last one. A book keeps one of each. */
export function useRoomDeletion() {
  const route = useRoute()
  const router = useRouter()
  const isStillHere = rememberScreen(router)
  const store = useGlobalStore()
  const confirm = useConfirm()
  const { blockIfRoomEnded } = useSemesterEndedGuard()

  /** Also to be deleted with the class that the user has agreed to delete. The answer to that may have got lost. */
  let agreed: { semesterId?: Id } = {}

  /** What would go: undefined when it mustn't, with the reason told. */
  async function findEffect(room: Room, semesterId: Id) {
    const bookId = room.book.id
    const rooms = await listRooms(bookId, semesterId)
    if (rooms.status !== 200) return (void settle(rooms), warn('获取班级列表失败'))
    // Ids are compared as text, so 51 and "51" are the same. A class that is not in the list has
    // either changed its semester or is gone, and its details tell which.
    if (!rooms.data.some(({ id }) => String(id) === String(room.id))) {
      const present = await getRoomDetails({ id: room.id })
      if (present.status === 200) return warn('班级已换到别的学期，请从那个学期打开')
      // Only 400 and 404 count as gone. Any other failure proves nothing about the class, so
      // nothing is finished on the strength of it.
      if (![400, 404].includes(present.status)) return tellFailure(present)
      settle(present)
      return void (await finish(room))
    }
    const semesters = await listSemesters(bookId, route)
    if (semesters.status !== 200) return (void settle(semesters), warn('获取学期列表失败'))
    const { items } = semesters.data
    // A semester without a count adds 0. Counts of 1 and 0 sum to 1 and are refused; 1 and 1 pass,
    // although the class is the last of its semester.
    if (items.reduce((sum, { roomCount = 0 }) => sum + roomCount, 0) === 1)
      return warn('每一本教材至少保留一个学期以及一个班级！')
    const semester = items.find(({ id }) => String(id) === String(semesterId))
    // An entry marked `isOld` is not taken along, even when its last class goes.
    return { isLast: rooms.data.length === 1, takesSemester: rooms.data.length === 1 && !semester?.isOld }
  }

  /** What is left to do once the class is gone. */
  async function finish(room: Room) {
    const { semesterId } = agreed
    if (String(store.roomId) === String(room.id)) store.setRoomId(null)
    // A failed or rejected answer counts as not empty, so in doubt the semester is kept.
    const isStillEmpty = async () => {
      const answer = await listRooms(room.book.id, semesterId!).catch(() => undefined)
      return answer?.status === 200 && !answer.data.length // somebody may have made a class there since the question
    }
    if (semesterId === undefined || !(await isStillEmpty()))
      Notify.create({ type: 'positive', message: '班级删除成功。' })
    else {
      // A rejection is settled here and leaves `answer` undefined; the branch below settles only
      // an answer that did arrive.
      const answer = await deleteSemester(semesterId).catch((error: object) => void settle(error))
      if (answer?.status === 200) Notify.create({ type: 'positive', message: '删除成功。' })
      else {
        if (answer) settle(answer)
        warn('班级已删除，但学期删除失败')
      }
    }
    if (isStillHere())
      await router.push({ name: 'MyRoom', params: { bookId: room.book.id }, query: withFrom(route) })
  }

  const { submitForm } = useFormSubmit(async (room: Room) => {
    if (blockIfRoomEnded(room.id, '删除班级')) return
    // The text "0" is not empty, so classes without a semester get past the check below.
    const semesterId = queryText(route.query.semesterId)
    if (!semesterId || !room.book?.id) return warn('获取学期或教材信息失败')
    const effect = await findEffect(room, semesterId)
    if (!effect || !isStillHere()) return
    const question = effect.isLast
      ? '您删除学期下的最后一个班级，则该学期也一并删除，确认删除？'
      : `请确认是否删除${room.name}？`
    if (!(await confirm(question, { color: 'negative' }))) return
    // Set before the request: if its answer is lost, the next attempt finds the class missing and
    // `finish` still knows the semester. An agreement without a semester clears an earlier one.
    agreed = effect.takesSemester ? { semesterId } : {}
    const { status } = await deleteRoom({ id: room.id })
    if (status === 200) await finish(room)
  })
  return submitForm
}
