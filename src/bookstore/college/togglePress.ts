import type { Id } from '@/service/http/apiTypes'

/** Stands among the chosen publishers while all are chosen. */
export const ALL_PRESSES = -1

/** The chosen publishers after one of them, or "全部", has been pressed. */
export function togglePress(chosen: Id[], pressed: Id, all: Id[]): Id[] {
  if (pressed === ALL_PRESSES) return chosen.includes(ALL_PRESSES) ? [] : [...all, ALL_PRESSES]
  if (chosen.includes(pressed)) return chosen.filter(id => id !== pressed && id !== ALL_PRESSES)
  const more = [...chosen, pressed]
  return more.length === all.length ? [...more, ALL_PRESSES] : more
}
