import { registerPlugin } from '@capacitor/core'

/** A file or folder in one of the folders that the app has on the device. */
export interface FilePlace {
  path: string
  directory: 'LIBRARY' | 'CACHE' | 'DATA' | 'DOCUMENTS'
}

export const fileSystem = registerPlugin<{
  /** `size` is in bytes. */
  stat(file: FilePlace): Promise<{ size: number }>
  getUri(file: FilePlace): Promise<{ uri: string }>
  mkdir(folder: FilePlace & { recursive: boolean }): Promise<void>
  downloadFile(file: FilePlace & { url: string }): Promise<object>
  /** `data` is in Base64. */
  writeFile(file: FilePlace & { data: string }): Promise<object>
  appendFile(file: FilePlace & { data: string }): Promise<void>
  /** In Base64. Without a folder, `path` is a whole address. */
  readFile(file: Pick<FilePlace, 'path'> & Partial<FilePlace>): Promise<{ data: string }>
  rename(file: { from: string; to: string } & Pick<FilePlace, 'directory'>): Promise<void>
  deleteFile(file: FilePlace): Promise<void>
}>('Filesystem')

/** Shows a file in whichever app the phone has for its kind. */
export const fileOpener = registerPlugin<{
  open(file: { filePath: string; contentType?: string; openWithDefault: boolean }): Promise<void>
}>('FileOpener')
