import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'

/** What helps to understand a fault: the device, and the phone app if it runs in one. What can't be read is missing. */
export async function readDeviceFacts() {
  const [device, app] = await Promise.all([
    native.device.getInfo().catch(() => undefined),
    platformFlags.isNativeMobile ? native.app.getInfo().catch(() => undefined) : undefined,
  ])
  return {
    device: {
      name: device?.name,
      model: device?.model,
      platform: device?.platform,
      operatingSystem: device?.operatingSystem,
      osVersion: device?.osVersion,
      manufacturer: device?.manufacturer,
      isVirtual: device?.isVirtual,
      webViewVersion: device?.webViewVersion,
    },
    app,
  }
}
