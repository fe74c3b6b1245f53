import type { FileLike } from '../files/uploadedFile'
import type { Id } from '../http/apiTypes'
import type { WrittenText } from './activityRecords'

/** A choice, a word of a word bank, or one side of a matching question. */
export interface PaperOption {
  id: Id
  /** Its letter, or its number on one side of a matching question. */
  code: string
  content: WrittenText
  isAnswer?: boolean
}

/** A question as it goes out. Its solution comes along only for those who may see it. */
export interface ExamQuestion {
  questionId: number
  /** "判断题", "单选题", "选词填空" …: kinds are recognised by a word in it. */
  questionType: string
  /** May hold blanks: "[[1]]". */
  title?: WrittenText
  /** Of a fill-in question: short texts, marked by machine. Otherwise one writes freely. */
  isObjective?: boolean
  score?: number | string
  /** Choices or the word bank; the blanks of a fill-in question. */
  questionOptions?: PaperOption[]
  leftOptions?: PaperOption[]
  rightOptions?: PaperOption[]
  /** How many blanks there are, or options on both sides together. */
  questionOptionCnt?: number
  answer?: string | WrittenText
  analysis?: WrittenText
  /** An attachment. */
  fileKey?: string
  fileName?: string
  fileExt?: string
}

interface QuestionGroup {
  id: Id
  name: string
  questions?: ExamQuestion[]
}

export interface ExamPaper {
  title?: string
  questionGroups?: QuestionGroup[]
}

/** What stands in one blank. */
export interface BlankAnswer {
  id: Id
  answer: string
}

export interface AnswerFileRecord {
  /** Given by the platform: whoever has it can download the file. */
  id?: Id
  fileKey: string
  fileName: string
  fileExt: string
  fileSize: number
}

/** The answer to one question as it is sent. `src/exams/paper/questions.ts` says how each kind words it. */
export interface QuestionAnswer {
  questionId: number
  answer?: string
  isObjective?: boolean
  answerList?: BlankAnswer[]
  /** Of a word bank: the chosen letters alone. */
  myAnswer?: string
  /** The blanks in words. */
  myAnswerStr?: string
  files?: AnswerFileRecord[]
}

/** What was accepted for one blank, numbered by `code`; or an option of a matching question, the left ones first. */
export interface AnswerListEntry {
  id?: Id
  code: Id
  content?: Omit<WrittenText, 'markdown'> & { markdown?: string | string[] }
}

/** One question of an answer sheet. */
export interface QuestionResult {
  questionId: number
  questionType: string
  isObjective?: boolean
  myAnswer?: string
  myAnswerList?: BlankAnswer[]
  myLeftOptions?: (PaperOption & { answerCode?: string })[]
  answer?: string | WrittenText
  answerList?: AnswerListEntry[]
  analysis?: WrittenText
  files?: FileLike[]
  /** The teacher's. */
  comment?: string
  score?: number
  /** Missing when nobody has judged it. */
  isRight?: boolean
}

/** What somebody has answered in one paper. */
export interface AnswerSheetRecord {
  /** Missing until the sheet has been begun. */
  id?: Id
  paper?: ExamPaper
  answers?: QuestionResult[]
  score?: number
  /** The solutions may be shown to whoever asks. */
  showAnswer?: boolean
  /** It may be answered again. */
  canRedo?: boolean
  disablePaste?: boolean
  /** Missing until it was handed in. */
  finishTime?: string
  /** False when fill-in questions wait for the teacher, too. */
  isObjective?: boolean
  objectiveScore?: number
  objectiveTotalScore?: number
  subjectiveTotalScore?: number
  userAvatarImageKey?: string
  userNickName?: string
}

/** How a class has answered one question. */
export interface QuestionAccuracy {
  questionId: number
  /** 0 to 1. */
  accuracy: number
  answerCount: number
  rightCount: number
}

/** A sheet that has been begun, or goes on. */
export interface StartedExam {
  paper: ExamPaper
  paperResultId: Id
  /** Seconds. Missing without a limit. */
  totalExamTime?: number
  /** Seconds; may be negative. */
  remainTime?: number
  disablePaste?: boolean
  /** What was saved so far. */
  results?: (QuestionAnswer & { answerStr?: string })[]
}

export interface PaperReviewStatus {
  status: 'pending' | 'reviewing' | 'reviewed' | (string & {})
  message?: string
}
