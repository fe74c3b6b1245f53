import type { Component } from 'vue'
import {
  icon_checkin_early_leave,
  icon_checkin_finished,
  icon_checkin_inprogress,
  icon_checkin_late,
  icon_checkin_leave,
  icon_location,
} from '@/ui/icons/checkInIcons'

/** How a student stands in an attendance, as teachers set it. */
export const ATTENDANCE_STATUS_OPTIONS = [
  { value: 'absent', label: '缺勤' },
  { value: 'late', label: '迟到' },
  { value: 'leave', label: '请假' },
  { value: 'earlyLeave', label: '早退' },
  { value: 'normal', label: '正常' },
]
const isSame = (a: string, b: string) => a.toLowerCase() === b.toLowerCase()

/** Statuses come in any letter case; none is an absence. */
export const findAttendanceStatus = (status?: string) =>
  ATTENDANCE_STATUS_OPTIONS.find(({ value }) => isSame(value, status || 'absent'))
export const isAbsent = (status?: string) => findAttendanceStatus(status)?.value === 'absent'

interface StatusCard {
  status: string
  title: string
  color: string
  icon: Component
  /** Instead of the time of the check-in. */
  tip?: string
}
/** What a student reads. The first two are about the attendance: there is no check-in. */
const ATTENDANCE_STATUS_CARDS: StatusCard[] = [
  {
    status: 'inprogress',
    title: '签到进行中',
    color: '#2EA441',
    icon: icon_checkin_inprogress,
    tip: '请点击“我的” —> “二维码扫描”进行签到！',
  },
  {
    status: 'finished',
    title: '签到已结束',
    color: '#4C4C4C',
    icon: icon_checkin_finished,
    tip: '您错过了签到',
  },
  { status: 'normal', title: '签到成功', color: '#0055DF', icon: icon_location },
  { status: 'late', title: '迟到', color: '#E97D38', icon: icon_checkin_late },
  { status: 'leave', title: '请假', color: '#0B97A0', icon: icon_checkin_leave, tip: '这节课请假啦' },
  {
    status: 'earlyleave',
    title: '早退',
    color: '#805EAD',
    icon: icon_checkin_early_leave,
    tip: '这节课提前走了',
  },
]
export const findStatusCard = (status: string) =>
  ATTENDANCE_STATUS_CARDS.find(one => isSame(one.status, status))
