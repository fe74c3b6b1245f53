import { afterFirstScreen } from '@/service/timing/afterFirstScreen'
import { lazyDialog } from './lazyDialog'

/**
 * Stands for the dialog that the kit builds from a title and a message. With all its form fields that one would be a
 * tenth of the start-up script; so it follows when the first screen is there, or is needed.
 */
// @ts-expect-error -- the kit has no types for its single files
const loadDialog = () => import('quasar/src/plugins/dialog/component/DialogPluginComponent.js')

// without a network nothing is tried ahead: some browsers never ask again for code that they couldn't have once
afterFirstScreen(() => navigator.onLine && loadDialog().catch(() => {}))
export default lazyDialog(loadDialog)
