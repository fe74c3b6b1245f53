import { zeroPad } from '@/service/timing/zeroPad'

/** "03:20", from one hour on "01:03:20". "00:00" as long as a length isn't known. */
export function formatPlayTime(seconds: number) {
  if (!Number.isFinite(seconds)) return '00:00'
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, Math.floor(seconds) % 60]
  return parts
    .slice(parts[0] ? 0 : 1)
    .map(zeroPad)
    .join(':')
}
