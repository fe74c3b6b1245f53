import { checkTeamTask, getTeamTaskResult, rejectTeamTask } from '@/service/api/teamTasks'
import type { Id } from '@/service/http/apiTypes'
import { keepFirst, onlyOnce } from '@/service/http/onlyOnce'

/** Grades a group's answer or sends it back. The platform takes one judgement, whose answer may get lost. */
export function judgeGroup(group: { teachingActivityId: Id; groupId: Id }) {
  const look = () =>
    getTeamTaskResult({ TeachingActivityId: group.teachingActivityId, GroupId: group.groupId })
  return {
    check: onlyOnce({
      write: (grade: { score: number; comment: string }) => checkTeamTask({ ...group, ...grade }),
      look,
      find: result => result?.taskStatus === '已批阅',
      correct: keepFirst,
    }),
    reject: onlyOnce({
      write: (words: { reason: string; endTime?: string }) => rejectTeamTask({ ...group, ...words }),
      look,
      find: result => result?.taskStatus === '待重做',
      correct: keepFirst,
    }),
  }
}
