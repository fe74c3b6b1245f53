import { defineAsyncComponent, type AsyncComponentOptions, type Component } from 'vue'

/** For some minutes: whoever waits for a live activity would hear of none any more. */
const MOST_TRIES = 20
const PAUSE_MS = 3000
const LONGEST_PAUSE_MS = 15_000

/** A part of a screen that loads late. Nobody can ask for it again when the line was bad, so it tries by itself. */
export const lazyPart = <Part extends Component>(
  loader: () => Promise<{ default: Part }>,
  whileLoading: Pick<AsyncComponentOptions, 'loadingComponent' | 'delay'> = {},
) =>
  defineAsyncComponent<Part>({
    ...whileLoading,
    loader,
    onError(_error, retry, fail, tries) {
      if (tries < MOST_TRIES) setTimeout(retry, Math.min(tries * PAUSE_MS, LONGEST_PAUSE_MS))
      else fail()
    },
  })
