import { native } from './native'

/** The phone and the application on it, as the platform registers them. */
export async function readDevice() {
  const [device, { identifier }, app] = await Promise.all([
    native.device.getInfo(),
    native.device.getId(),
    native.app.getInfo(),
  ])
  return { ...device, identifier, appId: app.id, appVersion: app.version }
}
