/*
 * Turns a bus event into a navigation to a `Prepare…` or `Reader…` route, and stops the sound once
 * the path leaves both areas. It has to be called in a component's setup, where the router and the
 * route are injected.
 */
import { watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { areaPorts } from '@/service/areaPorts'
import { isTeacherView } from '@/service/book/isTeacherView'
import type { GotoReaderPayload } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { useBusEvent } from '@/service/state/useBusEvent'
import { useUserStore } from '@/service/state/userStore'

const isInReader = (path: string) => path.includes('/reader/') || path.includes('/prepare/')

/** Opens books for the screens that ask for it, and ends what played when the reader is left. */
export function useReaderEvents() {
  const router = useRouter()
  const route = useRoute()
  const store = useGlobalStore()
  const user = useUserStore()

  /** Teachers get the preparation mode, where it has the tab. */
  function routeToReader({ name, params, query, isTeacher }: GotoReaderPayload) {
    // Without a `bookId` in the payload, the one in the address counts, then the one of the book
    // in the store. A teacher still gets the reader where no `Prepare…` route of that name exists.
    const isPreparing =
      isTeacherView({
        userStore: user,
        bookInfo: store.bookInfo,
        routeQuery: route.query,
        bookId: params.bookId ?? String(route.params.bookId ?? store.bookInfo.id),
        forceTeacher: isTeacher,
      }) && router.hasRoute(`Prepare${name}`)
    // The current query is spread last, so it overrides the payload's.
    void router.push(
      isPreparing
        ? { name: `Prepare${name}`, params, query: { ...query, ...route.query } }
        : { name: `Reader${name}`, params, query },
    )
  }
  useBusEvent('gotoReaderEvent', routeToReader)

  // Watches a boolean, so a move from one book or mode to another changes nothing.
  watch(
    () => isInReader(route.path),
    isReading => {
      if (!isReading) areaPorts.stopAudio()
    },
  )
}
