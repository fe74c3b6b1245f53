import { getExtension } from './uploadedFile'

const MB = 1024 * 1024
const GB = 1024 * MB

/** Of a picture in the editor, in bytes. */
export const MAX_EDITOR_IMAGE_BYTES = 5 * MB

/** Some phones hand over files that they haven't loaded yet, or programs what was never saved. */
export const EMPTY_FILE = '文件是空的，请重新选择'

const DOCUMENTS = 'txt doc docx xls xlsx ppt pptx pdf psd ai max dwg dxf dwf stl obj amf 3dmf cdr'
const ANSWERS = `webp svg gif png jpg jpeg bmp wmf emf zip rar 7z mp4 mp3 mov ${DOCUMENTS}`.split(' ')

const VIDEOS = ['mp4', 'mov']
const PICTURES = ['jpg', 'jpeg', 'gif', 'png', 'webp']
const EDITOR_VIDEOS = [...VIDEOS, ...'avi mkv flv wmv webm m4v mpg mpeg 3gp rm rmvb'.split(' ')]
const EDITOR_PICTURES = [...PICTURES, 'bmp', 'svg', 'wmf', 'emf']

const LIMITS = { video: GB, picture: 5 * MB, other: 50 * MB }

export interface UploadRules {
  /** Endings that may be sent; none allows all. */
  endings?: string[]
  videos: string[]
  pictures: string[]
  /** In bytes, by kind. */
  limits: typeof LIMITS
  /** A file of exactly the limit passes. */
  isLimitAllowed: boolean
}

/** What each place takes. They differ on purpose. */
export const UPLOAD_RULES = {
  /** Answers to questions, and works that are handed in. */
  answer: {
    endings: ANSWERS,
    videos: VIDEOS,
    pictures: PICTURES,
    limits: LIMITS,
    isLimitAllowed: false,
  },
  /** A group's answer. */
  appendix: {
    videos: ['mp4'],
    pictures: ['jpg', 'png'],
    limits: LIMITS,
    isLimitAllowed: true,
  },
  /** Files attached to a text in the editor. */
  editor: {
    endings: [...ANSWERS, 'csv', 'flv', 'dj'],
    videos: EDITOR_VIDEOS,
    pictures: EDITOR_PICTURES,
    limits: LIMITS,
    isLimitAllowed: false,
  },
  /** The same, chosen on the page that uploads for an editor in a frame. */
  editorPage: {
    endings: [...ANSWERS, 'csv', 'flv', 'dj'].filter(ending => ending !== 'mov'),
    videos: EDITOR_VIDEOS,
    pictures: EDITOR_PICTURES,
    limits: LIMITS,
    isLimitAllowed: true,
  },
  /** Attached to a notice. */
  notice: {
    endings: 'mp4 flv pdf doc docx xls xlsx ppt pptx zip txt jpg jpeg png'.split(' '),
    videos: ['mp4', 'flv'],
    pictures: ['jpg', 'jpeg', 'png'],
    limits: { video: 30 * MB, picture: 30 * MB, other: 30 * MB },
    isLimitAllowed: false,
  },
} satisfies Record<string, UploadRules>

type FileKind = keyof UploadRules['limits']

/** What a file's name says it is. Names without a dot count as their own ending. */
function findFileKind(fileName: string, { videos, pictures }: UploadRules): FileKind {
  const ending = getExtension(fileName)
  if (videos.includes(ending)) return 'video'
  return pictures.includes(ending) ? 'picture' : 'other'
}

/** Whether a file is larger than its place takes; with the kind whose limit it breaks. */
export function findTooLarge({ name, size }: Pick<File, 'name' | 'size'>, rules: UploadRules) {
  const kind = findFileKind(name, rules)
  const limit = rules.limits[kind]
  return size > limit || (size === limit && !rules.isLimitAllowed) ? kind : undefined
}

/** The whole name counts where it has no dot. */
export const getEnding = (fileName: string) => getExtension(fileName) || fileName.toLowerCase()

/** How far a file is. `percent` is 0 to 100, with its preparation. */
export interface UploadProgress {
  percent: number
  stage: 'initial' | 'writing' | 'compressing' | 'uploading' | 'completed' | 'error'
}

const STAGE_TEXTS: Partial<Record<UploadProgress['stage'], string>> = {
  writing: '正在准备文件...',
  compressing: '正在压缩视频...',
  uploading: '正在上传...',
}
export const getStageText = (stage: UploadProgress['stage'] = 'initial') =>
  STAGE_TEXTS[stage] ?? '正在处理...'
