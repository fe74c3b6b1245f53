import { vi } from 'vitest'

/** Looks into something else for some seconds, and then at the page again. */
export async function lookAway(seconds: number, meanwhile?: () => unknown) {
  const isHidden = vi.spyOn(document, 'hidden', 'get')
  const show = (isShown: boolean) => {
    isHidden.mockReturnValue(!isShown)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  show(false)
  await meanwhile?.()
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + seconds * 1000)
  show(true)
  clock.mockRestore()
  isHidden.mockRestore()
}
