/** Something points here that isn't a finger: it can't swipe, and no keyboard unfolds over the page. */
export const hasMouse = matchMedia('(hover: hover)').matches
