import type { AnswerFile } from '@/editor/UploadFile.vue'
import type { WrittenText } from '@/service/api/activityRecords'
import type {
  AnswerFileRecord,
  BlankAnswer,
  ExamPaper,
  ExamQuestion,
  PaperOption,
  QuestionAnswer,
  QuestionResult,
} from '@/service/api/paperRecords'
import {
  countBlanks,
  describeFilledIn,
  isBareLetters,
  joinPairs,
  matchingAnswerHandler,
  readWordPairs,
} from '@/service/exams/answerTexts'
import { normalizeUploadedFile, type UploadedFile } from '@/service/files/uploadedFile'
import { getOriginalImageUrl } from '@/service/web/imageUrl'
import { escapeHtml } from '@/ui/formulaText'

/** Between brackets or underlined. */
export const SPACES_TO_FILL = /([（(]|<u>)(?:\s|&nbsp;)+(?=[)）]|<\/u>)/g
/** A text of a paper as it is shown. Printed blanks stay on one line: these signs have no break between them. */
export const getHtml = (text?: WrittenText) =>
  (text?.html || text?.raw || '')
    .replace(/＿/g, '__')
    .replace(SPACES_TO_FILL, spaces => spaces.replace(/\s/g, '&nbsp;'))

/** How a question is answered. */
type QuestionKind =
  | ('judgement' | 'single' | 'multiple' | 'blanks' | 'text')
  | ('matching' | 'words' | 'program' | 'operation')

/** By a word in the type that the platform names; the first one counts. */
const markers: [RegExp, QuestionKind][] = [
  [/判断/, 'judgement'],
  [/单选/, 'single'],
  [/多选/, 'multiple'],
  [/选词/, 'words'],
  [/连线/, 'matching'],
  [/编程/, 'program'],
  [/操作题|office/, 'operation'],
  [/填空题/, 'blanks'],
  [/主观/, 'text'],
]

export function getQuestionKind({
  questionType,
  isObjective,
}: Pick<ExamQuestion, 'questionType' | 'isObjective'>) {
  const kind = markers.find(([marker]) => marker.test(questionType))?.[1]
  return kind === 'blanks' && !isObjective ? 'text' : kind
}

/** A left option, and the right one that it is connected to ("" for none). */
export type MatchedOption = PaperOption & { answerCode: string }

/** What of a question's editor counts for its answer. */
interface QuestionEditor {
  getUploadedFiles: () => UploadedFile[]
  isUploading: boolean
  /** Waits for pictures that were just pasted. One that can't be stored leaves the text. */
  storePictures: () => Promise<boolean>
  /** What couldn't be stored since it was asked last. */
  takeLost: () => string[]
}

/** A question with what the user has answered so far. Controls write into it. */
export interface PaperQuestion extends ExamQuestion {
  /** Of its controls: they begin anew when another answer is laid in. */
  key: number
  /** Counted through the whole paper. */
  num: number
  kind?: QuestionKind
  /** Where an attached recording plays from. */
  url?: string
  /** The chosen letter, or letters. Of a word bank: those whose blanks nobody knows. */
  selectedVal: string | null | string[]
  /** HTML. */
  textVal: string
  codeVal: string
  myAnswerList: BlankAnswer[]
  myLeftOptions: MatchedOption[]
  /** Of a word bank: the letter in each blank. */
  blankAnswers: Record<number, string>
  files: AnswerFile[]
  /** Of a written answer, while its editor is there. Kept raw. */
  editor?: QuestionEditor
}

export interface PaperGroup {
  id: string | number
  name: string
  questions: PaperQuestion[]
}

/** An answer that was saved before, in whichever record it came. */
export type SavedAnswer = Pick<QuestionAnswer, 'questionId' | 'answer' | 'myAnswer'> &
  Pick<QuestionResult, 'files'> & { answerList?: SavedBlank[] }
/** Without an id it has only its place in the list. */
type SavedBlank = Partial<Pick<BlankAnswer, 'id'>> & Pick<BlankAnswer, 'answer'>

