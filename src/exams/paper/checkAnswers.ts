import { Notify } from 'quasar'
import { findFault, type PaperGroup } from './questions'

/** Whether a paper can be sent as it is. Otherwise the user hears why not. Pictures that were just pasted are stored first. */
export async function checkAnswers(groups: PaperGroup[]) {
  const questions = groups.flatMap(group => group.questions)
  const areStored = await Promise.all(questions.map(({ editor }) => editor?.storePictures()))
  if (areStored.includes(false)) return false
  const fault = findFault(questions)
  if (fault) Notify.create({ type: 'warning', message: fault })
  return !fault
}
