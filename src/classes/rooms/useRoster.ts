import { reactive, ref, watch } from 'vue'
import { getRoomStudentList } from '@/service/api/rooms'
import type { SortOrder } from '@/service/lists/sortBySchoolNo'
import { usePagedList } from '@/service/lists/usePagedList'
import { keepInHistory } from '@/service/nav/keepInHistory'

type Query = Parameters<typeof getRoomStudentList>[0]

/** Lists know their entries by `id`. */
async function loadStudents(query: Query) {
  const answer = await getRoomStudentList(query)
  if (answer.status === 200)
    for (const student of answer.data.students.items) Object.assign(student, { id: student.userId })
  return answer
}

/** The students of a class, as they are searched, sorted and masked now. */
export function useRoster(getRoomId: () => number) {
  const keyword = ref('')
  const sortOrder = ref<SortOrder>('')
  keepInHistory({ keyword, sortOrder }) // the students' reports lead away
  const getFilter = () => ({
    keyword: keyword.value.trim(),
    ...(sortOrder.value && { sortBy: 'SchoolNo' as const, sortOrder: sortOrder.value }),
  })
  const query = reactive<Query>({
    roomId: getRoomId(),
    pageSize: 100,
    isPhoneMask: 'true',
    ...getFilter(),
  })
  const pages = usePagedList(loadStudents, query, 'students')

  /** Another class, or other students: nobody's number stays in sight. */
  function beginAnew() {
    query.isPhoneMask = 'true'
    reload()
  }
  function reload() {
    pages.reset()
    Object.assign(query, { roomId: getRoomId(), ...getFilter() })
    void pages.fetchData()
  }
  watch(getRoomId, beginAnew)
  return {
    pages,
    keyword,
    query,
    reload,
    beginAnew,
    sort(order: SortOrder) {
      sortOrder.value = order
      reload()
    },
    togglePhones() {
      query.isPhoneMask = query.isPhoneMask === 'true' ? 'false' : 'true'
      reload()
    },
  }
}
