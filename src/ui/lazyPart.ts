import { defineAsyncComponent, type AsyncComponentOptions, type Component } from 'vue'
import { insistOn } from '@/service/web/insistOn'

/** A part of a screen that loads late. Nobody can ask for it again when the line was bad, so it tries by itself. */
export const lazyPart = <Part extends Component>(
  loader: () => Promise<{ default: Part }>,
  whileLoading: Pick<AsyncComponentOptions, 'loadingComponent' | 'delay'> = {},
) => defineAsyncComponent<Part>({ ...whileLoading, loader: () => insistOn(loader) })
