import { useConfirm } from '../forms/useConfirm'
import type { ApiResponse } from './apiTypes'
import { settle } from './failures'

interface Stored<Args extends unknown[], Record> {
  read: (...args: Args) => Promise<ApiResponse<Record>>
  /** What counts as its content. Nothing: it can't be replaced any more, and the platform says why. */
  describe: (record: Record) => unknown
  question: string
}

/**
 * For a form over something stored that others may change, too: what a colleague or another device has written since
 * is replaced only if the user agrees. `know` takes the record on which the form was filled in. A form that stays open
 * after it was sent calls `renew`: the platform may have rounded or cleaned what it took.
 */
export function replaceKnown<Args extends unknown[], Record>({
  read,
  describe,
  question,
}: Stored<Args, Record>) {
  const confirm = useConfirm()
  const toText = (record: Record) => JSON.stringify(describe(record)) as string | undefined
  async function look(...args: Args) {
    const answer = await read(...args).catch((error: Error) => void settle(error)) // the write will tell
    if (answer?.status === 200) return toText(answer.data)
    if (answer) settle(answer)
  }
  /** Missing when it can't be told what would be replaced. */
  let known: string | undefined
  /** Counts what was learnt or sent: a look that began before is out of date. */
  let changes = 0
  function note(text: string | undefined) {
    known = text
    changes++
  }

  return {
    know: (record: Record) => note(toText(record)),
    async renew(...args: Args) {
      const before = changes
      const present = await look(...args)
      if (changes === before) note(present)
    },
    async replace<Result>(write: () => Promise<ApiResponse<Result>>, ...args: Args) {
      const present = known && (await look(...args))
      if (present && present !== known && !(await confirm(question, { label: '继续提交' })))
        return settle({ status: 409 } as ApiResponse<Result>)
      const before = present ?? known
      note(undefined) // it stays so if the answer gets lost
      const answer = await write()
      if (answer.status >= 400 && answer.status < 500) note(before)
      return answer
    },
  }
}
