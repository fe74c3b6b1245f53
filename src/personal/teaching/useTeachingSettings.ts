import { ref, shallowRef } from 'vue'
import {
  getBookExtendedSettings,
  saveBookExtendedSettings,
  type BookExtendedSettings,
} from '@/service/api/books'
import { writeBookExtendedSettings } from '@/service/book/extendedSettings'
import { takeReason } from '@/service/http/failures'

/** What a book's teacher has set for its papers and videos, loaded at once. The reader finds it where it looks. */
export function useTeachingSettings(bookId: string) {
  /** Missing until it has come: nothing may be saved over what nobody has seen. */
  const settings = shallowRef<BookExtendedSettings>()
  const failure = ref('')
  let loading: Promise<void> | undefined

  function keep(record: BookExtendedSettings) {
    settings.value = record
    writeBookExtendedSettings(bookId, record)
  }

  async function load() {
    failure.value = ''
    const answer = await getBookExtendedSettings(bookId).catch(() => undefined)
    failure.value = takeReason(answer)
    if (answer?.status === 200) keep(answer.data)
    loading = undefined
  }
  /** Several callers share one request. */
  const fetchSettings = () => (loading ??= load())
  void fetchSettings()

  async function saveSettings(choice: {
    paperInteractive: NonNullable<BookExtendedSettings['teacherPaperInteractive']>
    videoCompletePercent: number | null
    allowDragProgress: boolean
    allowSpeedControl: boolean
  }) {
    const answer = await saveBookExtendedSettings({ id: bookId, ...choice })
    const { paperInteractive: teacherPaperInteractive, ...others } = choice
    const videoCompletePercent = choice.videoCompletePercent ?? undefined
    if (answer.status === 200)
      keep({ ...settings.value, teacherPaperInteractive, ...others, videoCompletePercent })
    return answer
  }
  return { settings, failure, fetchSettings, saveSettings }
}
