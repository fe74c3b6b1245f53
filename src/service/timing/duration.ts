import { zeroPad } from './zeroPad'

/** A length of time as forms ask for it. */
export interface DurationParts {
  days: number
  hours: number
  minutes: number
  seconds: number
}

/** "01:05" for 65. Minutes go on beyond 60: "100:00". */
export const formatTime = (seconds: number) =>
  `${zeroPad(Math.floor(seconds / 60))}:${zeroPad(Math.floor(seconds % 60))}`

/** How long students may answer. */
export const formatTimeLimit = (seconds?: number | null) => (seconds == null ? '不限时' : formatTime(seconds))

/** Empty fields count 0. */
export const durationPartsToSeconds = ({ days, hours, minutes, seconds }: Partial<DurationParts>) =>
  86_400 * (days || 0) + 3600 * (hours || 0) + 60 * (minutes || 0) + (seconds || 0)

export function secondsToDurationParts(value: unknown): DurationParts {
  const seconds = Math.floor(Number(value)) || 0
  return {
    days: Math.floor(seconds / 86_400),
    hours: Math.floor((seconds % 86_400) / 3600),
    minutes: Math.floor((seconds % 3600) / 60),
    seconds: seconds % 60,
  }
}