export const isSound = ({ fileName = '', fileExt = '' }: ExamQuestion) =>
  /\.mp3/i.test(fileName) || /^\.mp3$/i.test(fileExt)

export const makeBlanks = ({ questionOptions = [], questionOptionCnt = 0 }: ExamQuestion): BlankAnswer[] =>
  questionOptions.length
    ? questionOptions.map(({ id }) => ({ id, answer: '' }))
    : Array.from({ length: questionOptionCnt }, (_, index) => ({ id: index + 1, answer: '' }))

/** One row for each left option, also where only their number is known. Copies: choosing writes into them. */
function makeLeftOptions({ leftOptions = [], questionOptionCnt = 0 }: ExamQuestion): MatchedOption[] {
  const options = leftOptions.length
    ? leftOptions
    : Array.from({ length: Math.floor(questionOptionCnt / 2) }, (_, index) => ({
        id: index + 1,
        code: String(index + 1),
        content: {},
      }))
  return options.map(option => ({ ...option, answerCode: '' }))
}

/** Lays what was saved into the blanks: by their ids, if it has them. */
function fillBlanks(question: ExamQuestion, saved: SavedBlank[]): BlankAnswer[] {
  const made = makeBlanks(question)
  const blanks = made.length ? made : saved.map(({ id }, index) => ({ id: id ?? index + 1, answer: '' }))
  const answers = new Map(saved.map(({ id, answer }) => [String(id), answer]))
  const isNumbered = blanks.some(({ id }) => answers.has(String(id)))
  return blanks.map(({ id }, index) => ({
    id,
    answer: (isNumbered ? answers.get(String(id)) : saved[index]?.answer) ?? '',
  }))
}

/** A written answer as HTML. One that was given blank by blank is put in words. */
function writeAnswer(text: string, blanks: SavedBlank[]) {
  const words = describeFilledIn(text, blanks)
  return words === undefined ? text : escapeHtml(words)
}

/** Bare letters tell their blanks only when there are as many, or when they stand there already. */
function fillWords({ title, blankAnswers = {} }: ExamQuestion & Partial<PaperQuestion>, text: string) {
  if (!isBareLetters(text) || text.length === countBlanks(getHtml(title)))
    return Object.fromEntries(readWordPairs(text))
  return Object.values(blankAnswers).join('') === text ? blankAnswers : {}
}

let lastKey = 0

export function openQuestion(question: ExamQuestion, num: number, saved?: SavedAnswer): PaperQuestion {
  const kind = getQuestionKind(question)
  const text = saved?.myAnswer || saved?.answer || ''
  const pairs = [saved?.myAnswer, saved?.answer].find(one => one?.includes('-')) ?? text
  const blanks = saved?.answerList ?? []
  const leftOptions = makeLeftOptions(question)
  return {
    ...question,
    key: ++lastKey,
    num,
    kind,
    url: isSound(question) && question.fileKey ? getOriginalImageUrl(question.fileKey) : undefined,
    selectedVal: kind === 'multiple' ? [...text] : text || null,
    textVal: !kind || kind === 'text' ? writeAnswer(text, blanks) : '',
    codeVal: kind === 'program' ? text : '',
    myAnswerList: fillBlanks(question, blanks),
    myLeftOptions: matchingAnswerHandler(text, leftOptions) ?? leftOptions,
    blankAnswers: kind === 'words' ? fillWords(question, pairs) : {},
    files: (saved?.files ?? []).map(file => ({ ...normalizeUploadedFile(file), Progress: 100 })),
    editor: undefined,
  }
}

/** A paper ready for answering, with what was saved before. */
export function openPaper({ questionGroups = [] }: ExamPaper, saved: SavedAnswer[] = []): PaperGroup[] {
  let num = 0
  return questionGroups.map(group => ({
    ...group,
    questions: (group.questions ?? []).map(question =>
      openQuestion(
        question,
        ++num,
        saved.find(({ questionId }) => questionId === question.questionId),
      ),
    ),
  }))
}

