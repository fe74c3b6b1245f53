import type { Router } from 'vue-router'

/** Whether the application has a screen at `path`. Every other address is redirected to the store home. */
export const isRoute = (router: Router, path: string) =>
  path === '/' || router.resolve(path).matched.at(-1)?.redirect === undefined
