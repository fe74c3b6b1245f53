import type { Id } from '../http/apiTypes'

/**
 * Live activities come in two kinds. In-class ones belong to a courseware's slides and have an `activityId`. Teaching
 * activities (quizzes, votes, group tasks, roll-calls, attendances) are started from the teaching tools and have a
 * `teachingActivityId`. Their kinds are numbered differently: `service/tables/activityKinds.ts` reads both.
 */
export type ActivityKindValue = string | number

/** What somebody wrote, as HTML. Plain texts have only `raw`. */
export interface WrittenText {
  raw?: string
  html?: string
  markdown?: string
}

export interface QuestionOption {
  id?: Id
  /** Its letter. */
  code?: string
  content?: string | WrittenText
  isRight?: boolean
}

/** A question as the server sends it. */
export interface QuestionRecord {
  questionId?: Id
  /** "单选题", "多选题" … */
  questionType?: string
  type?: string
  title?: string | WrittenText
  options?: QuestionOption[]
  questionOptions?: QuestionOption[]
  answer?: string | WrittenText
  myAnswer?: string
}

/** An activity of a courseware's slide, as a student's screen gets it. */
export interface ClassroomActivity {
  activityId: number
  /** "question", "vote", "post", "exam", "code" … */
  type: string
  name: string
  description?: string
  /** Of the user: "已完成", "未完成". */
  completionStatus?: string
  createTime?: string
  /** Without it there is no time limit. */
  endTime?: string
  isEnded?: boolean
  allowRevision?: boolean
  questionId?: Id
  question?: QuestionRecord
  sampleId?: Id
  postId?: Id
  paperId?: string
  paperResultId?: Id
}

/** What the user has answered in a classroom activity. */
export interface ClassroomActivityResult {
  answer?: string
  question?: QuestionRecord
}

/** A class that takes part. */
interface ActivityRoom {
  id: number
  name?: string
}

/** How blanks of a paper are graded. */
export interface BlankGradingOptions {
  /** Graded by machine; false leaves them to the teacher. */
  isObjective: boolean
  isCaseSensitive: boolean
  isIgnorePunctuation: boolean
  isIgnoreWhiteSpace: boolean
  isScorePerBlank: boolean
}

/** What quizzes and votes have in common, wherever they are read or written. */
export interface QuizContent extends Partial<BlankGradingOptions> {
  name: string
  /** Seconds; null for no limit. */
  duration?: number | null
  allowRevision?: boolean
  showAnswer?: boolean
  showStats?: boolean
  /** Of a question. */
  questionId?: Id | null
  /** Of a vote: whether several options may be chosen, and the options in order. */
  multiple?: boolean
  option?: QuestionOption[]
  /** Of a paper: its guid. */
  paperId?: string | null
  description?: string
}

/** A quiz or vote as its form sends it. */
export interface TeachingActivityForm extends QuizContent {
  /** Of the one that is changed. */
  teachingActivityId?: number
  type: 'Vote' | 'Question' | 'Exam'
  bookId: number
  semesterId: number
  roomIds: number[]
  /** Starts it; otherwise it is kept as a draft. */
  isPublish: boolean
}

/** A quiz or vote as its teacher reads it. */
export interface TeachingActivity extends QuizContent {
  teachingActivityId: number
  type: ActivityKindValue
  /** "Draft", "InProgress" or "Finished". */
  status: string
  bookId: number
  semesterId: number
  rooms?: ActivityRoom[]
  questionDetail?: QuestionRecord
  question?: QuestionRecord
  createTime: string
  startTime?: string
  endTime?: string
}

/** A teaching activity of any kind, as lists have it. */
export interface TeachingActivityItem {
  /** Its `teachingActivityId`. */
  id: number
  /** "attendance", "rollCall", "teamTask", or a quiz or vote in any of its forms. */
  type: ActivityKindValue
  status: string
  name: string
  startTime?: string
  rooms?: ActivityRoom[]
  /** Stand in for `rooms`. */
  roomNames?: string[]
  roomName?: string
  /** Who started it. */
  teacherName?: string
}

/** Where the user stands in a quiz or vote. Right answers come when it has ended. */
export interface TeachingResult extends Pick<
  TeachingActivity,
  | 'type'
  | 'name'
  | 'description'
  | 'teachingActivityId'
  | 'multiple'
  | 'option'
  | 'questionDetail'
  | 'question'
> {
  /** "Draft", "InProgress" or "Finished". */
  activityStatus: string
  /** The user's own: "completed", "uncompleted". */
  status?: string
  allowRevision?: boolean
  startTime?: string
  endTime?: string
  questionId?: Id
  paperId?: string
  answer?: string
}

/** A try at a quiz, begun when the user opens it. */
export interface TeachingStart {
  startTime?: string
  endTime?: string
  paperId?: string
  /** The user's answer sheet. */
  paperResultId?: Id
}

/** An answer to a question or vote: the letters of the chosen options. */
export interface QuizAnswer {
  questionId?: Id | null
  answer: string
  files: unknown[]
}

/** How a class has answered: how many chose each option. */
export interface QuizSummary {
  name: string
  type: ActivityKindValue
  /** Students who take part, and those who have answered. */
  total: number
  submissionCount: number
  /** Percent. */
  correctRate?: number
  question?: Omit<QuestionRecord, 'options'> & { options: (QuestionOption & { count: number })[] }
}

/** A student in the list of an activity. */
export interface ActivityStudent {
  studentId: number
  /** Another name of `studentId`. */
  userId?: number
  studentName: string
  studentSchoolNo: string
  studentPhoneNumber: string
  studentAvatarImageKey: string
  /** "completed", "uncompleted", "unreview" or "reviewed". */
  status: string
  completeTime?: string
  score?: number
  paperResultId?: Id
}
