import { registerPlugin } from '@capacitor/core'

type Permission = 'prompt' | 'prompt-with-rationale' | 'granted' | 'limited' | 'denied'
interface Permissions {
  camera: Permission
  photos: Permission
}

/** The phone's camera and photo library. */
export const camera = registerPlugin<{
  checkPermissions(): Promise<Permissions>
  requestPermissions(request: { permissions: (keyof Permissions)[] }): Promise<Permissions>
  /** Asks for one photo, taken now or chosen from the library. Rejects when the user gives up. */
  getPhoto(request: {
    quality: number
    allowEditing: boolean
    resultType: 'uri'
    source: 'PROMPT'
    promptLabelHeader: string
    promptLabelCancel: string
    promptLabelPhoto: string
    promptLabelPicture: string
  }): Promise<{ path?: string; webPath?: string; format: string }>
}>('Camera')
