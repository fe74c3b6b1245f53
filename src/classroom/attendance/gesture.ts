import type { GestureRecord } from '@/service/api/attendance'

export const GESTURE_MIN_POINTS = 4

/** The nine dots in their box of 100 by 100, row by row. */
export const GESTURE_POINTS = Array.from({ length: 9 }, (_, index) => ({
  x: [16.67, 50, 83.33][index % 3]!,
  y: [16.67, 50, 83.33][Math.floor(index / 3)]!,
}))
const getPoint = (number: number) => GESTURE_POINTS[number - 1]!

/** So near a finger has to come to a dot. */
const REACH = 16

/** The dots of a pattern: "1,2,3,5" as numbers. */
export const parseGestureCode = (code?: string) =>
  (code ?? '')
    .split(',')
    .map(part => parseInt(part))
    .filter(number => number >= 1 && number <= 9)

export const isValidGestureCode = (code: string) => parseGestureCode(code).length >= GESTURE_MIN_POINTS

/** The dot that lies right between two others. */
function findMidpoint(from: number, to: number) {
  const [a, b] = [getPoint(from), getPoint(to)]
  const index = GESTURE_POINTS.findIndex(
    ({ x, y }) => Math.abs(x - (a.x + b.x) / 2) < 1 && Math.abs(y - (a.y + b.y) / 2) < 1,
  )
  return index + 1
}

/** The pattern after the finger has reached a dot. It takes along a dot that it passes over, and none twice. */
export function appendGesturePoint(path: number[], point: number) {
  const last = path.at(-1)
  if (last === point) return path
  const passed = last ? findMidpoint(last, point) : 0
  return [...new Set([...path, ...(passed ? [passed] : []), point])]
}

/** The dot under a place of the box; 0 for none. */
export const hitTestGesturePoint = (x: number, y: number) =>
  GESTURE_POINTS.findIndex(point => Math.hypot(point.x - x, point.y - y) < REACH) + 1

export const getGestureCode = ({ gestureCode, GestureCode }: GestureRecord) =>
  (gestureCode ?? GestureCode ?? '').trim()
export const isGestureAttendance = ({ attendanceType, AttendanceType }: GestureRecord) =>
  (attendanceType ?? AttendanceType)?.trim() === '手势签到'

/** The line through the dots, as an SVG polyline has it. */
export const gesturePolylinePoints = (code: string) =>
  parseGestureCode(code)
    .map(getPoint)
    .map(({ x, y }) => `${x},${y}`)
    .join(' ')

/** Where an arrow on each stretch stands, and how it is turned. */
export const gestureArrowMarks = (code: string) =>
  parseGestureCode(code)
    .map(getPoint)
    .flatMap((to, index, points) => {
      const from = points[index - 1]
      if (!from) return []
      const [dx, dy] = [to.x - from.x, to.y - from.y]
      return `translate(${from.x + 0.55 * dx} ${from.y + 0.55 * dy}) rotate(${(Math.atan2(dy, dx) * 180) / Math.PI})`
    })
