/**
 * Scales a byte count by powers of 1024, with GB as the largest unit.
 */
const UNITS = ['B', 'KB', 'MB', 'GB']

/** "1.5 MB" */
export function formatFileSize(bytes?: number | null) {
  if (!bytes) return '0 B'
  const index = Math.min(UNITS.length - 1, Math.floor(Math.log(bytes) / Math.log(1024)))
  // Number drops trailing zeros: 1536 bytes give "1.50", shown as "1.5 KB".
  return `${Number((bytes / 1024 ** index).toFixed(2))} ${UNITS[index]}`
}
