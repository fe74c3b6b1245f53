import type { ChapterReportRow, TaskReportRow } from '../api/studyReports'
import { getArticlePath, type ChapterNode } from './contents'
import { TASK_TYPES } from '../tables/taskTypes'

interface Count {
  label: string
  count: number | string
}

/** One row of a report as it is shown. */
export interface ReportRow {
  title: string
  counts: Count[]
  progress: number
  /** Only of chapters. */
  articleId?: number
}

/** What rows about people have beside it. */
export interface Person {
  /** School number. */
  no?: string
  /** Spent in the book. */
  time?: Count
}

const listKinds = (row: TaskReportRow | ChapterReportRow) =>
  TASK_TYPES.map(({ name: label, taskType }) => ({
    label,
    count: `${row[`${taskType}Count` as 'textCount'] ?? 0}/${row[`${taskType}Sum` as 'textSum'] ?? 0}`,
  }))

export const describeCategory = (row: TaskReportRow): ReportRow => ({
  title: row.firstCategoryName,
  counts: listKinds(row),
  progress: row.progress ?? 0,
})

export const describeChapter = (row: ChapterReportRow, contents?: ChapterNode[]): ReportRow => ({
  title: getArticlePath(contents, row.articleId, row.articleName),
  counts: [
    { label: '笔记', count: row.noteCount ?? 0 },
    ...listKinds(row),
    { label: '任务完成', count: `${row.taskCount ?? 0}/${row.taskSumount ?? 0}` },
  ],
  progress: row.progress ?? 0,
  articleId: row.articleId,
})

/** Long reports come in sections: 18 rows, then 24 each. */
export function splitRows<Row>(rows: Row[]) {
  const sections = rows.length ? [rows.slice(0, 18)] : []
  for (let start = 18; start < rows.length; start += 24) sections.push(rows.slice(start, start + 24))
  return sections
}
