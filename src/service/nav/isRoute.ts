import type { Router } from 'vue-router'

/** Whether the application has a screen at `path`; any other address ends at the store home. */
export const isRoute = (router: Router, path: string) => !('catchAll' in router.resolve(path).params)
