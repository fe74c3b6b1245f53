// The preview service's script: it frames the page that draws a document, and hands it the token.
window.officePreview = {
  config({ mount, url, refreshToken, onHyperLinkOpen }) {
    const frame = Object.assign(document.createElement('iframe'), { src: url, title: '文档预览' })
    frame.style.cssText = 'width: 100%; height: 100%; border: 0'
    let timer
    let token
    let setReady
    // The resolver is taken out of the promise so that the frame's 'ready' message can settle it
    // later.
    const ready = new Promise(resolve => (setReady = resolve))
    const send = () => frame.contentWindow?.postMessage({ token }, '*')
    const onMessage = ({ source, data }) => {
      if (source !== frame.contentWindow) return
      // The token may be set before the frame listens, so it is sent again once the frame reports
      // 'loaded'.
      if (data === 'loaded') send()
      if (data === 'ready') setReady()
      // Only an explicit false from the handler keeps the link from opening; without a handler it
      // opens.
      if (data?.linkUrl && onHyperLinkOpen?.({ linkUrl: data.linkUrl }) !== false) window.open(data.linkUrl)
    }
    window.addEventListener('message', onMessage)
    const instance = {
      setToken(next) {
        token = next.token
        send()
        clearTimeout(timer)
        // Each new token arms the next refresh, after `timeout` milliseconds. A failed refresh
        // ends this chain silently.
        timer = setTimeout(() => refreshToken().then(instance.setToken, () => {}), next.timeout)
      },
      ready: () => ready,
      destroy() {
        clearTimeout(timer)
        window.removeEventListener('message', onMessage)
        frame.remove()
      },
    }
    mount.append(frame)
    return instance
  },
}
