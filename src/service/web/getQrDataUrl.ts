import { buildClassroomDeepLink } from '../tables/classroomLink'

/** The QR code of a class or check-in as a picture. Nothing without a code. */
export async function getQrDataUrl(...link: Parameters<typeof buildClassroomDeepLink>) {
  const text = buildClassroomDeepLink(...link)
  if (!text) return undefined
  const { toDataURL } = await import('qrcode')
  return toDataURL(text, { width: 400, margin: 2 })
}
