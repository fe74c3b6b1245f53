import { onBeforeUnmount, watch, watchEffect } from 'vue'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { useDialogStore } from '@/service/state/dialogStore'
import { wait } from '@/service/timing/wait'
import type { useSubmission } from './useSubmission'
import type { useWork } from './useWork'

/** So long the platform takes what was on its way when an exam ended. */
const GRACE_MS = 10_000
const RETRY_MS = 2000

/**
 * What a running class was asked is handed in when its time is over, as it is. `closeDialogs` closes those in which an answer
 * is still being written.
 */
export function useClassExam(
  { activity, canAnswer, isEnded, isLate, refresh }: ReturnType<typeof useWork>,
  { hasUnsaved, hasAnswers, interrupt, submitAsIs }: ReturnType<typeof useSubmission>,
  closeDialogs: () => void,
) {
  // a reload would close it, and nobody announces it a second time
  watch(canAnswer, (isRunning, _, onCleanup) => isRunning && onCleanup(suppressNetworkReload()))
  watchEffect(() => {
    if (activity.value) activity.value.isUnsent = hasUnsaved.value || isLate.value
  })

  let isGone = false
  onBeforeUnmount(() => (isGone = true))
  /** Without a network nobody knows whether the paper is taken: that goes on until the platform says so. */
  async function finish() {
    await interrupt() // it waits neither for an answer nor for pictures
    closeDialogs()
    const until = Date.now() + GRACE_MS
    while (hasUnsaved.value && hasAnswers()) {
      isLate.value = (await submitAsIs(until)) === 'refused'
      if (isLate.value) return void (canAnswer.value = false)
      if (!hasUnsaved.value) break
      await wait(RETRY_MS)
      // there may be more time, which nobody could tell without a network
      if (activity.value) await useDialogStore().expire(activity.value)
      if (!isEnded.value || isGone) return
    }
    if (!canAnswer.value) return
    canAnswer.value = false
    await refresh()
  }
  watch(isEnded, () => {
    if (isEnded.value && canAnswer.value) void finish()
    else if (!isEnded.value && !canAnswer.value) void refresh() // there is more time after all
  })
}
