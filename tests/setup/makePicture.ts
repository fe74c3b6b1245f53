import { base64ToBlob } from '@/service/files/base64'

const PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='

/** A picture that browsers can draw: others are refused. */
export const makePicture = (name: string) =>
  new File([base64ToBlob(PIXEL, 'image/png')], name, { type: 'image/png' })
