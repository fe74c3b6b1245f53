const underWay = new Set<Promise<unknown>>()

/** Notes a save that goes on when its paper has left the screen. */
export function noteSave(save: Promise<unknown>) {
  underWay.add(save)
  void save.finally(() => underWay.delete(save))
}

/** To wait for before a paper is loaded: it would come without what was written last. */
export const whenSaved = () => Promise.allSettled(underWay)
