import type { QuestionStatistics } from '@/service/api/taskStatistics'

/** The stem, in which a word bank's places ("[[1]]") become numbered slots. */
export const numberBlanks = ({ type, title, questionId }: QuestionStatistics) =>
  type === '选词填空'
    ? (title?.html ?? '').replace(
        /\[\[(\d+)\]\]/g,
        (_, number: string) =>
          `<span class="blank-num-badge">${number}</span>` +
          `<span class="blank-slot-wrapper" data-blank-num="${number}" data-question-id="${questionId}">` +
          '<span class="blank-slot-content">&nbsp;</span></span>',
      )
    : (title?.html ?? '')

/** The options in one column, or the two sides of a matching question. Nothing for kinds without options. */
export function layOutOptions({ type, questionOptions = [] }: QuestionStatistics) {
  if (!questionOptions.length) return
  const half = Math.ceil(questionOptions.length / 2)
  if (type === '连线题') return [questionOptions.slice(0, half), questionOptions.slice(half)]
  if (['单选题', '多选题', '判断题', '选词填空'].includes(type)) return [questionOptions]
}

export const isChoice = ({ type }: QuestionStatistics) => ['单选题', '多选题', '判断题'].includes(type)

/** Answered and solved in plain text, in which "<" is no tag. */
export const isProgram = ({ type }: QuestionStatistics) => type.includes('编程')

/** Judged by a teacher, so that there is more than right and wrong. */
export const isScoreRated = ({ type, isObjective }: QuestionStatistics) =>
  type === '主观题' || (type === '填空题' && !isObjective)

/** "45%" or 45 as a number; 0 for anything else. */
export const readRate = (rate: string | number | undefined) =>
  Number(String(rate ?? '').replace('%', '')) || 0
