const FOLD = '.content-collapse'

/** A place in the text, or what holds it while it is folded away. */
export function findShown(place: Element) {
  let shown = place
  while (!shown.getClientRects().length && shown.parentElement) shown = shown.parentElement
  return shown
}

/** Opens the folds around a place in the text. Gives the place, or what holds it if it is never shown. */
export function unfold(place: Element) {
  for (let fold = place.closest(FOLD); fold; fold = fold.parentElement!.closest(FOLD))
    if (getComputedStyle(fold).display === 'none')
      fold.parentElement!.querySelector<HTMLElement>('.cc-label')?.click()
  return findShown(place)
}
