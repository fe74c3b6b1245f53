import { wait } from '@/service/timing/wait'

/** What is handed in soon after the end still counts, and phones soon stop a page that is out of sight. */
const LONGEST_LOOK_MS = 3000

/** A look at the platform's sheet where there isn't much time. Nothing when it takes too long. */
export const inTime = <Result>(look: Promise<Result>, longestMs = LONGEST_LOOK_MS) =>
  Promise.race([look, wait(longestMs)])
