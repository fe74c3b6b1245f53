declare global {
  interface Window {
    /** The phone app puts one of these in place before the page's scripts. */
    nativeBridge?: { platform?: string }
    Capacitor?: { getPlatform: () => string }
  }
}

/** For the scripts of the head; the application asks `platformFlags`. */
export function isPhoneApp() {
  const { nativeBridge, Capacitor } = window
  return (nativeBridge?.platform ?? Capacitor?.getPlatform() ?? 'web') !== 'web'
}
