import { Dialog, Notify, type DialogChainObject } from 'quasar'
import type { Component } from 'vue'
import { getAttendanceStatus } from '@/service/api/attendance'
import type { Id } from '@/service/http/apiTypes'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { useUserStore } from '@/service/state/userStore'
import AttendanceCheckInDialog from './AttendanceCheckInDialog.vue'
import AttendanceStatus from './AttendanceStatus.vue'
import { hasCheckedIn, readCheckIn } from './checkInResult'

let shown: DialogChainObject | undefined
/** A check-in, or the card that says how one went: the next one takes its place. */
function show(component: Component, componentProps: object): DialogChainObject {
  shown?.hide()
  const dialog = Dialog.create({ component, componentProps })
  dialog.onDismiss(() => {
    if (shown === dialog) shown = undefined
  })
  return (shown = dialog)
}
function showCard(card: { status: string; time?: string }) {
  const dialog = show(AttendanceStatus, {
    ...card,
    isShowAttendanceStatus: true,
    onClose: () => dialog.update({ isShowAttendanceStatus: false }),
  })
}

/**
 * Lets the user check in to an attendance that runs, or shows that this has been done or missed. `state` is the
 * attendance's own where that is known; else whoever is absent has missed it. False when it can't be learnt, or isn't
 * wanted any more.
 */
export async function openCheckIn(id: Id, state?: string, isWanted = () => true) {
  const isStillHere = rememberScreen()
  const answer = await getAttendanceStatus(id).catch(() => undefined)
  if (answer?.status !== 200 || !isStillHere() || !isWanted()) return false
  const { status = '', checkTime } = answer.data
  const isRunning = state ? state === 'InProgress' : status.toLowerCase() !== 'absent'
  if (hasCheckedIn(status)) showCard(readCheckIn({ status, checkTime }))
  else if (!isRunning) showCard(readCheckIn({ status: 'absent' }))
  else if (state && !useUserStore().isStudent) showCard({ status: 'inprogress' })
  else {
    const dialog = show(AttendanceCheckInDialog, {
      teachingActivityId: id,
      onSuccess(result: { status: string; checkTime?: string }) {
        const card = readCheckIn(result)
        // the user may have closed it since, and be elsewhere or at the next check-in
        if (isStillHere() && (!shown || shown === dialog)) showCard(card)
        if (card.status !== 'finished') Notify.create({ type: 'positive', message: '签到成功' })
      },
    })
  }
  return true
}
