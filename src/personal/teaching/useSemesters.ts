import { computed } from 'vue'
import { useRouter } from 'vue-router'
import { getSemesterListByBook, type Semester } from '@/service/api/semesters'
import { isDemoBookId } from '@/service/book/isTeacherView'
import { useAnswer } from '@/service/http/useAnswer'
import { keepHere, readKept } from '@/service/nav/keepInHistory'
import { useAssistantPermissions } from '@/service/permissions/useAssistantPermissions'
import { useGlobalStore } from '@/service/state/globalStore'

/** Nothing while one of them is unknown. */
function sum(semesters: Semester[], field: 'roomCount' | 'studentCount') {
  const total = semesters.reduce((total, semester) => total + (semester[field] ?? NaN), 0)
  return Number.isNaN(total) ? undefined : total
}

/** The semesters of a book, loaded at once. Old ones without classes don't show. */
export function useSemesters(bookId: string) {
  const store = useGlobalStore()
  const { isAssistantBook } = useAssistantPermissions()
  const isAssistant = isAssistantBook.value

  // the store holds the teacher whose book was opened last, the history the one whose book this is
  const { assistantUserId } = useRouter().options.history.state
  if (isAssistant && assistantUserId) store.setAssistantUserId(assistantUserId as number)
  // the same for a book that is only tried out, which may be taught with later
  const isDemo = readKept<boolean>('isDemo') ?? isDemoBookId(bookId)
  keepHere('isDemo', isDemo)
  if (isDemo) store.addDemoBookId(bookId)
  else store.removeDemoBookId(bookId)

  const {
    data,
    reason: failure,
    replace: fetchSemesters,
  } = useAnswer(() =>
    getSemesterListByBook({
      bookId,
      isOld: true,
      isdemo: isDemoBookId(bookId) || undefined,
      IsAssistant: isAssistant || undefined,
      userId: (isAssistant && store.assistantUserId) || undefined,
    }),
  )
  void fetchSemesters()

  const shown = computed(() => data.value?.items.filter(({ isOld, roomCount }) => !isOld || roomCount !== 0))
  return {
    isAssistant,
    fetchSemesters,
    failure,
    /** Missing until they are there. */
    shown,
    running: computed(() => shown.value?.filter(({ isEnded }) => !isEnded)),
    ended: computed(() => shown.value?.filter(({ isEnded }) => isEnded)),
    roomTotal: computed(() => shown.value && sum(shown.value, 'roomCount')),
    studentTotal: computed(() => shown.value && sum(shown.value, 'studentCount')),
  }
}
