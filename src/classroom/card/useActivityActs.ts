/*
 * Carries out the act that is chosen on an activity's card; group tasks go through the team task
 * calls, quizzes, votes and exams through the teaching ones. `run` looks the act up in `acts` and
 * notes it in `current`, which `isBusy` reads while the submit is under way. The shared `status`
 * changes only after an answer, and where publishing a quiz, deleting or ending is refused,
 * `readState` asks for the state instead. It has to be called in a component's setup, as it uses
 * the route and `onBeforeUnmount`.
 */
import { Notify } from 'quasar'
import { onBeforeUnmount, ref, type Ref } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { openAnswerDetail } from '@/exams/openAnswerDetail'
import { openGroupReview } from '@/exams/openGroupReview'
import type { TeachingActivityItem } from '@/service/api/activityRecords'
import { deleteTeaching, endTeaching, getTeaching, publishTeaching } from '@/service/api/teaching'
import { endTeamTask, getTeamTask } from '@/service/api/teamTasks'
import { useConfirm } from '@/service/forms/useConfirm'
import { useFormSubmit } from '@/service/forms/useFormSubmit'
import { settle, tellFailure } from '@/service/http/failures'
import { withFrom } from '@/service/nav/withFrom'
import { useUserStore } from '@/service/state/userStore'
import { isQuizActivityType, normalizeTeachingActivityType } from '@/service/tables/activityKinds'
import { queryText } from '@/service/web/queryText'
import { openGroupTask } from '@/tasks/openGroupTask'
import { handleActivityDetails } from '../openActivity'
import { openCheckIn } from '../openCheckIn'
import type { Act } from './acts'
import { fetchActiveTask, publishGroupTask } from './publishGroupTask'

/** Does what an activity's card offers. `status` follows; "" is a deleted one. */
export function useActivityActs(item: TeachingActivityItem, status: Ref<string>) {
  const route = useRoute()
  const router = useRouter()
  const confirm = useConfirm()
  const { isStudent } = useUserStore()
  const { id } = item
  const kind = normalizeTeachingActivityType(item.type)
  const isGroupTask = kind === 'teamtask'
  const tell = (message: string) => Notify.create({ type: 'positive', message })

  // A function, so that the route is read at the moment of leaving; a book in the path goes before
  // one in the query.
  const getTerm = () => ({
    bookId: queryText((route.params.bookId as string | undefined) ?? route.query.bookId),
    semesterId: queryText(route.query.semesterId),
  })
  /** Answers that come late take nobody away from another screen, and open nothing above it. */
  let isLeft = false
  onBeforeUnmount(() => (isLeft = true))
  const go = async (name: string, query: object, params = {}) => {
    // The query of the act is spread last and wins over the term's fields of the same name.
    if (!isLeft) await router.push({ name, params, query: withFrom(route, { ...getTerm(), ...query }) })
  }
  const openQuiz = (field: 'editTaskId' | 'teachingActivityId') =>
    kind === 'vote'
      ? go('TeachingVote', { [field]: id })
      : go('ClassQuiz', { [field]: id, subType: kind === 'exam' ? 'Exam' : 'Question' })
  const openTask = () => go('GroupTaskDetail', {}, { id })

  async function showGroupTask() {
    // A failure isn't told here: without a task the detail screen is opened all the same.
    const answer = await getTeamTask(id).catch(() => undefined)
    if (isLeft) return
    const task = answer?.status === 200 ? answer.data : undefined
    const isPaper = task?.teamTaskType === 'work' && !!task.paperId
    if (task && isPaper && task.status === 'Finished') openGroupReview(task, 'view')
    else await openTask()
  }
  async function showDetails() {
    const isInReader = String(route.name).includes('Reader')
    if (kind === 'rollcall')
      return go('Rollcall', { teachingActivityId: id, status: status.value, viewMode: 'detail' })
    if (kind === 'attendance') {
      // Teachers who came from a reader screen get the check-in view as students do, not the
      // teachers' screens below.
      if (isStudent || isInReader) return openCheckIn(id, status.value)
      return go(status.value === 'InProgress' ? 'Attendance' : 'AttendanceDetail', { id })
    }
    if (isGroupTask) return isStudent ? openGroupTask({ id }) : showGroupTask()
    // Roll calls, attendances and group tasks have returned by now, so whatever isn't a quiz here
    // has no screen to show.
    if (!isQuizActivityType(kind)) return Notify.create({ type: 'warning', message: '该活动无法查看' })
    if (!isStudent) return openQuiz('teachingActivityId')
    await handleActivityDetails({ ...item, type: kind, teachingActivityId: id }, { source: 'teaching' })
  }

  async function grade() {
    if (isGroupTask) {
      const answer = await getTeamTask(id)
      if (isLeft) return
      return answer.status === 200
        ? openGroupReview(answer.data, 'review')
        : tellFailure(answer, '获取任务详情失败')
    }
    const answer = await getTeaching(id)
    if (isLeft) return
    if (answer.status !== 200) return tellFailure(answer, '获取活动详情失败')
    // The card's name steps in only if the answer has no name at all; an empty one is kept.
    const { name = item.name || '测验', paperId, startTime, endTime, description } = answer.data
    openAnswerDetail(
      { name, paperId: paperId!, startTime, endTime, description, teachingActivityId: id },
      true,
    )
  }

  /** Whoever refuses may know that it has been done: elsewhere, or by a try whose answer got lost. */
  async function readState() {
    const answer = await (isGroupTask ? getTeamTask(id) : getTeaching(id))
    // A status other than 200, 400 or 404 says nothing about the activity, so the card stays as it
    // was.
    if (answer.status === 200) status.value = answer.data.status
    else if ([400, 404].includes(answer.status)) {
      settle(answer)
      status.value = '' // it is gone
    }
  }
  async function publish() {
    // Leaves `status` alone: a published group task goes on to its detail screen instead.
    if (isGroupTask) return publishGroupTask(id, openTask, () => isLeft)
    if ((await publishTeaching(id)).status !== 200) return readState()
    status.value = 'InProgress'
    tell('发布成功')
  }
  async function remove() {
    const question = { title: '删除确认', label: '确定删除', color: 'negative' } as const
    if (!(await confirm('确定删除该暂存活动吗？', question))) return
    if ((await deleteTeaching(id)).status !== 200) return readState()
    status.value = ''
    tell('删除成功')
  }
  async function end() {
    // The last argument lets a task without classes be ended, too. One whose classes have all
    // ended stops here, after its warning.
    if (isGroupTask && !(await fetchActiveTask(id, '班级已结课，无法结束', false))) return
    const question = isGroupTask ? '确定要结束这个分组任务吗？' : '确定要结束该活动吗？'
    if (!(await confirm(question, { title: '确认结束', label: '确定' }))) return
    if ((await (isGroupTask ? endTeamTask : endTeaching)(id)).status !== 200) return readState()
    status.value = 'Finished'
    tell(isGroupTask ? '任务已结束' : '活动已结束')
  }

  const acts: Record<Act, () => unknown> = {
    edit: () => (isGroupTask ? go('Groups', { editTaskId: id }) : openQuiz('editTaskId')),
    details: showDetails,
    publish,
    delete: remove,
    end,
    grade,
  }
  /** The one that is under way. */
  const current = ref<Act>()
  const { submitting, submitForm } = useFormSubmit(async (act: Act) => {
    // Set before the act runs, so that only the pressed button shows as busy while `submitting`
    // holds for the whole card.
    current.value = act
    await acts[act]()
  })
  return { isBusy: (act: Act) => submitting.value && current.value === act, run: submitForm }
}
