import { reactive, ref, watch } from 'vue'
import { getRoomStudentList } from '@/service/api/rooms'
import type { SortOrder } from '@/service/lists/sortBySchoolNo'
import { usePagedList } from '@/service/lists/usePagedList'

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
  const query = reactive<Query>({ roomId: getRoomId(), pageSize: 100, keyword: '', isPhoneMask: 'true' })
  const pages = usePagedList(loadStudents, query, 'students')
  const keyword = ref('')

  function reload() {
    pages.reset()
    query.roomId = getRoomId()
    query.keyword = keyword.value.trim()
    void pages.fetchData()
  }
  watch(getRoomId, () => {
    query.isPhoneMask = 'true'
    reload()
  })
  return {
    pages,
    keyword,
    query,
    reload,
    sort(order: SortOrder) {
      Object.assign(query, { sortBy: 'SchoolNo', sortOrder: order })
      reload()
    },
    togglePhones() {
      query.isPhoneMask = query.isPhoneMask === 'true' ? 'false' : 'true'
      reload()
    },
  }
}
