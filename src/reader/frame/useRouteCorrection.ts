import { onScopeDispose } from 'vue'
import {
  isNavigationFailure,
  NavigationFailureType,
  useRoute,
  useRouter,
  type RouteLocationNormalized,
} from 'vue-router'
import type { RightPlace } from './readingPlace'

/**
 * Keeps the address of the open book right while the calling component lives: after every navigation, and whenever
 * the returned function is called. A navigation under way is never cut off.
 */
export function useRouteCorrection(options: {
  /** Where the address has to lead instead, if anywhere. */
  findRightPlace: (route: RouteLocationNormalized) => RightPlace | undefined
  onRight: () => void
  /** The right place can't be entered. */
  onFailed: () => void
}) {
  const router = useRouter()
  const { bookId } = useRoute().params
  const isLeft = ({ name, params }: RouteLocationNormalized) =>
    params.bookId !== bookId || !/^(Reader|Prepare)/.test(String(name))
  let isMoving = false
  let isCorrecting = false

  async function correctRoute(): Promise<void> {
    const route = router.currentRoute.value
    if (isMoving || isCorrecting || isLeft(route)) return // the end of a navigation decides again
    const place = options.findRightPlace(route)
    if (!place) return options.onRight()
    isCorrecting = true
    const failure = await router.replace(place).catch((error: unknown) => error)
    isCorrecting = false
    if (!failure || isNavigationFailure(failure, NavigationFailureType.cancelled)) return correctRoute()
    options.onFailed()
  }
  function rest() {
    isMoving = false
    void correctRoute()
  }

  const stops = [
    router.beforeEach(() => void (isMoving = true)),
    router.afterEach((_to, _from, failure) => {
      if (!isNavigationFailure(failure, NavigationFailureType.cancelled)) rest()
    }),
    router.onError(rest),
  ]
  onScopeDispose(() => stops.forEach(stop => stop()))
  return correctRoute
}
