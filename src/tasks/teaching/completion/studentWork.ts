import { getTaskSummary, type StudentTaskRow } from '@/service/api/tasks'
import type { ApiResponse, Id } from '@/service/http/apiTypes'

/** Tells work that a colleague has judged, or that was done again, from what the teacher has read. */
export const describeWork = ({ score, completeTime, rejectedCount }: StudentTaskRow) => [
  score,
  completeTime,
  rejectedCount,
]

/** Where a student is with a task by now. */
export async function fetchWork(
  taskId: Id,
  roomId: Id,
  { studentId, studentNickName }: StudentTaskRow,
): Promise<ApiResponse<StudentTaskRow | undefined>> {
  const answer = await getTaskSummary({ taskId, roomId, keyword: studentNickName })
  const isOwn = (row: StudentTaskRow) => row.studentId === studentId
  return { ...answer, data: answer.status === 200 ? answer.data.items.find(isOwn) : undefined }
}
