/*
 * Asks for the camera permission where the app runs natively, shows the scanner overlay, and
 * passes the trimmed text of the code on to `readScan`. Permission comes first, as the overlay is
 * created only after a yes. While `isOpen` is set by one call, another returns undefined at once.
 */
import { Dialog, Notify } from 'quasar'
import { native } from '@/service/native/native'
import type { Barcode } from '@/service/native/plugins/barcodeScanner'
import { platformFlags } from '@/service/native/platformFlags'
import { lazyDialog } from '@/ui/lazyDialog'
import { readScan } from './readScan'

const BarcodeScannerOverlay = lazyDialog(() => import('./scan/BarcodeScannerOverlay.vue'))
let isOpen = false

/** Android wants to know first what the camera is for. */
async function askOnAndroid() {
  const isGranted = async (answer: Promise<{ camera: string }>) =>
    (await answer.catch(() => undefined))?.camera === 'granted'
  // A check that rejects counts as not granted, so the user is still asked.
  if (await isGranted(native.camera.checkPermissions())) return true
  const explanation = Dialog.create({
    title: '相机权限说明',
    message: '“Zentova云教材”需要使用相机权限，用于实现扫码、拍摄、录视频等功能',
    position: 'top',
    persistent: true,
    ok: false,
  })
  const isAllowed = await isGranted(native.camera.requestPermissions({ permissions: ['camera'] }))
  explanation.hide()
  return isAllowed
}
async function askPermission() {
  if (platformFlags.isIos) {
    const scanner = native.barcodeScanner
    const { camera } = await scanner.checkPermissions()
    return camera === 'granted' || (await scanner.requestPermissions()).camera === 'granted'
  }
  return !platformFlags.isNativeMobile || askOnAndroid()
}

const scanBarcode = () =>
  new Promise<Barcode | undefined>(resolve =>
    Dialog.create({ component: BarcodeScannerOverlay })
      .onOk(resolve)
      .onCancel(() => resolve(undefined)),
  )

/** Lets the user scan a code, and answers what it stands for; nothing when there was none. */
export async function startScanWithPermission() {
  if (isOpen) return
  isOpen = true
  try {
    // A failed question counts as a refusal: the scan ends without a notice.
    if (!(await askPermission().catch(() => false))) return
    const barcode = await scanBarcode()
    // An empty `rawValue` falls back to `displayValue`; blank text counts as no code.
    const text = (barcode?.rawValue || barcode?.displayValue || '').trim()
    return text ? readScan(text) : undefined
  } catch {
    Notify.create({ type: 'negative', message: '未扫描到任何内容，请重试' })
  } finally {
    // Runs on the early returns too, or a refused permission would block later scans.
    isOpen = false
  }
}
