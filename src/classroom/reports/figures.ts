import type { ClassroomSessionReport, ReportStudentRow } from '@/service/api/classrooms'
import { readCodes } from '@/service/tables/activityQuestions'

type Rows = Pick<ReportStudentRow, 'answer' | 'score' | 'status'>[]

/** How many have chosen each option of a question or vote. */
export const tallyOptions = ({ activities, items }: Pick<ClassroomSessionReport, 'activities' | 'items'>) =>
  (activities.question?.options ?? []).map(option => ({
    ...option,
    isRight: readCodes(activities.question?.answer).includes(option.code!),
    count: items.filter(({ answer }) => answer?.includes(option.code!)).length,
  }))

/** Where the four bands above the pass mark begin: at whole points, or at tenths where a paper has only a few. */
function findLimits(total: number, parts = 1): number[] {
  const pass = Math.round(0.6 * total * parts)
  const step = Math.trunc((total * parts - pass) / 4)
  return step ? [0, 1, 2, 3].map(index => (pass + index * step) / parts) : findLimits(total, parts * 10)
}

/** The scores of a paper in five bands: below the pass mark, and four equal ones above it. */
export function bandScores(rows: Rows, totalScore?: number) {
  const total = totalScore && totalScore > 0 ? totalScore : 100
  const limits = findLimits(total)
  const bands = [
    { label: `<${limits[0]}`, count: 0 },
    ...limits.map((low, index) => ({ label: `${low}-${limits[index + 1] ?? total}`, count: 0 })),
  ]
  for (const { score, status } of rows)
    if (score || status === '已批阅') bands[limits.filter(low => (score ?? 0) >= low).length]!.count++
  return bands
}

/** "不限时", "45秒", "1分30", "1时2分5" */
export function describeDuration(seconds?: number | null) {
  if (!seconds) return '不限时'
  if (seconds < 60) return `${seconds}秒`
  const [hours, minutes, rest] = [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60), seconds % 60]
  return `${hours ? `${hours}时` : ''}${minutes}分${rest}`
}

export const toPercent = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0)
