import Viewer from 'viewerjs'
import 'viewerjs/dist/viewer.css'
import './imageViewer.css'

const labels: Record<string, string> = {
  'zoom-out': '缩小',
  'zoom-in': '放大',
  'one-to-one': '原始大小',
  reset: '还原',
  prev: '上一张',
  next: '下一张',
  'rotate-left': '向左旋转',
  'rotate-right': '向右旋转',
  mix: '关闭',
}

let current: Viewer | undefined

/** Escape closes the viewer, and not the dialog below it as well: the kit listens on the window. */
const keepEscape = (event: KeyboardEvent) => void (event.key === 'Escape' && event.stopPropagation())

/** Shows the pictures at `addresses` over the whole screen. At most one viewer is open. */
export function showImages(startIndex: number, addresses: string[], hasToolbar: boolean) {
  current?.hide()
  // a list outside of the page: nothing is left behind when the viewer closes
  const list = document.createElement('ul')
  list.append(...addresses.map(address => Object.assign(new Image(), { src: address })))
  const isSeveral = addresses.length > 1
  const onWideScreens = 2
  const viewer = new Viewer(list, {
    title: false,
    navbar: isSeveral,
    toolbar: hasToolbar && {
      zoomOut: true,
      zoomIn: true,
      oneToOne: onWideScreens,
      reset: true,
      prev: isSeveral,
      next: isSeveral,
      rotateLeft: onWideScreens,
      rotateRight: true,
    },
    initialViewIndex: startIndex,
    transition: { show: false, hide: false }, // while it fades it can't be closed, or stays for ever
    shown() {
      for (const [action, label] of Object.entries(labels))
        for (const button of document.querySelectorAll<HTMLElement>(`[data-viewer-action="${action}"]`))
          button.ariaLabel = button.title = label
    },
    hidden() {
      document.removeEventListener('keydown', keepEscape)
      viewer.destroy()
      Object.assign(viewer, { load() {} }) // a picture that has just come tells even a viewer that is gone
      if (current === viewer) current = undefined
    },
  })
  current = viewer
  document.addEventListener('keydown', keepEscape) // before the viewer's own, which ends this one
  viewer.show()
}
