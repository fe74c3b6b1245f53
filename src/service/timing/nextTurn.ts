/** Lets the page answer, and draw what there is, between two pieces of work. */
export const nextTurn = () => new Promise<void>(resolve => setTimeout(resolve))
