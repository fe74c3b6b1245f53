import { onBeforeUnmount, ref, shallowRef, watch, type Ref } from 'vue'
import type { ArticleDetails } from '@/service/api/articles'
import { whenBookSettingsSettled } from '@/service/book/extendedSettings'
import type { ArticlePlace, TextStages } from '@/service/book/textPart'
import { takeReason } from '@/service/http/failures'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { whenTypesetterSettled } from '@/ui/typesetMath'
import { whenImagesReady } from '@/ui/whenImagesReady'
import { useContentReady } from '@/service/book/contentReady'
import { nextPaint } from '@/service/timing/nextPaint'
import { wait } from '@/service/timing/wait'
import { askForArticle } from '../askForArticle'
import { showText } from './showText'

/** Pictures that take longer don't keep the reader from marking and writing. */
const PICTURES_MS = 5000
/** How long the rest of a long text waits for the fonts of its formulas. */
const FONTS_MS = 1000

/** Loads the article of a place, again when it changes. A newer load drops what an older one still waits for. */
export function useArticleLoad(
  place: ArticlePlace,
  textElement: Readonly<Ref<HTMLElement | null>>,
  stages: TextStages,
  openPlace: (text: HTMLElement) => string | undefined,
) {
  const globalStore = useGlobalStore()
  const { resetReady, updateArticleReady } = useContentReady()

  const article = shallowRef<ArticleDetails>()
  const isLoading = ref(true)
  /** Why there is no text, else "". */
  const failure = ref('')
  let current: AbortController | undefined

  function leave() {
    if (!current) return
    stages.onLeave()
    current.abort()
  }
  async function load() {
    leave()
    current = new AbortController()
    const visit = current.signal
    resetReady()
    globalStore.setPercentage(0)
    isLoading.value = true
    failure.value = ''
    article.value = undefined
    textElement.value?.replaceChildren()

    const answering = askForArticle(place.articleId)
    stages.onRequest()
    const answer = await answering.catch(() => undefined)
    const reason = takeReason(answer)
    await whenBookSettingsSettled(place.bookId)
    if (visit.aborted) return
    isLoading.value = false
    if (answer?.status !== 200) {
      failure.value = reason
      return
    }

    const details = answer.data
    article.value = details
    const fonts = Promise.race([whenTypesetterSettled(), wait(FONTS_MS)]) // not before: the text itself would wait
    const options = { bookId: place.bookId, openTermsBy: 'click', fonts, openPlace } as const
    const text = await showText(details, () => textElement.value!, options, visit)
    if (!text) return
    globalStore.setCurTemplatePath(details.templatePath)
    bus.emit('articleLoaded')
    stages.onText(text, visit)

    await nextPaint() // from here on the parts of the view measure the text
    await Promise.race([whenImagesReady(text), wait(PICTURES_MS)])
    if (visit.aborted) return
    globalStore.setArticleInfo(details)
    stages.onReady(details)
    updateArticleReady(true)
  }

  watch(() => place.articleId, load, { immediate: true })

  // page-turn mode was left: the text is written afresh
  globalStore.setRefreshArticlePage(false)
  watch(
    () => globalStore.refreshArticlePage,
    isWanted => {
      if (!isWanted) return
      globalStore.setRefreshArticlePage(false)
      void load()
    },
  )

  onBeforeUnmount(() => {
    leave()
    updateArticleReady(false)
  })

  return { article, isLoading, failure, reload: load }
}
