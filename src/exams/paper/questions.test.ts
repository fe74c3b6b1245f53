/*
 * Takes answers through the whole round: a question is opened, answered, encoded for sending and
 * opened again from what was sent. Sheets in older forms go through `openSheet` first, and must
 * come out in the form that is sent today. The last tests cover recordings and the faults that
 * keep a paper from being sent.
 */
import { expect, test } from 'vitest'
import type { ExamQuestion, QuestionAnswer, QuestionResult } from '@/service/api/paperRecords'
import { openSheet } from './openSheet'
import {
  encodeAnswer,
  findFault,
  getQuestionKind,
  isAnswered,
  openPaper,
  type PaperQuestion,
} from './questions'

const toOptions = (codes: string) => [...codes].map((code, id) => ({ id: id + 1, code, content: {} }))
/**
 * Opens a paper with this single question, so a test names only the fields that matter to it.
 * Without `saved` the question is unanswered.
 */
const open = (question: Partial<ExamQuestion>, saved?: Omit<QuestionAnswer, 'questionId'>) => {
  const [group] = openPaper(
    { questionGroups: [{ id: 1, name: '', questions: [{ questionId: 1, questionType: '', ...question }] }] },
    saved ? [{ questionId: 1, ...saved }] : [],
  )
  return group!.questions[0]!
}
/**
 * The id is 1 throughout and would only repeat itself in the tables.
 */
const send = (question: PaperQuestion): Omit<QuestionAnswer, 'questionId'> => {
  const answer: Partial<QuestionAnswer> = encodeAnswer(question)
  delete answer.questionId
  return answer
}

// 程序填空 has no kind although its name contains 填空 and it is marked by machine; 选词填空题 is told by its
// name alone.
test.each([
  ['选词填空题', undefined, 'words'],
  ['填空题', true, 'blanks'],
  ['填空题', false, 'text'],
  ['程序填空', true, undefined],
  ['office操作', undefined, 'operation'],
])('a question of type %s (marked by machine: %s) is answered as %s', (questionType, isObjective, kind) =>
  expect(getQuestionKind({ questionType, isObjective })).toBe(kind),
)

// The last column is exactly what is sent. Chosen options are sorted, DAB to ABD, and unmatched
// left options are left out. Word bank blanks go by number, so 10 comes after 2 and the letters
// read ACB. An empty blank of a 填空题 keeps its entry, so that the others keep their ids.
test.each<
  [ExamQuestion['questionType'], Partial<ExamQuestion>, (question: PaperQuestion) => unknown, object]
>([
  ['单选题', {}, question => (question.selectedVal = 'B'), { answer: 'B' }],
  ['多选题', {}, question => (question.selectedVal = ['D', 'A', 'B']), { answer: 'ABD' }],
  [
    '连线题',
    { leftOptions: toOptions('123'), rightOptions: toOptions('ABC') },
    ({ myLeftOptions: [first, , third] }) => [(first!.answerCode = 'B'), (third!.answerCode = 'A')],
    { answer: '1-B,3-A' },
  ],
  [
    '选词填空',
    {},
    ({ blankAnswers }) => Object.assign(blankAnswers, { 10: 'B', 2: 'C', 1: 'A' }),
    { answer: '1-A,2-C,10-B', myAnswer: 'ACB' },
  ],
  [
    '填空题',
    { isObjective: true, questionOptionCnt: 2 },
    ({ myAnswerList: [, second] }) => (second!.answer = '栈顶'),
    {
      answer: '',
      isObjective: true,
      answerList: [
        { id: 1, answer: '' },
        { id: 2, answer: '栈顶' },
      ],
    },
  ],
  ['主观题', {}, question => (question.textVal = '<p>因为</p>'), { answer: '<p>因为</p>', files: [] }],
  ['编程题', {}, question => (question.codeVal = 'a - b'), { answer: 'a - b' }],
])(
  '%s: what was chosen goes out, and is there again when the paper is opened anew',
  (questionType, more, choose, sent) => {
    const question = open({ questionType, ...more })
    // Must come before `choose`, which changes the question in place: an empty answer has fields,
    // too, but mustn't count as one.
    expect(isAnswered(encodeAnswer(question))).toBe(false)
    choose(question)
    expect(send(question)).toEqual(sent)
    // Encoding what was read back gives the same again, so opening a paper doesn't look like a
    // change to it.
    expect(send(open({ questionType, ...more }, sent))).toEqual(sent)
    expect(isAnswered(encodeAnswer(question))).toBe(true)
  },
)

