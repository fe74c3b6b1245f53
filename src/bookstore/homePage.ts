import { getHomePage } from '@/service/api/pages'
import { useCachedData } from '@/service/lists/useCachedData'

const KEY = 'getHomeInfoApi'

/** What the store's home shows, of the main site or of a college's. */
export const useHomePage = () => useCachedData(KEY, getHomePage)

/** Another college's site has another one. */
export const dropHomePage = () => useCachedData(KEY).deleteCachedData()
