/*
 * Shows the camera's picture in a `video` element at the top of the page and looks through it at
 * intervals for QR and Code 128 codes, which go to the listeners of `barcodesScanned`. `video` and
 * `timer` hold the running scan between `startScan` and `stopScan`.
 */
import { WebPlugin } from '@capacitor/core'
import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'
import type { BarcodeScanner } from './barcodeScanner'

const LOOK_EVERY_MS = 150

prepareZXingModule({ overrides: { locateFile: () => wasm } }) // else it is fetched from a public host

/** The scanner of a page outside the phone app: it shows the camera's picture itself, and has neither zoom nor torch. */
export class WebBarcodeScanner extends WebPlugin implements BarcodeScanner {
  private video?: HTMLVideoElement
  private timer?: ReturnType<typeof setInterval>
  private detector = new BarcodeDetector({ formats: ['qr_code', 'code_128'] })

  checkPermissions = async () => ({ camera: 'granted' }) // browsers ask when the camera starts
  requestPermissions = this.checkPermissions

  async startScan() {
    // A wish rather than a demand: a computer with only a front camera still gets a picture.
    const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
    const video = Object.assign(document.createElement('video'), {
      srcObject: stream,
      className: 'camera-picture',
      playsInline: true,
      muted: true,
    })
    this.video = video
    document.body.prepend(video)
    await video.play()
    this.timer = setInterval(async () => {
      const codes = await this.detector.detect(video).catch(() => [])
      // A look may outlast its scan; once `this.video` is another or none, its late codes are
      // dropped.
      if (codes.length && this.video === video)
        this.notifyListeners('barcodesScanned', { barcodes: codes.map(({ rawValue }) => ({ rawValue })) })
    }, LOOK_EVERY_MS)
  }
  async stopScan() {
    clearInterval(this.timer)
    const stream = this.video?.srcObject as MediaStream | undefined
    // Removing the element alone would leave the camera running.
    stream?.getTracks().forEach(track => track.stop())
    this.video?.remove()
    this.video = undefined
  }

  getMinZoomRatio = async () => ({ zoomRatio: 1 })
  /**
   * Fields are set in order, so `getMinZoomRatio` has to stand above this.
   */
  getMaxZoomRatio = this.getMinZoomRatio
  getZoomRatio = this.getMinZoomRatio
  setZoomRatio = async () => {}
  isTorchAvailable = async () => ({ available: false })
  isTorchEnabled = async () => ({ enabled: false })
  toggleTorch = async () => {}
}
