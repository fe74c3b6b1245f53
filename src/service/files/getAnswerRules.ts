import { platformFlags } from '../native/platformFlags'
import { UPLOAD_RULES, type UploadRules } from './uploadRules'

/** The iOS app shrinks videos first: what is larger doesn't fit through. */
const IOS_VIDEO_LIMIT = 460 * 1024 * 1024

/** What answers and works may hold on this device. */
export function getAnswerRules(): UploadRules {
  const { answer } = UPLOAD_RULES
  return platformFlags.isIosNative
    ? { ...answer, limits: { ...answer.limits, video: IOS_VIDEO_LIMIT } }
    : answer
}
