import { toCanvas } from 'qrcode'
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { openScreen } from '../../../tests/setup/openScreen'
import { native } from '@/service/native/native'
import { startScanWithPermission } from '../scanCode'

test('while one aims at a code, the page gives way to the camera’s picture', async () => {
  const canvas = document.createElement('canvas')
  // Kept in a variable so that the picture can change from a plain rectangle to a QR code while
  // the stream runs.
  let draw: () => unknown = () => canvas.getContext('2d')!.fillRect(0, 0, 300, 150)
  const camera = setInterval(() => void draw(), 50) // a picture that stands still sends nothing
  onTestFinished(() => clearInterval(camera))
  navigator.mediaDevices.getUserMedia = async () => canvas.captureStream()
  await openScreen(() => h('p', '扫码入班'), { as: 'lin' })
  // Not awaited here, since the promise settles only after a code has been shown further down.
  const scanning = startScanWithPermission()
  await expect.element(page.getByText('扫码入班')).not.toBeVisible()
  await expect.element(page.getByText('扫一扫')).toBeVisible()
  draw = () => toCanvas(canvas, 'com.velmora.lumex://Room?code=A1B2C3', { scale: 8 })
  expect(await scanning).toMatchObject({ type: 'Room', code: 'A1B2C3' })
  await expect.element(page.getByText('扫码入班')).toBeVisible()
})

test('there is a torch on phones whose scanner doesn’t name its zoom', async () => {
  let enabled = false
  // All three zoom queries fail, which must not keep the torch button from appearing.
  const refuse = () => Promise.reject(new Error('not implemented'))
  Object.assign(native, {
    barcodeScanner: {
      // Starts without ever reporting a code, so the scanner stays open until it is closed by
      // hand.
      startScan: async () => {},
      stopScan: async () => {},
      addListener: async () => ({ remove: async () => {} }),
      getMinZoomRatio: refuse,
      getMaxZoomRatio: refuse,
      getZoomRatio: refuse,
      isTorchAvailable: async () => ({ available: true }),
      isTorchEnabled: async () => ({ enabled }),
      // Changes the same `enabled` that `isTorchEnabled` reports, so asking again gives the state
      // after the tap.
      toggleTorch: async () => (enabled = !enabled),
    },
  })
  await openScreen(() => h('p', '扫码入班'), { as: 'lin' })
  void startScanWithPermission()
  const torch = page.getByRole('button', { name: '手电筒' })
  await torch.click()
  await expect.element(torch).toHaveAttribute('aria-pressed', 'true')
  await page.getByRole('button', { name: '关闭' }).click()
})
