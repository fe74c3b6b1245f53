const { userAgent, maxTouchPoints } = navigator

/** A phone or tablet, in the app or in a browser. iPads call themselves Macs, which aren't touched. */
export const isMobileDevice =
  /android|iphone|ipad|ipod|mobile|tablet/i.test(userAgent) ||
  (userAgent.includes('Macintosh') && maxTouchPoints > 1)
