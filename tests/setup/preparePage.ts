import '@/ui/look.css'
import '@/shell/areas'
import { Notify } from 'quasar'
import { config, disableAutoUnmount, enableAutoUnmount } from '@vue/test-utils'
import { afterEach, beforeEach } from 'vitest'
import { BaseTransition, defineComponent, h, nextTick, type App } from 'vue'
import { readerHelpersPlugin } from '@/article/readerHelpersPlugin'
import { pinia } from '@/service/state/pinia'
import { watchDialogFocus } from '@/ui/dialogFocus'
import { installKit } from '@/ui/installKit'
import { beginPage } from './beginPage'

/** Takes no time, but tells of its end: the kit's loading sign keeps the page from scrolling until then. */
const InstantTransition = defineComponent({
  inheritAttrs: false,
  setup(_, { attrs, slots }) {
    const onAfterLeave = () => void nextTick(attrs.onAfterLeave as () => void)
    return () => h(BaseTransition, { onAfterLeave }, slots)
  },
})

/** Notices outlive their test, and the next one would take them for its own. */
const ends: (() => void)[] = []
afterEach(() => ends.splice(0).forEach(end => end()))
/** To install after the kit, which makes this function anew for each application. */
function collectNotices() {
  const { create } = Notify
  Notify.create = options => {
    const end = create(options)
    ends.push(end)
    return end
  }
}

/** Dialogs that a call has opened would lie above the next test's page. They are dismissed at once, without sliding away. */
afterEach(() => {
  for (const layer of document.querySelectorAll<Element & { __vue_app__?: App }>('[id^="q-portal--dialog"]'))
    layer.__vue_app__?._instance!.subTree.props!.onHide()
})

localStorage.clear() // left by the test file before; stores read it while they load
sessionStorage.clear()
config.global.plugins = [{ install: installKit }, { install: collectNotices }, pinia, readerHelpersPlugin]
config.global.stubs.transition = InstantTransition
watchDialogFocus()
disableAutoUnmount()
enableAutoUnmount(afterEach)
beforeEach(beginPage)

// a page that leaves is lost to its tests, and the run waits for it for ever
interface Leaving extends Event {
  destination: { sameDocument: boolean }
}
const { navigation } = window as unknown as { navigation: EventTarget }
navigation.addEventListener('navigate', event => {
  if (!(event as Leaving).destination.sameDocument) event.preventDefault()
})
