import { platformFlags } from '../native/platformFlags'
import { EMPTY_FILE, findTooLarge, UPLOAD_RULES, type UploadRules } from './uploadRules'

/** The iOS app shrinks videos first: what is larger doesn't fit through. */
const IOS_VIDEO_LIMIT = 460 * 1024 * 1024

/** What answers and works may hold on this device. */
function getAnswerRules(): UploadRules {
  const { answer } = UPLOAD_RULES
  return platformFlags.isIosNative
    ? { ...answer, limits: { ...answer.limits, video: IOS_VIDEO_LIMIT } }
    : answer
}

const TOO_LARGE = {
  video: '上传视频大小不能超过 1GB！',
  picture: '上传图片大小不能超过 5MB!',
  other: '上传文件大小不能超过 50MB!',
}
/** What the user reads when a file is too large for an answer or a work, or empty. */
export function findSizeRefusal(file: File) {
  if (!file.size) return EMPTY_FILE
  const kind = findTooLarge(file, getAnswerRules())
  return kind && TOO_LARGE[kind]
}
