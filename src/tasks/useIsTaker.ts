import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { isBookTeacher } from '@/service/book/isBookTeacher'
import { queryText } from '@/service/web/queryText'

/** Whether tasks are there for the user to do: for everybody but the book's author and the teacher whose book it is. */
export function useIsTaker() {
  const route = useRoute()
  return computed(() => queryText(route.query.isAuthor) !== 'true' && !isBookTeacher())
}
