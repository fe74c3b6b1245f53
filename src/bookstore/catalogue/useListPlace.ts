import { onActivated, onDeactivated } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'

/** Brings the user back to where they were in a kept-alive list. Returns how the list begins at its top again. */
export function useListPlace() {
  const top = { left: 0, top: 0 }
  let place = top
  let isShown = false
  // once the next screen is there, a short one would have moved the page already
  onBeforeRouteLeave(() => {
    place = { left: window.scrollX, top: window.scrollY }
  })
  onActivated(() => {
    isShown = true
    window.scrollTo(place)
  })
  onDeactivated(() => (isShown = false))

  return function goToTop() {
    place = top
    if (isShown) window.scrollTo(top)
  }
}
