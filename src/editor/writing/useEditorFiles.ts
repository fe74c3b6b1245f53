import { Notify } from 'quasar'
import { computed, onBeforeUnmount, ref, watch } from 'vue'
import { normalizeUploadedFile, type FileLike, type UploadedFile } from '@/service/files/uploadedFile'
import { persist } from '@/service/state/persist'
import { buildImageUrl } from '@/service/web/imageUrl'

/** What a page that uploads for an editor reports to the application's window. */
interface FileEvents {
  fileUploaded: { editorId: string; file?: FileLike; reload?: true; files?: FileLike[] }
  fileDeleted: { editorId: string; fileKey: string | null }
}

/**
 * The files attached to the text of one editor. Local storage mirrors them while the editor is there, for pages that
 * upload in a frame of their own.
 */
export function useEditorFiles(editorId: string, initialFiles: FileLike[]) {
  const describe = (file: FileLike) => {
    const record = normalizeUploadedFile(file)
    return { ...record, url: record.url || buildImageUrl(record.fileKey) }
  }
  const files = ref<UploadedFile[]>(initialFiles.map(describe))
  /** How far the upload of what was chosen last is; nothing when there is none. */
  const run = ref<{ share: number; text: string }>()
  /** Names of what couldn't be stored. */
  const lost: string[] = []
  const end = new AbortController()

  const storageKey = `uploadedFiles_${editorId}`
  watch(files, list => persist(storageKey, JSON.stringify(list)), { deep: true, immediate: true })
  onBeforeUnmount(() => {
    end.abort() // nobody would hand in what arrives later
    persist(storageKey, null)
  })

  function addFile(file: FileLike) {
    if (files.value.some(({ fileKey }) => fileKey === describe(file).fileKey)) return
    files.value.push(describe(file))
    Notify.create({ type: 'positive', timeout: 2000, message: `文件 "${describe(file).fileName}" 上传成功` })
  }
  function removeFile(key: string | null) {
    files.value = files.value.filter(({ fileKey }) => fileKey !== key)
  }

  function listen<Name extends keyof FileEvents>(name: Name, handle: (detail: FileEvents[Name]) => void) {
    const onEvent = (event: Event) => {
      const { detail } = event as CustomEvent<FileEvents[Name]>
      if (detail?.editorId === editorId) handle(detail)
    }
    window.addEventListener(name, onEvent)
    onBeforeUnmount(() => window.removeEventListener(name, onEvent))
  }
  listen('fileUploaded', ({ file, reload, files: all }) => {
    if (reload) files.value = (all ?? []).map(describe)
    else if (file) addFile(file)
  })
  listen('fileDeleted', ({ fileKey }) => removeFile(fileKey))

  return {
    files,
    addFile,
    removeFile,
    run,
    lost,
    isUploading: computed(() => !!run.value),
    /** Ends with the editor. */
    signal: end.signal,
  }
}
export type EditorFiles = ReturnType<typeof useEditorFiles>
