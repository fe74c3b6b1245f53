import type {
  BlankGradingOptions,
  QuestionRecord,
  TeachingActivity,
  TeachingActivityForm,
} from '@/service/api/activityRecords'
import { getActivityQuestion, toRichText } from '@/service/tables/activityQuestions'
import { dateDotFormat } from '@/service/timing/formatDate'
import type { PaperOption, PaperSource } from './papers'

export type QuizKind = TeachingActivityForm['type']

/** A quiz or vote while its teacher writes it. */
export interface ActivityDraft {
  /** Of a vote, its question. */
  name: string
  /** Of a vote. */
  options: string[]
  multiple: boolean
  /** Chosen from the question bank. */
  question?: QuestionRecord & { id?: number | string }
  /** "composed" is a paper made on the spot. */
  source: PaperSource | 'composed'
  paper?: PaperOption
  description: string
  /** Seconds; null is no limit, 0 a time of one's own that hasn't been filled in. */
  duration: number | null
  allowRevision: boolean
  showAnswer: boolean
  showStats: boolean
  grading: BlankGradingOptions
  roomIds: number[]
}

/** Blanks are marked by machine, and strictly, but for upper and lower case. */
export const defaultGrading = (): BlankGradingOptions => ({
  isObjective: true,
  isCaseSensitive: false,
  isIgnorePunctuation: false,
  isIgnoreWhiteSpace: false,
  isScorePerBlank: false,
})

/** What a saved activity says about blanks; the rest as usual. */
export function readGrading(saved: Partial<BlankGradingOptions>) {
  const grading = defaultGrading()
  for (const field of Object.keys(grading) as (keyof BlankGradingOptions)[])
    grading[field] = saved[field] ?? grading[field]
  return grading
}

/** "默认测验20250302090507" */
export const makeDefaultName = (kind: string) => `默认${kind}${dateDotFormat(Date.now(), false)}`

export const createDraft = (kind: QuizKind): ActivityDraft => ({
  name: kind === 'Vote' ? '' : makeDefaultName('测验'),
  options: ['', ''],
  multiple: false,
  source: 'builtin',
  description: '',
  duration: null,
  allowRevision: false,
  showAnswer: true,
  showStats: true,
  grading: defaultGrading(),
  roomIds: [],
})

const NO_DESCRIPTION = '无'
const toLetter = (index: number) => String.fromCharCode(65 + index)

/** What a saved activity holds. Its paper has to be looked up. */
export const readActivity = (record: TeachingActivity, kind: QuizKind): ActivityDraft => ({
  ...createDraft(kind),
  name: record.name || createDraft(kind).name,
  options:
    record.option && record.option.length > 1
      ? record.option.map(({ content }) => toRichText(content).raw ?? '')
      : ['', ''],
  multiple: !!record.multiple,
  question: record.questionId
    ? { ...getActivityQuestion(record), id: undefined, questionId: record.questionId }
    : undefined,
  description: record.description === NO_DESCRIPTION ? '' : (record.description ?? ''),
  duration: record.duration == null ? null : Number(record.duration),
  allowRevision: record.allowRevision !== false,
  showAnswer: record.showAnswer !== false,
  showStats: record.showStats !== false,
  grading: readGrading(record),
  roomIds: (record.rooms ?? []).map(({ id }) => id),
})

const getQuestionId = ({ question }: ActivityDraft) => question?.id ?? question?.questionId

export function findVoteFault({ name, options }: ActivityDraft) {
  if (!name.trim()) return '投票内容不能为空'
  if (options.filter(option => option.trim()).length < 2) return '投票选项不能少于两个'
}

/** Why an activity can't be saved yet. */
export function findFault(kind: QuizKind, draft: ActivityDraft) {
  if (kind !== 'Vote' && !draft.name.trim()) return '请输入活动名称'
  if (kind === 'Question' && !getQuestionId(draft)) return '请选择题目'
  if (kind === 'Exam' && !draft.paper) return draft.source === 'composed' ? '请添加试卷' : '请选择试卷'
  if (kind === 'Exam' && !draft.paper?.value) return '还没有读取到编辑的试卷，请稍后再试'
  if (draft.duration !== null && !(draft.duration > 0)) return '请正确填写自定义时间'
  if (kind === 'Vote') return findVoteFault(draft)
}

/** What is sent, but for the book and semester. */
export function toForm(kind: QuizKind, draft: ActivityDraft, isPublish: boolean) {
  const { name, roomIds, duration, allowRevision, showAnswer, showStats } = draft
  return {
    type: kind,
    name,
    roomIds,
    duration,
    isPublish,
    allowRevision,
    showAnswer,
    showStats,
    ...(kind === 'Question' && { questionId: getQuestionId(draft) }),
    ...(kind === 'Vote' && {
      multiple: draft.multiple,
      option: draft.options.map((content, index) => ({ content, code: toLetter(index) })),
    }),
    ...(kind === 'Exam' && {
      paperId: draft.paper!.value,
      description: draft.description.trim() || NO_DESCRIPTION,
      ...draft.grading,
    }),
  }
}
