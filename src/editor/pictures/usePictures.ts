import { Notify } from 'quasar'
import { computed, onBeforeUnmount, ref, watch } from 'vue'
import type { StoredFile } from '@/service/files/sendFile'
import { getExtension } from '@/service/files/uploadedFile'
import { getAvatarUrl, getPictureAddress } from '@/service/web/imageUrl'
import { sendPicture } from './sendPicture'

/** A picture or video in the uploader. */
export interface PictureEntry {
  /** Of the small picture; "" while the first upload runs. */
  url: string
  fileKey?: string
  fileName?: string
  fileExt?: string
  /** In bytes. */
  fileSize?: number
  /** It is on its way. */
  loading?: boolean
}

interface PictureRules {
  /** "many" keeps a list, "single" one picture, "head" one whose key is a text. */
  mode: 'many' | 'single' | 'head'
  maxImages: number
  areVideosAllowed: boolean
  /** Lower-case endings; none allows every picture. */
  allowedImageExts: string[]
  invalidTypeMessage: string
}

type Keys = string | string[]

const MB = 1024 * 1024

export const refusePicture = (message: string) =>
  Notify.create({ type: 'negative', icon: 'icon-warning', message })

/** "photo" of type "image/png" ends in "png" too. */
const readExtension = ({ name, type }: File) =>
  getExtension(name) || { 'image/jpeg': 'jpg', 'image/jpg': 'jpg', 'image/png': 'png' }[type] || ''

/** Broken pictures would be handed in unseen. What only some devices can show, photos of iPhones say, isn't judged. */
async function isDamaged(file: File) {
  if (!/^(jpe?g|png|gif|webp)$/.test(readExtension(file))) return false
  const picture = new Image()
  picture.src = URL.createObjectURL(file)
  try {
    await picture.decode()
  } catch {
    return true
  } finally {
    URL.revokeObjectURL(picture.src)
  }
  return false
}

function describe(
  { key, file_path, file_name, ext, file_length }: StoredFile,
  file: File,
  { areVideosAllowed }: PictureRules,
): PictureEntry {
  return {
    url: file_path || getAvatarUrl(key),
    fileKey: key,
    fileName: file_name || file.name,
    fileExt: areVideosAllowed && ext ? ext : (ext || readExtension(file)).replace(/^\./, ''),
    fileSize: file_length || file.size,
  }
}

/** The pictures of a form: what its owner handed over, and what the user adds and removes. */
export function usePictures(
  rules: PictureRules,
  owner: () => { certImage: PictureEntry[]; certKey: Keys },
  onChange: (reason: 'stored' | 'removed') => void,
) {
  const isList = rules.mode === 'many'
  const entries = ref<PictureEntry[]>([])
  const uploads = new Set<AbortController>()

  const listKeys = () =>
    entries.value.flatMap(({ fileKey, loading }) => (fileKey && !loading ? [fileKey] : []))
  const imageUpload = computed(() => ({
    certKey: rules.mode === 'head' ? (listKeys()[0] ?? '') : listKeys(),
    certImage: entries.value.filter(({ loading }) => !loading),
    size: 0,
  }))

  /** Entries of saved records may lack their keys: those stand beside them, in the same order. */
  function readOwned() {
    const { certImage, certKey } = owner()
    const keys = [certKey ?? []].flat().filter(Boolean)
    const owned = (Array.isArray(certImage) ? certImage : []).filter(({ loading }) => !loading)
    const length = Math.max(owned.length, keys.length)
    const paired = Array.from({ length }, (_, index) => {
      const fileKey = owned[index]?.fileKey || keys[index]
      return { ...owned[index], fileKey, url: owned[index]?.url || getPictureAddress(fileKey ?? '') }
    })
    return isList ? paired : paired.slice(0, 1)
  }
  // A list that was only made anew, or that repeats what stands here, changes nothing.
  watch(
    () => JSON.stringify(readOwned().map(({ fileKey, url }) => fileKey || url)),
    owned => {
      const present = entries.value
        .filter(({ loading }) => !loading)
        .map(({ fileKey, url }) => fileKey || url)
      if (owned === JSON.stringify(present)) return
      const running = entries.value.filter(({ loading }) => loading)
      if (isList || !running[0]) entries.value = [...readOwned(), ...running]
      else Object.assign(running[0], readOwned()[0]) // it comes back if the new one can't be stored
    },
    { immediate: true },
  )

  /** Why a file can't be taken. */
  function findFault(file: File) {
    const limit = rules.areVideosAllowed ? 50 : 5
    if (
      !rules.areVideosAllowed &&
      rules.allowedImageExts.length &&
      !rules.allowedImageExts.some(ext => ext.toLowerCase() === readExtension(file))
    )
      return rules.invalidTypeMessage
    if (isList && entries.value.length >= rules.maxImages) return `最多只能上传${rules.maxImages}个.`
    if (!file.size) return `文件"${file.name}"是空的`
    if (file.size > limit * MB) return `文件"${file.name}"过大. 最大为 ${limit}MB.`
  }

  async function addPicture(file: File) {
    const fault = findFault(file)
    if (fault) return refusePicture(fault)
    if (!isList) stopUploads() // the newest choice wins
    const upload = new AbortController()
    uploads.add(upload)
    if (isList || !entries.value[0]) entries.value.push({ url: '' })
    const entry = entries.value.at(-1)!
    entry.loading = true
    const giveUp = (reason: string) => {
      if (upload.signal.aborted) return
      entry.loading = false
      if (!entry.url) entries.value = entries.value.filter(one => one !== entry)
      refusePicture(reason)
    }
    try {
      if (await isDamaged(file)) return giveUp(`图片"${file.name}"已损坏，请换一张`)
      const stored = describe(await sendPicture(file, file.name || 'file', upload.signal), file, rules)
      Object.assign(entry, stored, { loading: false })
      onChange('stored')
    } catch {
      giveUp(/mov$/i.test(file.name) ? '不支持mov格式文件' : '上传失败，请重试')
    } finally {
      uploads.delete(upload)
    }
  }

  function removePicture(entry: PictureEntry) {
    entries.value = entries.value.filter(one => one !== entry)
    if (isList) onChange('removed')
  }

  function stopUploads() {
    for (const upload of uploads) upload.abort()
  }
  onBeforeUnmount(stopUploads)

  const isUploading = computed(() => entries.value.some(({ loading }) => loading))
  return { entries, imageUpload, isUploading, addPicture, removePicture }
}