/** Takes back options that their author has taken out since they were chosen: nobody could see them, nor take them back. */
export function dropGoneOptions(question: PaperQuestion) {
  const { kind, selectedVal, questionOptions = [] } = question
  if (!questionOptions.length || kind === 'words') return
  const isThere = (chosen: string) => questionOptions.some(({ code }) => String(code) === String(chosen))
  if (Array.isArray(selectedVal)) question.selectedVal = selectedVal.filter(isThere)
  else if (selectedVal && !isThere(selectedVal)) question.selectedVal = null
}

/** The files of an answer that have arrived. An editor's own list counts where there is one. */
const listFiles = ({ editor, files }: PaperQuestion): AnswerFileRecord[] =>
  (editor?.getUploadedFiles() ?? files.filter(({ Progress }) => Progress === 100)).map(
    ({ fileKey = '', fileName, fileExt = '', fileSize = 0 }) => ({ fileKey, fileName, fileExt, fileSize }),
  )

/** The answer as it is sent. */
export function encodeAnswer(question: PaperQuestion): QuestionAnswer {
  const { questionId, kind, selectedVal, codeVal, textVal, myAnswerList, myLeftOptions } = question
  switch (kind) {
    case 'judgement':
    case 'single':
      return { questionId, answer: String(selectedVal ?? '') }
    case 'multiple': {
      const codes = [...(selectedVal ?? [])].sort((a, b) => a.localeCompare(b))
      return { questionId, answer: codes.join('') }
    }
    case 'blanks':
      return { questionId, isObjective: true, answer: '', answerList: myAnswerList }
    case 'matching': {
      const chosen = myLeftOptions.filter(({ answerCode }) => answerCode)
      return { questionId, answer: joinPairs(chosen.map(({ code, answerCode }) => [code, answerCode])) }
    }
    case 'words': {
      const chosen = Object.entries(question.blankAnswers) // numbers as keys come in ascending order
      if (chosen.length)
        return { questionId, answer: joinPairs(chosen), myAnswer: chosen.map(([, code]) => code).join('') }
      const letters = String(selectedVal ?? '') // that couldn't be laid into the blanks: they go back as they came
      return isBareLetters(letters) ? { questionId, answer: letters, myAnswer: letters } : { questionId }
    }
    case 'program':
      return { questionId, answer: codeVal }
    case 'operation': {
      const files = listFiles(question)
      return files.length ? { questionId, files } : { questionId }
    }
    default:
      return { questionId, answer: textVal, files: listFiles(question) }
  }
}

export const isAnswered = ({ answer, files, answerList }: QuestionAnswer) =>
  !!answer || !!files?.length || !!answerList?.some(blank => blank.answer)

/** A file of the answer is still on its way. */
export const isUploading = ({ editor, files }: PaperQuestion) =>
  !!editor?.isUploading || files.some(({ Progress }) => Progress === 0)

/** Tells what of the answers couldn't be uploaded. Lost pictures are named once: nothing of them is left in the text. */
export function describeMissing(questions: PaperQuestion[]) {
  const lines = questions.flatMap(({ num, files, editor }) => {
    const failed = files.filter(({ Progress }) => Progress === -1).map(({ fileName }) => fileName)
    const names = new Set([...failed, ...(editor?.takeLost() ?? [])])
    return names.size ? `第${num}题：${[...names].join('、')}` : []
  })
  return lines.length ? ['以下内容没有上传成功，不会一起提交：', ...lines].join('\n') : ''
}

/** Why a paper can't be sent as it is: words for the user. */
export function findFault(questions: PaperQuestion[]) {
  const isDoubled = questions.some(({ kind, myLeftOptions }) => {
    const codes = myLeftOptions.flatMap(({ answerCode }) => answerCode || [])
    return kind === 'matching' && new Set(codes).size < codes.length
  })
  if (isDoubled) return '连线题中存在重复的答案选项，请检查'
  return questions.some(isUploading) ? '还有正在上传的文件，请稍后提交。' : undefined
}
