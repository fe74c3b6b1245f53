import type { BookResourceInfo, BookTaskCount, ResourceCount } from '@/service/api/bookstore'
import type { Count } from './makeCountChart'

const RESOURCE_KINDS: Record<ResourceCount, string> = {
  picCnt: '图片数',
  audioCnt: '音频数',
  videoCnt: '视频数',
  readingCnt: '拓展阅读数',
  fileCnt: '资料数',
  pptCnt: 'PPT数',
  codeCnt: '实训数',
  simulationCnt: '虚拟仿真数',
  courseCnt: '配套题目数',
  paperCnt: '试卷数',
}
const TASK_KINDS: Record<BookTaskCount, string> = {
  textCnt: '阅读任务',
  videoCnt: '视频学习',
  fileCnt: '教学资料',
  postCnt: '讨论',
  codeProgramCnt: '编程实训',
  codeH5Cnt: '虚拟仿真',
  codeArtifactCnt: '上传作品',
  workCnt: '作业',
  examCnt: '考试',
  pptCnt: 'PPT课件',
}

/** The sum of one field over some records, which may lack it or hold it as text. */
const sum = <K extends string>(records: Partial<Record<K, number>>[], field: K) =>
  records.reduce((total, record) => total + (Number(record[field]) || 0), 0)

const count = <K extends string>(kinds: Record<K, string>, records: Partial<Record<K, number>>[]): Count[] =>
  (Object.keys(kinds) as K[])
    .map(kind => ({ name: kinds[kind], value: sum(records, kind) }))
    .filter(({ value }) => value > 0)

/** What the records hold together: megabytes, and how much of each kind. */
export const countResources = (records: BookResourceInfo[]) => ({
  totalSize: Number(sum(records, 'totalSize').toFixed(2)),
  counts: count(RESOURCE_KINDS, records),
})

/** What a teaching package holds, the most frequent kind first. */
export function countTasks(info: Partial<Record<BookTaskCount, number>>) {
  const counts = count(TASK_KINDS, [info]).sort((a, b) => b.value - a.value)
  const pptCount = sum([info], 'pptCnt')
  const taskCount = counts.reduce((total, { value }) => total + value, 0) - pptCount
  return { taskCount, pptCount, counts }
}
