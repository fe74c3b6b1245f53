import { computed } from 'vue'
import type { LocationQuery } from 'vue-router'
import { queryText } from '../web/queryText'

/** How a teacher comes to the certification: on their own, by an exclusive invitation, or invited to a book. */
export const ScanCodeMode = { NORMAL: 'mode1', EXCLUSIVE: 'mode2', THREE_IN_ONE: 'mode3' } as const
export type ScanCodeMode = (typeof ScanCodeMode)[keyof typeof ScanCodeMode]

const readCode = (query: LocationQuery) => queryText(query.code).trim()

export function resolveScanCodeMode(query: LocationQuery): ScanCodeMode {
  if (!readCode(query)) return ScanCodeMode.NORMAL
  const type = queryText(query.type)
    .toLowerCase()
    .replace(/[\s_-]/g, '')
  return ['threeinone', 'mode3', '3'].includes(type) ? ScanCodeMode.THREE_IN_ONE : ScanCodeMode.EXCLUSIVE
}

/** The scanned code of the current route, and what the certification screen does with it. */
export function useScanCodeMode(route: { query: LocationQuery }) {
  const scanCode = computed(() => readCode(route.query))
  const currentMode = computed(() => resolveScanCodeMode(route.query))
  const features = computed(() => {
    const isBookInvite = currentMode.value === ScanCodeMode.THREE_IN_ONE
    return {
      showSmsLogin: currentMode.value !== ScanCodeMode.NORMAL,
      loadExclusiveInfo: currentMode.value === ScanCodeMode.EXCLUSIVE,
      loadBookInviteInfo: isBookInvite,
      submitUseBookInviteApi: isBookInvite,
    }
  })
  return { scanCode, currentMode, features }
}
