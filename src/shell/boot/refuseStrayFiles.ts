/** Some browsers open a file that is dropped beside its place, and the page is gone. */
export const refuseStrayFiles = () =>
  addEventListener('dragover', event => {
    const { defaultPrevented, dataTransfer, target } = event
    if (defaultPrevented || !dataTransfer?.types.includes('Files')) return
    if (target instanceof HTMLInputElement && target.type === 'file') return // takes them by itself
    event.preventDefault()
    dataTransfer.dropEffect = 'none'
  })
