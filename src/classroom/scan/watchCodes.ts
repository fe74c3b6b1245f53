import type { Barcode } from '@/service/native/plugins/barcodeScanner'

/** A code counts once it has been read so often: a blurred one reads differently each time. */
const SIGHTINGS = 3
/** Of the frame's area: a smaller code is brought nearer. */
const SMALL = 0.12
const ZOOM_STEP = 1.18
const ZOOM_EVERY_MS = 280
const MOST_OFFSCREEN_STEPS = 6

interface Box {
  left: number
  top: number
  right: number
  bottom: number
}
interface Surroundings {
  /** In pixels of the device. */
  getWindow: () => { width: number; height: number }
  getFrame: () => Box | undefined
  zoom: { current: number; max: number; set: (zoom: number) => void } | undefined
  onFound: (barcode: Barcode) => void
}

const readText = ({ rawValue, displayValue }: Barcode) => (rawValue || displayValue || '').trim()

function getBox(points: NonNullable<Barcode['cornerPoints']>): Box {
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)]
  return { left: Math.min(...xs), right: Math.max(...xs), top: Math.min(...ys), bottom: Math.max(...ys) }
}
const getArea = ({ left, top, right, bottom }: Box) => (right - left) * (bottom - top)
const isIn = (x: number, y: number, { left, top, right, bottom }: Box) =>
  x >= left && x <= right && y >= top && y <= bottom

/** Takes what the scanner reports, and answers the first code that stays in the frame. Small ones are zoomed to. */
export function watchCodes({ getWindow, getFrame, zoom, onFound }: Surroundings) {
  const sightings = new Map<string, number>()
  let lastZoom = 0
  let offscreenSteps = 0

  function zoomIn() {
    if (!zoom || zoom.current >= zoom.max * 0.95 || Date.now() - lastZoom < ZOOM_EVERY_MS) return false
    lastZoom = Date.now()
    zoom.set(zoom.current * ZOOM_STEP)
    return true
  }
  /** Whether the user means this one. */
  function isAimedAt(points: NonNullable<Barcode['cornerPoints']>) {
    const box = getBox(points)
    const [x, y] = [(box.left + box.right) / 2, (box.top + box.bottom) / 2]
    const { width, height } = getWindow()
    if (!isIn(x, y, { left: 0, top: 0, right: width, bottom: height }))
      return offscreenSteps >= MOST_OFFSCREEN_STEPS || !zoomIn() || (offscreenSteps++, false)
    const frame = getFrame()
    if (!frame) return true
    return isIn(x, y, frame) && !(getArea(box) < getArea(frame) * SMALL && zoomIn())
  }

  return ({ barcodes: [barcode] }: { barcodes: Barcode[] }) => {
    const text = barcode && readText(barcode)
    if (!text || (barcode.cornerPoints?.length && !isAimedAt(barcode.cornerPoints))) return
    const count = (sightings.get(text) ?? 0) + 1
    sightings.set(text, count)
    if (count === SIGHTINGS) onFound(barcode)
  }
}
