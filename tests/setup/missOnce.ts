import type { Page } from 'playwright'

/** For `visit`: a bad line keeps back each of these files when it is first asked for. They are added to `missed`. */
export const missOnce =
  (files: RegExp, missed = new Set<string>()) =>
  (page: Page) =>
    page.route(files, route => {
      const address = route.request().url()
      const isFirst = !missed.has(address)
      missed.add(address)
      return isFirst ? route.abort() : route.continue()
    })
