const FOLD = '.content-collapse'

/** Opens the folds around a place in the text. Gives the place, or what holds it if it is never shown. */
export function unfold(place: Element) {
  for (let fold = place.closest(FOLD); fold; fold = fold.parentElement!.closest(FOLD))
    if (getComputedStyle(fold).display === 'none')
      fold.parentElement!.querySelector<HTMLElement>('.cc-label')?.click()
  let shown = place
  while (!shown.getClientRects().length && shown.parentElement) shown = shown.parentElement
  return shown
}
