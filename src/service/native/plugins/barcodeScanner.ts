/*
 * Gives typed access to the code scanner through Capacitor: the phone app's calls go to its native
 * plugin, a browser's to `WebBarcodeScanner`, which keeps the same interface. `startScan` doesn't
 * return the codes; they arrive in `barcodesScanned` events, so a listener is needed to get them.
 */
import { registerPlugin, type PluginListenerHandle } from '@capacitor/core'

export interface Barcode {
  rawValue?: string
  displayValue?: string
  /** In pixels of the device. */
  cornerPoints?: [x: number, y: number][]
}

/** Looks for codes with the camera, whose picture shows behind the page. */
export interface BarcodeScanner {
  checkPermissions(): Promise<{ camera: string }>
  requestPermissions(): Promise<{ camera: string }>
  startScan(): Promise<void>
  stopScan(): Promise<void>
  getMinZoomRatio(): Promise<{ zoomRatio: number }>
  getMaxZoomRatio(): Promise<{ zoomRatio: number }>
  getZoomRatio(): Promise<{ zoomRatio: number }>
  setZoomRatio(zoom: { zoomRatio: number }): Promise<void>
  isTorchAvailable(): Promise<{ available: boolean }>
  isTorchEnabled(): Promise<{ enabled: boolean }>
  toggleTorch(): Promise<void>
  addListener(
    event: 'barcodesScanned',
    handler: (event: { barcodes: Barcode[] }) => void,
  ): Promise<PluginListenerHandle>
}

export const barcodeScanner = registerPlugin<BarcodeScanner>('BarcodeScanner', {
  // Imported when a browser first needs it, which spares the phone app the detector and its
  // WebAssembly.
  web: async () => new (await import('./webBarcodeScanner')).WebBarcodeScanner(),
})
