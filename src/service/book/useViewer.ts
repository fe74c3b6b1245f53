import { useRoute, type LocationQuery, type RouteRecordNameGeneric } from 'vue-router'
import { queryText } from '../web/queryText'

/** As whom somebody looks at a book, by the address. */
export const readViewer = ({ name, query }: { name?: RouteRecordNameGeneric; query: LocationQuery }) => ({
  /** As its author, whom no class concerns. */
  isAuthor: queryText(query.isAuthor) === 'true',
  /** As somebody who assists the teacher to whom it belongs. */
  isAssistant: queryText(query.from) === 'assistant',
  /** On the pages where it is prepared, as teachers and authors see it. */
  isPreparing: String(name).startsWith('Prepare'),
})

/** What a screen began with: one that is being left stays as it is. */
export const useViewer = () => readViewer(useRoute())
