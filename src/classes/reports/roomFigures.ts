import type { RoomStudyReportItem, RoomTaskReport, StudyKind } from '@/service/api/studyReports'
import { TASK_TYPE_STATS, TASK_TYPES, type TaskTypeInfo } from '@/service/tables/taskTypes'

/** The kinds that get marks. */
const MARKED = ['work', 'exam']

/** Older records hold "null" where there is no figure. */
const toNumber = (figure?: unknown) => Number(figure) || 0
export const toMinutes = (seconds?: number) => Math.ceil(Math.max(0, toNumber(seconds)) / 60)

/** A student's line in the report of a class; on phones its figures stand less close and end with the total. */
export function describeStudent(student: RoomStudyReportItem, isNarrow: boolean) {
  const gap = isNarrow ? ' ' : ''
  const kinds = TASK_TYPES.map(({ name, taskType }) => {
    const count = toNumber(student[`${taskType as StudyKind}Count`])
    if (!MARKED.includes(taskType)) return { label: name, count }
    const mean = toNumber(student[`${taskType as 'work'}Score`])
    return { label: `${name}/均分`, count: `${count}${gap}/${gap}${mean}` }
  })
  return {
    key: student.studentId,
    title: student.studentNickName,
    no: student.studentSchoolNo,
    time: {
      label: isNarrow ? '阅读时长(分)' : '阅读时长（分）',
      count: toMinutes(student.studyTime),
    },
    progress: toNumber(student.readingProgress),
    counts: [
      { label: '笔记', count: toNumber(student.noteCount) },
      ...kinds,
      { label: '任务完成率', count: `${toNumber(student.taskProgress)}${gap}%` },
      ...(isNarrow ? [{ label: '总分', count: toNumber(student.totalScore) }] : []),
    ],
  }
}

/** A kind of task and how far a class is with it. The first stands for all kinds and only has a count. */
export interface TaskReportCard extends TaskTypeInfo {
  count: number
  /** Percent of what the whole class has to do. */
  average?: number
  score?: number
}

export const listCards = (report: RoomTaskReport): TaskReportCard[] =>
  TASK_TYPE_STATS.map(info => {
    if (info.taskType === 'count') return { ...info, count: Math.round(toNumber(report.taskCount)) }
    const kind = info.taskType as StudyKind
    const [done, all] = [toNumber(report[`${kind}CompletedCount`]), toNumber(report[`${kind}TotalCount`])]
    return {
      ...info,
      count: toNumber(report[`${kind}Count`]),
      average: all ? Math.round((100 * done) / all) : 0,
      ...(MARKED.includes(kind) && { score: Math.round(toNumber(report[`${kind as 'work'}Score`])) }),
    }
  })
