import { checkTeamTask, getTeamTaskResult, rejectTeamTask } from '@/service/api/teamTasks'
import type { Id } from '@/service/http/apiTypes'
import { keepFirst, onlyOnce } from '@/service/http/onlyOnce'
import { replaceKnown } from '@/service/http/replaceKnown'

/**
 * Grades a group's answer, which was handed in at `completeTime`, or sends it back. The platform takes one judgement,
 * whose answer may get lost.
 */
export function judgeGroup(group: { teachingActivityId: Id; groupId: Id }, completeTime?: string) {
  const look = () =>
    getTeamTaskResult({ TeachingActivityId: group.teachingActivityId, GroupId: group.groupId })
  const { know, replace } = replaceKnown({
    read: look,
    describe: result => result?.completeTime,
    question: '该小组已重新提交，继续提交会用于新的答案。如需先查看，请取消后重新打开。',
  })
  know({ completeTime })
  return {
    check: onlyOnce({
      write: (grade: { score: number; comment: string }) =>
        replace(() => checkTeamTask({ ...group, ...grade })),
      look,
      find: result => result?.taskStatus === '已批阅',
      correct: keepFirst,
    }),
    reject: onlyOnce({
      write: (words: { reason: string; endTime?: string }) =>
        replace(() => rejectTeamTask({ ...group, ...words })),
      look,
      find: result => result?.taskStatus === '待重做',
      correct: keepFirst,
    }),
  }
}
