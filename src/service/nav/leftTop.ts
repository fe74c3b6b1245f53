let left = { path: '', top: 0 }

/** For the router, whenever a page opens: how far down it was when the reader left it, which Back and Forward bring back. */
export const noteLeftTop = (path: string, top = 0) => void (left = { path, top })

/** The same for the page in view. It stays the same as long as the page does. */
export const getLeftTop = () => (location.hash === `#${left.path}` ? left.top : 0)
