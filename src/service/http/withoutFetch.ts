/** Stands for the way of axios through `fetch`. Where XMLHttpRequest exists, it only takes that. */
export const getFetch = () => undefined
export const isFetchAdapter = () => false
