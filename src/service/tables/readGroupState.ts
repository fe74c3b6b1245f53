const STATES: Record<string, string> = {
  todo: '待提交',
  pending: '待批阅',
  inprogress: '进行中',
  finished: '已结束',
}
/** Where a group or its task stands, in the words that users read: the platform also sends others. */
export const readGroupState = (state?: string | null) => STATES[state?.toLowerCase() ?? ''] ?? state ?? ''
