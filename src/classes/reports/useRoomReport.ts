import { computed, ref, shallowRef, watch } from 'vue'
import {
  getRoomReportByStudent,
  getRoomReportByTask,
  type RoomReportHead,
  type RoomStudyReport,
  type RoomTaskReport,
} from '@/service/api/studyReports'
import type { Id } from '@/service/http/apiTypes'
import { useAnswer } from '@/service/http/useAnswer'
import type { SortOrder } from '@/service/lists/sortBySchoolNo'
import { keepInHistory } from '@/service/nav/keepInHistory'
import { describeStudent, listCards } from './roomFigures'

export type ReportTab = 'student' | 'task'

/** The report of a class by student or by task, as `getTab` says. Each change of tab asks for it anew. */
export function useRoomReport(getRoomId: () => Id, getTab: () => ReportTab, isNarrow = false) {
  const sortOrder = ref<SortOrder>('')
  /** Part of a name or school number. */
  const keyword = ref('')
  if (isNarrow) keepInHistory({ sortOrder, keyword }) // a student's report is a page of its own there
  const { data, reason, load } = useAnswer<RoomStudyReport | RoomTaskReport>(() =>
    getTab() === 'task'
      ? getRoomReportByTask(getRoomId())
      : getRoomReportByStudent({
          roomid: getRoomId(),
          ...(isNarrow && { keyword: keyword.value }),
          ...(sortOrder.value && { sortBy: 'SchoolNo', sortOrder: sortOrder.value }),
        }),
  )
  watch([getTab, sortOrder, keyword], load, { immediate: true })

  /** Book and class stay while the figures change. */
  const head = shallowRef<RoomReportHead>()
  watch(data, report => (head.value = report ?? head.value))

  return {
    head,
    reason,
    load,
    sortOrder,
    keyword,
    students: computed(() => {
      const report = getTab() === 'student' && (data.value as Partial<RoomStudyReport> | undefined)
      return report && (report.items ?? []).map(one => describeStudent(one, isNarrow))
    }),
    cards: computed(() => getTab() === 'task' && data.value && listCards(data.value as RoomTaskReport)),
  }
}
