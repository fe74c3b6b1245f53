import type { NoticeFile } from '@/service/api/semesters'
import { getExtension } from '@/service/files/uploadedFile'
import { EMPTY_FILE, findTooLarge, UPLOAD_RULES } from '@/service/files/uploadRules'

export const MAX_FILES = 10
const MAX_TOTAL_BYTES = 100 * 1024 * 1024

const { endings } = UPLOAD_RULES.notice
/** What the file chooser offers. */
export const OFFERED = endings.map(ending => `.${ending}`).join()
/** The same in words, where one name does for pictures of both endings. */
export const FORMATS = OFFERED.replace('.jpeg,', '').replaceAll(',', ', ')

/** Why a file can't be attached beside those that are, if so. */
export function findAttachmentFault(file: Pick<File, 'name' | 'size'>, attached: NoticeFile[]) {
  const ending = file.name.lastIndexOf('.') > 0 ? getExtension(file.name) : ''
  if (!ending) return '无法识别的文件类型'
  if (!endings.includes(ending)) return `不支持的文件类型：.${ending}。支持的格式：${FORMATS} 等格式`
  if (!file.size) return EMPTY_FILE
  if (findTooLarge(file, UPLOAD_RULES.notice)) return '单个文件大小不能超过 30M!'
  const total = attached.reduce((sum, { fileSize }) => sum + fileSize, file.size)
  return total > MAX_TOTAL_BYTES ? '附件累计大小不能超过 100M!' : ''
}
