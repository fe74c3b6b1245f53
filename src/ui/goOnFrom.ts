/** Puts the keyboard to a place in the page, whether that takes the focus by itself or not. */
export function goOnFrom(place: HTMLElement) {
  if (place.tabIndex < 0 && !place.hasAttribute('tabindex')) place.tabIndex = -1
  place.focus({ preventScroll: true })
}
