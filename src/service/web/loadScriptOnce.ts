const scripts = new Map<string, Promise<void>>()

/** Resolves when the script has run, which it does once however often it's asked for. After a failure one can try again. */
export function loadScriptOnce(address: string) {
  const loading =
    scripts.get(address) ??
    new Promise<void>((resolve, reject) => {
      const script = document.createElement('script')
      script.src = address
      script.onload = () => resolve()
      script.onerror = () => {
        scripts.delete(address)
        script.remove()
        reject(new Error(`无法加载 ${address}`))
      }
      document.head.append(script)
    })
  scripts.set(address, loading)
  return loading
}
