import { defineAsyncComponent, type AsyncComponentOptions, type Component } from 'vue'

const MOST_TRIES = 5
const PAUSE_MS = 3000

/** A part of a screen that loads late. Nobody can ask for it again when the line was bad, so it tries by itself. */
export const lazyPart = <Part extends Component>(
  loader: () => Promise<{ default: Part }>,
  whileLoading: Pick<AsyncComponentOptions, 'loadingComponent' | 'delay'> = {},
) =>
  defineAsyncComponent<Part>({
    ...whileLoading,
    loader,
    onError(_error, retry, fail, tries) {
      if (tries < MOST_TRIES) setTimeout(retry, tries * PAUSE_MS)
      else fail()
    },
  })
