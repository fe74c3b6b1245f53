import type { Id } from '../http/apiTypes'

/** What the QR code of a class stands for; that of a check-in is an "Attendance". */
export const ROOM_QR_KIND = 'Room'

/** What QR codes of classes and check-ins hold. "" without a code. */
export function buildClassroomDeepLink(
  kind: typeof ROOM_QR_KIND | 'Attendance',
  code?: string | null,
  teachingActivityId?: Id | null,
) {
  if (!code) return ''
  const value = teachingActivityId ? `${teachingActivityId}_${code}` : code
  return `com.velmora.lumex://${kind}?code=${encodeURIComponent(value)}`
}
