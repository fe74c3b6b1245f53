/** Screens of live lessons by route name. */
export const screens = {}
