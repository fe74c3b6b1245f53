import type { RouteLocationRaw } from 'vue-router'
import { nextPaint } from '@/service/timing/nextPaint'
import type { AppContext } from './createAppContext'

export interface BootContext extends AppContext {
  /** Leaves for another address; nothing is mounted then. A step may also throw an object with the address as `url`. */
  redirect: (target: RouteLocationRaw) => void
}
export type BootStep = (context: BootContext) => void | Promise<void>

/** Runs the steps one after another, then shows the application. */
export async function runBootFiles({ app, router }: AppContext, steps: BootStep[]) {
  let isRedirected = false
  function redirect(target: RouteLocationRaw) {
    isRedirected = true
    if (typeof target === 'string' && /^https?:\/\//.test(target)) return location.assign(target)
    location.assign(router.resolve(target).href)
    location.reload()
  }

  for (const step of steps) {
    try {
      await step({ app, router, redirect })
    } catch (error) {
      if (error instanceof Object && 'url' in error) return redirect(error.url as RouteLocationRaw)
      throw error
    }
    if (isRedirected) return
  }
  await nextPaint() // starting and drawing in one go would be the longest that a phone is busy
  app.use(router).mount('#q-app')
}