/**
 * Percent signs that look like an encoding: they have to go out as typed, not decoded.
 */
const TYPED = JSON.stringify([{ Answer: '%E4%B8%AD' }, { Answer: '%5d' }])
const bank: Partial<ExamQuestion> = { questionType: '选词填空', title: { html: '[[1]]，[[2]]，[[3]]' } }
// The third column is the sheet, the last one what must go out. Blanks are joined by id, where '3'
// counts as 3 and the added blank 2 stays empty. Letters get their blanks only if there is one for
// each: CAB fills three, while AC stays as it is rather than being put into the wrong ones.
test.each<[string, Partial<ExamQuestion>, Partial<QuestionResult>, Partial<QuestionAnswer>]>([
  [
    'blanks numbered from 0, as one text',
    {
      questionType: '填空题',
      isObjective: true,
      questionOptions: toOptions('AB').map((one, id) => ({ ...one, id })),
    },
    { myAnswer: TYPED },
    {
      answerList: [
        { id: 0, answer: '%E4%B8%AD' },
        { id: 1, answer: '%5d' },
      ],
    },
  ],
  [
    'blanks with ids, to which their author has added one',
    { questionType: '填空题', isObjective: true, questionOptions: toOptions('ABC') },
    {
      myAnswerList: [
        { id: 1, answer: 'a' },
        { id: '3', answer: 'c' },
      ],
    },
    {
      answerList: [
        { id: 1, answer: 'a' },
        { id: 2, answer: '' },
        { id: 3, answer: 'c' },
      ],
    },
  ],
  [
    'blanks of an answer that is written freely',
    { questionType: '填空题' },
    { myAnswer: JSON.stringify([{ Answer: 'a<b' }, { Answer: '栈 顶' }]) },
    { answer: '第一空：a&lt;b，第二空：栈 顶' },
  ],
  [
    'a list that somebody wrote',
    { questionType: '主观题' },
    { myAnswer: '[{"a": 1}]' },
    { answer: '[{"a": 1}]' },
  ],
  ['as many letters as blanks', bank, { myAnswer: 'CAB' }, { answer: '1-C,2-A,3-B', myAnswer: 'CAB' }],
  ['fewer letters than blanks', bank, { myAnswer: 'AC' }, { answer: 'AC', myAnswer: 'AC' }],
])('%s: what is there goes out as it was answered', (_, question, result, sent) => {
  const asked = { questionId: 1, questionType: '', ...question }
  const paper = { questionGroups: [{ id: 1, name: '', questions: [asked] }] }
  // Question and result share the id 1, by which `openSheet` brings them together.
  const [group] = openSheet(paper, [{ ...asked, ...result } as QuestionResult])
  expect(encodeAnswer(group!.questions[0]!)).toMatchObject(sent)
})

// The ending is read without regard to case; a .wav gets no address to play.
test('a recording plays however its name is written', () => {
  const names = ['听力.mp3', '听力.MP3', '听力.wav']
  const urls = names.map(fileName => open({ fileName, fileKey: 'a' }).url)
  expect(urls).toEqual([expect.any(String), expect.any(String), undefined])
})

test('a paper isn’t sent with one option chosen twice, or while a file is on its way', () => {
  const matching = open({ questionType: '连线题', questionOptionCnt: 4 })
  const upload = open({ questionType: '操作题' })
  // Four options in all, of which half are left ones.
  expect(matching.myLeftOptions).toHaveLength(2)
  // Two left options without an answer aren't the same option chosen twice.
  expect(findFault([matching, upload])).toBeUndefined()
  upload.files = [{ fileName: 'a.zip', Progress: 0 }]
  expect(findFault([matching, upload])).toBe('还有正在上传的文件，请稍后提交。')
  for (const option of matching.myLeftOptions) option.answerCode = 'A'
  // The upload is still under way here, but the repeated option is reported first.
  expect(findFault([matching, upload])).toBe('连线题中存在重复的答案选项，请检查')
  // Of the two files only the one with a key goes out; the one at -1 is left behind, and missing
  // details are filled with '' and 0.
  upload.files = [
    { fileName: 'a.zip', fileKey: 'a', Progress: 100 },
    { fileName: 'b.zip', Progress: -1 },
  ]
  expect(send(upload)).toEqual({ files: [{ fileKey: 'a', fileName: 'a.zip', fileExt: '', fileSize: 0 }] })
})
