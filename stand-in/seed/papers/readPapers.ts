// A paper begins with "# name", a group with "## name", a question with its kind, its points and ": ". What follows it:
// "- " an option ("✓" marks the right ones, " = " joins a pair), "= " the solution (one line for each blank, accepted
// answers between ";"), "> " the explanation, "![…](…)" a picture as in the textbooks, "@ " an attachment.
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { ExamPaper, ExamQuestion, PaperOption } from '../../../src/service/api/paperRecords.ts'
import { escapeXml } from '../../drawings/svg.ts'
import { inlineHtml } from '../books/inlineHtml.ts'
import { readPicture } from '../books/writeArticle.ts'

export type StoredQuestion = ExamQuestion & {
  score: number
  /** What is accepted in each blank. */
  blanks?: string[][]
}
export interface StoredPaper extends ExamPaper {
  /** The `fileKey` of its tasks. */
  id: string
  title: string
  questionGroups: { id: number; name: string; questions: StoredQuestion[] }[]
}

const toText = (text: string) => ({ raw: text, markdown: text, html: `<p>${inlineHtml(text)}</p>` })
const toOptions = (texts: string[], codes: string): PaperOption[] =>
  texts.map((text, index) => ({ id: index + 1, code: codes[index]!, content: toText(text) }))

/** The lines below a question that begin with a sign. */
type Pick = (sign: string) => string[]

/** The second side stands in another order than the first: nothing is connected straight across. */
function readPairs(pick: Pick) {
  const pairs = pick('- ').map(line => line.split(' = ') as [string, string])
  const right = [...pairs.slice(1), pairs[0]!].map(([, text]) => text)
  const rightOptions = toOptions(right, 'ABCDEF')
  const answer = pairs.map(([, text], index) => `${index + 1}-${'ABCDEF'[right.indexOf(text)]}`).join()
  return {
    leftOptions: toOptions(
      pairs.map(([text]) => text),
      '123456',
    ),
    rightOptions,
    questionOptionCnt: pairs.length * 2,
    answer: { raw: answer, markdown: answer, html: answer },
  }
}

function readChoices(pick: Pick) {
  const lines = pick('- ')
  const questionOptions = toOptions(
    lines.map(line => line.replace(' ✓', '')),
    'ABCDEF',
  ).map((option, index) => ({ ...option, isAnswer: lines[index]!.endsWith(' ✓') }))
  const raw = questionOptions.flatMap(({ code, isAnswer }) => (isAnswer ? code : [])).join('')
  return { questionOptions, questionOptionCnt: lines.length, answer: { raw, markdown: raw, html: raw } }
}

function readBlanks(pick: Pick) {
  const blanks = pick('= ').map(line => line.split('; '))
  const raw = blanks.map(([first]) => first).join('；')
  return {
    isObjective: true,
    blanks,
    questionOptions: toOptions(
      blanks.map(() => ''),
      '123456',
    ),
    questionOptionCnt: blanks.length,
    answer: { raw, markdown: raw, html: raw },
  }
}

const solution = (raw: string) => ({ answer: { raw, markdown: raw, html: raw } })

const readJudgement = (pick: Pick) => ({
  questionOptions: toOptions(['正确', '错误'], 'AB'),
  ...solution(pick('= ')[0] === '对' ? 'A' : 'B'),
})
const readWords = (pick: Pick) => ({
  questionOptions: toOptions(pick('- '), 'ABCDEF'),
  ...solution(pick('= ')[0]!),
})
const readWritten = (pick: Pick) => ({ answer: toText(pick('= ').join('\n')) })
const readProgram = (_: Pick, code: string) => ({
  answer: { raw: code, markdown: code, html: `<pre>${escapeXml(code)}</pre>` },
})

/** What the platform calls a question of this kind, and how the lines below it are read. */
const kinds: Record<string, [string, (pick: Pick, code: string) => Partial<StoredQuestion>]> = {
  判断: ['判断题', readJudgement],
  单选: ['单选题', readChoices],
  多选: ['多选题', readChoices],
  填空: ['填空题', readBlanks],
  自由填空: ['填空题', pick => ({ isObjective: false, ...readWritten(pick) })],
  选词填空: ['选词填空', readWords],
  连线: ['连线题', readPairs],
  主观: ['主观题', readWritten],
  编程: ['编程题', readProgram],
  操作题: ['操作题', () => ({})],
}

function readQuestion(text: string, questionId: number): StoredQuestion {
  const [first = '', ...lines] = text.split(/\n+/)
  const [, kind = '', score, stem = ''] = /^(\S+) (\d+): (.+)$/.exec(first) ?? []
  const [questionType, read] = kinds[kind]!
  const pick = (sign: string) =>
    lines.filter(line => line.startsWith(sign)).map(line => line.slice(sign.length))
  const [, code = ''] = /```\w*\n([^]*?)\n```/.exec(text) ?? []
  const pictures = lines.filter(line => line.startsWith('![')).map(line => readPicture(line).image)
  const [fileName, fileKey] = pick('@ ')[0]?.split(' | ') ?? []
  const explanation = pick('> ').join('\n')
  return {
    questionId,
    questionType,
    score: Number(score),
    title: { raw: stem, html: `<p>${inlineHtml(stem)}</p>${pictures.join('')}` },
    ...(explanation && { analysis: toText(explanation) }),
    ...(fileName && { fileName, fileKey, fileExt: /\.\w+$/.exec(fileName)?.[0] }),
    ...read(pick, code),
  }
}

/** The papers of a file by their names. Ids of questions count from `firstId`. */
function readPapers(file: string, firstId: number) {
  const source = readFileSync(join(import.meta.dirname, file), 'utf8')
  let questionId = firstId
  const papers = source.split(/^# /m).slice(1)
  return new Map(
    papers.map(paper => {
      const [title = '', ...groups] = paper.split(/\n+## /)
      const questionGroups = groups.map((group, index) => {
        const [name = '', ...questions] = group.trim().split(/\n+(?=\S+ \d+: )/)
        return { id: index + 1, name, questions: questions.map(one => readQuestion(one, ++questionId)) }
      })
      return [title.trim(), questionGroups]
    }),
  )
}
const papers = readPapers('data-structures.md', 1000)

/** A question of any paper. */
export const findPaperQuestion = (id: number) =>
  [...papers.values()]
    .flat()
    .flatMap(({ questions }) => questions)
    .find(({ questionId }) => questionId === id)

/** What a paper asks that nobody has written questions for. */
const plainPaper = [
  {
    id: 1,
    name: '小结',
    questions: [
      readQuestion('判断 40: 我已经读完这一部分，并且能说出它的要点。\n\n= 对', 1),
      readQuestion('主观 60: 用三句话总结这一部分。\n\n= 写出概念、方法和一个例子即可。', 2),
    ],
  },
]

/** A paper by the name that the textbook gives it. */
export const makePaper = (id: string, title: string): StoredPaper => ({
  id,
  title,
  questionGroups: papers.get(title) ?? plainPaper,
})
