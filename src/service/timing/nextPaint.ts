/** Resolves when the page has been drawn as it is now: what the user sees first doesn't need comes after it. */
export const nextPaint = () => new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve)))
