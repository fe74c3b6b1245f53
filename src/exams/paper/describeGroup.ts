/*
 * Words the heading of a question group and the facts beside it, from the group itself and its
 * place in the paper.
 */
import { useGlobalStore } from '@/service/state/globalStore'
import type { PaperGroup } from './questions'

/** "一、单选题" */
export const nameGroup = ({ name }: PaperGroup, index: number) =>
  `${useGlobalStore().wordArr[index] ?? index + 1}、${name}`

/** "（ 共3题 ，每小题5分 ，满分15分 ）": points only where they say something. */
export function describeGroup({ questions }: PaperGroup) {
  const scores = questions.map(({ score }) => Number(score) || 0)
  // Rounded to hundredths, as three times 0.1 adds up to 0.30000000000000004 and is to read 0.3.
  const sum = Math.round(scores.reduce((all, score) => all + score, 0) * 100) / 100
  const isEven = scores[0] !== 0 && scores.every(score => score === scores[0])
  const facts = [`共${questions.length}题`, isEven && `每小题${scores[0]}分`, sum !== 0 && `满分${sum}分`]
  return `（ ${facts.filter(Boolean).join(' ，')} ）`
}
