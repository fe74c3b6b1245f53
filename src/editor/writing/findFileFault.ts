/*
 * Checks a file's ending, then its size, and returns the message for the first fault.
 */
import { findTooLarge, getEnding, type UploadRules } from '@/service/files/uploadRules'

const TOO_LARGE = {
  video: '上传视频大小不能超过 1GB！',
  picture: '上传图片大小不能超过 5MB！',
  other: '上传文件大小不能超过 50MB！',
}

/** Why a file can't be attached to a text. */
export function findFileFault(file: File, rules: UploadRules) {
  const ending = getEnding(file.name)
  // Rules without `endings` refuse every file.
  if (!rules.endings?.includes(ending)) return `不支持 ${ending} 格式文件，请压缩成zip后上传！`
  const tooLarge = findTooLarge(file, rules)
  return tooLarge && TOO_LARGE[tooLarge]
}
