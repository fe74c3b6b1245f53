import type { Id } from '../http/apiTypes'
import type { ActivitySource } from '../tables/activityKinds'
import type { ExamPaper } from './paperRecords'

export type TaskType = 'text' | 'file' | 'work' | 'code' | 'exam' | 'video' | 'post' | 'reviewed'
export type TaskSubType = 'code_program' | 'code_h5' | 'code_artifact'

/** What a task's or resource's `attributes` hold once their JSON text is parsed. */
export interface TaskAttributes {
  type?: 'video' | 'audio' | 'file' | 'reading' | 'code' | 'paper' | 'exam' | 'mark' | 'gallery'
  /** Of "code"; absent for a programming sample. */
  subtype?: 'code_h5' | 'code_artifact'
  /** With its leading point. */
  ext?: string
  name?: string
  /** Several addresses arrive joined by ";". */
  url?: string | string[]
  resourceid?: Id
  paperId?: Id
  /** Id on an outside simulation platform. */
  thirdid?: Id
  cover?: string
}

export interface TaskFile {
  id: Id
  name: string
  fileKey: string
}

/** One of the works that a task asks for. */
export interface ArtifactItem {
  id: Id
  name: string
  description: string
  /** The teacher's. */
  files: { id: Id; name: string }[]
}

/** A task that a teacher or the book publishes, or a resource embedded in an article (no `taskType`). */
export interface TaskDetails {
  /** A task's. A make-up exam may do without, and goes by `originalTaskId` and `makeupExamId`. */
  id?: Id
  /** What the platform numbers a resource by that is no task. */
  itemId?: Id
  name?: string
  description?: string
  articleId?: Id
  articleName?: string
  /** The block that the card stands at; of a reading task the first block of its range. */
  blockId?: string
  endBlockId?: string
  fromType?: 'fromBook' | 'fromAuthor' | 'fromTeacher'
  /** Who made it. */
  userId?: Id
  createTime?: string
  originalTaskId?: Id
  top?: number

  taskType?: TaskType
  taskSubType?: TaskSubType
  /** Kind of a classroom activity. */
  type?: string
  /** Of an activity: "teaching" for one of the teaching tools. */
  source?: ActivitySource
  isTask?: boolean
  isTeachingActivity?: boolean
  attributes?: TaskAttributes

  fileKey?: string
  fileExt?: string
  /** An outside page that replaces the task's own. */
  foreignUrl?: string
  resourceId?: Id
  files?: TaskFile[]
  artifacts?: ArtifactItem[]
  /** Who may download office and PDF files. */
  downloadType?: '学生' | '教师' | '学生, 教师'
  snapshot?: string
  coverKey?: string

  isCompleted?: boolean
  isComplete?: boolean
  taskStatus?: string
  completeCount?: number
  score?: number
  /** How much of a video the student has watched, 0 to 100. */
  videoCompletePercent?: number
  startTime?: string
  endTime?: string
  isMakeup?: boolean
  makeupExamId?: Id
  isInvalid?: boolean
  invalidMessage?: string
  paperId?: Id
  /** Of an activity that brings its questions along. */
  paper?: ExamPaper
  paperResultId?: Id
  activityId?: Id
  teachingActivityId?: Id
  groupId?: Id
  groupInfo?: { name?: string; memberCount?: number; members?: unknown[] }
  /** The group of a record without `groupInfo`. */
  groupName?: string
  memberCount?: number
  members?: unknown[]
  status?: string
  postId?: Id
  isEnded?: boolean
  /** Why the teacher sent the work back. */
  reason?: string
  studentCompleteCount?: number
  studentCount?: number
  /** How many submissions wait for their grading. */
  unreviewedCount?: number
  isPublished?: boolean

  // how a class gets it
  isTimed?: boolean
  publishTime?: string
  /** When students see the answers: 0 after the deadline, 1 after handing in, 2 after grading. */
  answerShow?: number
  showAnswerAfterAllSubmit?: boolean
  remindBeforeSeconds?: number
  isShuffle?: boolean
  disablePaste?: boolean
  /** Null, where nobody has decided, is by machine; missing is by hand. */
  isObjective?: boolean | null
  isCaseSensitive?: boolean
  isIgnorePunctuation?: boolean
  isIgnoreWhiteSpace?: boolean
  isScorePerBlank?: boolean
}

/** One student's answer sheet. */
export interface PaperResult {
  resultId: Id
}

/** The tasks and resources of one article. */
export interface BookTaskGroup {
  articleId: Id
  articleName: string
  items: TaskDetails[]
}
