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
 * is replaced only if the user agrees. `know` takes the record on which the form was filled in.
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

  return {
    know: (record: Record) => void (known = toText(record)),
    async replace<Result>(write: () => Promise<ApiResponse<Result>>, ...args: Args) {
      const present = known && (await look(...args))
      if (present && present !== known && !(await confirm(question, { label: '继续提交' })))
        return settle({ status: 409 } as ApiResponse<Result>)
      known = undefined // if the answer gets lost
      const answer = await write()
      if (answer.status === 200) void look(...args).then(now => (known ??= now))
      else known = present
      return answer
    },
  }
}
