import Viewer from 'viewerjs'
import 'viewerjs/dist/viewer.css'
import './imageViewer.css'

let current: Viewer | undefined

/** Shows the pictures at `addresses` over the whole screen. At most one viewer is open. */
export function showImages(startIndex: number, addresses: string[]) {
  current?.destroy()
  // a list outside of the page: nothing is left behind when the viewer closes
  const list = document.createElement('ul')
  list.append(...addresses.map(address => Object.assign(new Image(), { src: address })))
  const viewer = new Viewer(list, {
    title: false,
    initialViewIndex: startIndex,
    zIndex: 8000, // over the kit's dialogs and the editor, under notices
    hidden() {
      viewer.destroy()
      if (current === viewer) current = undefined
    },
  })
  current = viewer
  viewer.show()
}
