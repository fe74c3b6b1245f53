import { Loading } from 'quasar'
import { defineAsyncComponent, defineComponent, onMounted, onUnmounted, type Component } from 'vue'

/** The user hears of a dialog's code only when it is long on its way. */
const QUIET_MS = 200

/** Takes the place of a dialog from the start, as whoever has opened it may close it before its code is there. */
const Waiting = defineComponent({
  emits: ['hide'],
  setup(_, { emit, expose }) {
    expose({ show() {}, hide: () => emit('hide') }) // as the kit does with every dialog
    onUnmounted(Loading.show({ group: 'dialog', delay: QUIET_MS }))
    return () => null
  },
})

/** Takes the place of a dialog whose code can't be had, and counts as dismissed at once. */
const Missing = defineComponent({
  emits: ['hide'],
  setup(_, { emit }) {
    onMounted(() => emit('hide'))
    return () => null
  },
})

/** A dialog for `Dialog.create` that loads when it is first opened. */
export const lazyDialog = (loader: () => Promise<{ default: Component }>) =>
  defineAsyncComponent({ loader, loadingComponent: Waiting, delay: 0, errorComponent: Missing })
