import { Notify } from 'quasar'
import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { settings } from '@/service/settings'
import { openAuthorizedWebPage } from '@/service/web/openAuthorizedWebPage'
import { openInAppUrl } from '@/service/web/openInAppUrl'
import { watchCodePage } from './opener/watchCodePage'

const title = '编程实训'

export interface CodePractice {
  /** The exercise, or the address of one elsewhere. */
  sampleId: string
  taskId?: Id
  taskStatus?: string | null
  endTime?: string | null
  activityId?: Id
  /** Whose program is shown. */
  studentId?: Id
  isTeacher: boolean
}

/** Whether the phone's own browser can run the site's editor. */
async function isPhoneNewEnough() {
  if (!platformFlags.isNativeMobile) return true
  const device = await native.device.getInfo().catch(() => undefined)
  if (!device) return true
  const [major = 0, minor = 0] = device.osVersion.split('.').map(Number)
  return platformFlags.isIos ? major > 16 || (major === 16 && minor >= 4) : major >= 11
}

function buildAddress({ sampleId, isTeacher, ...practice }: CodePractice) {
  const flags = { isTeacher: isTeacher && 1, app: platformFlags.isNativeMobile && 1 }
  const query = Object.entries({ id: sampleId, ...practice, ...flags })
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}=${encodeURIComponent(value!)}`)
  return `${settings.mainSiteOrigin}/code/index.html#/?${query.join('&')}`
}

/**
 * Opens an exercise of the code-practice site. In a browser the page reports back through its opener; in the phone app
 * it is watched for the `student` whose task it is.
 */
export async function openCodePractice(practice: CodePractice, student?: { task: TaskDetails; bookId?: Id }) {
  if (!(await isPhoneNewEnough())) {
    Notify.create({ type: 'negative', message: '您的系统版本太低，不支持在线编程实训功能' })
    return
  }
  if (/^https?:/i.test(practice.sampleId)) return openInAppUrl({ url: practice.sampleId, title })
  if (student && platformFlags.isNativeMobile) await watchCodePage(student.task, student.bookId)
  await openAuthorizedWebPage({ url: buildAddress(practice), title })
}
