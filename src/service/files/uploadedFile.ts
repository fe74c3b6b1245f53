import type { Id } from '../http/apiTypes'

/** A stored file, as answers, works and uploaders keep it. */
export interface UploadedFile {
  fileName: string
  /** Endings come with or without their dot: ".pdf" from the file server, "pdf" from a name. */
  fileExt: string
  fileKey: string
  /** In bytes. */
  fileSize: number
  url: string
  /** Of a file that belongs to a saved answer; "" before. Only those can be downloaded. */
  id: Id
  /** What the machine gave for it; null when it found no result. */
  score?: number | null
}

/** The names under which servers, saved answers and editors hand over the same facts. */
export interface FileLike extends Partial<Omit<UploadedFile, 'id'>> {
  id?: Id | null
  name?: string
  ext?: string
  key?: string
  file_length?: number
  size?: number
}

/** The lower-case text behind a name's last dot; "" without one. */
export const getExtension = (name: string) =>
  name.includes('.') ? name.slice(name.lastIndexOf('.') + 1).toLowerCase() : ''

export function normalizeUploadedFile(record: FileLike): UploadedFile {
  const fileName = record.fileName || record.name || '未知文件名'
  return {
    fileName,
    fileExt: record.fileExt || record.ext || getExtension(fileName),
    fileKey: record.fileKey || record.key || '',
    fileSize: record.fileSize || record.file_length || record.size || 0,
    url: record.url || '',
    id: record.id ?? '',
    ...('score' in record && { score: record.score }),
  }
}
