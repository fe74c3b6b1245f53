import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { isBookTeacher } from '@/service/book/isBookTeacher'
import { readViewer } from '@/service/book/useViewer'

/** Whether tasks are there for the user to do: for everybody but the book's author and the teacher whose book it is. */
export function useIsTaker() {
  const route = useRoute()
  return computed(() => !readViewer(route).isAuthor && !isBookTeacher())
}
