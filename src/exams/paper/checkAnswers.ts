import { Dialog, Notify } from 'quasar'
import { findFault, type PaperQuestion } from './questions'

/** Pictures are stored in a moment, as a rule: nobody has to read about that. */
const QUIET_MS = 500

/** Waits until pictures that were just pasted are stored. False when the user, or `signal`, ends that first. */
const storePictures = (questions: PaperQuestion[], signal: AbortSignal) =>
  new Promise<boolean>(resolve => {
    const end = (isStored: boolean) => {
      clearTimeout(timer)
      wait?.hide()
      signal.removeEventListener('abort', stop)
      resolve(isStored)
    }
    const stop = () => end(false)
    let wait: ReturnType<typeof Dialog.create> | undefined
    const timer = setTimeout(() => {
      const cancel = { flat: true, class: 'closing-answer', label: '取消' }
      const look = { position: 'bottom', persistent: true, progress: true, ok: false, cancel } as const
      wait = Dialog.create({ ...look, message: '图片正在上传，请稍后...' }).onCancel(() => {
        wait = undefined // it has closed itself
        stop()
      })
    }, QUIET_MS)
    signal.addEventListener('abort', stop)
    void Promise.allSettled(questions.map(({ editor }) => editor?.storePictures())).then(() => end(true))
  })

/** Whether a paper can be sent as it is. Otherwise the user knows why not. `signal` takes the whole matter back. */
export async function checkAnswers(questions: PaperQuestion[], signal: AbortSignal) {
  if (signal.aborted || !(await storePictures(questions, signal))) return false
  const fault = findFault(questions)
  if (fault) Notify.create({ type: 'warning', message: fault })
  return !fault
}
