import { mount } from '@vue/test-utils'
import { onTestFinished } from 'vitest'
import { commands, page } from 'vitest/browser'
import { defineComponent, h, markRaw, type Component } from 'vue'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { getBookContents } from '@/service/api/books'
import { loadTeachingTeamPermissions } from '@/service/permissions/useAssistantPermissions'
import { useDialogStore } from '@/service/state/dialogStore'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { overlays } from '@/shell/areas'
import { dialogDrag } from '@/shell/boot/dialogDrag'
import { routes } from '@/shell/router/routes'
import { useDeviceClass } from '@/shell/start/useDeviceClass'
import { usePageTheme } from '@/shell/start/usePageTheme'
import { useReaderEvents } from '@/shell/start/useReaderEvents'
import { beginPage } from './beginPage'
import { onServer } from './onServer'

interface Visit {
  /** Who looks at it: lin studies in a class, wang teaches it, chen assists (stand-in/seed/accounts.ts). "": a guest. */
  as?: string
  /** The book that is open already, 12 for components. The reader's own addresses open theirs. */
  bookId?: number
  /** The chosen class; else the one in which the person reads that book. */
  roomId?: number
  /** Where a component finds itself: the address that its `useRoute()` tells. */
  at?: string
  /** A component's properties and listeners (`onClose`). `app.setProps` changes them. */
  props?: Record<string, unknown>
  /** Of the window, px: phones have 390, desktops 1440. */
  width?: number
}

const stores = [useGlobalStore(), useFocusStore(), useUserStore(), useDialogStore()]
const firstStates = stores.map(({ $state }) => ({ ...$state }))
function forgetVisit() {
  stores.forEach(({ $state }, index) => Object.assign($state, firstStates[index]))
  localStorage.clear()
  sessionStorage.clear()
  history.replaceState(null, '')
}

async function enterBook(bookId: number, chosenRoom?: number) {
  const [globalStore, focusStore] = [useGlobalStore(), useFocusStore()]
  const { data } = await getBookContents(bookId)
  globalStore.setBookInfo(data)
  const roomId = chosenRoom ?? data.roomId ?? null
  globalStore.setRoomId(roomId)
  if (roomId) await focusStore.checkSemesterEnded({ roomId })
  if (!data.isAssistant) return
  const rights = await loadTeachingTeamPermissions(bookId, data.semesterId)
  globalStore.setAssistantPermissions(rights?.permissions ?? [])
}

/**
 * Opens an address of the application, or one of its components, with all that the application has around it: its
 * routes, and the dialogs that appear above any screen. The next test knows nothing of the visit.
 */
export async function openScreen(screen: string | Component, visit: Visit = {}) {
  const isAddress = typeof screen === 'string'
  const { as: userName = '', bookId = isAddress ? undefined : 12, roomId, props, width = 390 } = visit
  const { at = isAddress ? screen : `/reader/${bookId}` } = visit
  onTestFinished(async () => {
    forgetVisit()
    await page.viewport(390, 844)
  })
  await page.viewport(width, width > 390 ? 900 : 844)

  const router = createRouter({ history: createMemoryHistory(), routes })
  const user = Object.assign(useUserStore(), { $router: markRaw(router) })
  beginPage()
  if (userName) await onServer((server, name) => server.signIn(name), userName)
  await user.fetchUserInfo()
  if (bookId) await enterBook(bookId, roomId)
  else if (roomId) useGlobalStore().setRoomId(roomId)
  await router.push(at)

  const Application = defineComponent({
    inheritAttrs: false,
    setup(_, { attrs }) {
      useDeviceClass()
      usePageTheme()
      useReaderEvents()
      return () => [h(isAddress ? RouterView : screen, attrs), ...overlays.map(overlay => h(overlay))]
    },
  })
  const app = mount(Application, {
    attrs: props,
    attachTo: document.body,
    global: { plugins: [router], directives: { dialogDrag } },
  })
  return { app, router }
}

/** A picture of what the test shows, for people to look at. */
export const photograph = (path: string) =>
  (commands as unknown as { photograph(path: string): Promise<void> }).photograph(path)
