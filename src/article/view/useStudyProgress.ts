import { onBeforeUnmount, watch, type Ref } from 'vue'
import type { ArticleDetails } from '@/service/api/articles'
import { isNestedArticle, shouldTrackReadingProgress } from '@/service/book/contents'
import { reportStudy } from '@/service/book/reportStudy'
import type { Id } from '@/service/http/apiTypes'
import { useGlobalStore } from '@/service/state/globalStore'
import { useContentReady } from '../contentReady'
import { measurePercent } from '../readingPosition'
import { getScrollTop, watchPageScroll } from '../scroll/watchPageScroll'

const REST_MS = 500

/** Measures how far the article has been read, and reports it once scrolling rests. */
export function useStudyProgress(
  place: { articleId: Id; anchor?: string },
  isTurning: Readonly<Ref<boolean>>,
) {
  const globalStore = useGlobalStore()
  const { articleReady, cardsReady } = useContentReady()

  let pending: { articleId: Id; percent: number } | undefined
  let timer: ReturnType<typeof setTimeout>
  function sendPending() {
    clearTimeout(timer)
    if (pending) reportStudy(pending.articleId, pending.percent)
    pending = undefined
  }
  function setProgress(percent: number) {
    globalStore.setPercentage(percent)
    pending = { articleId: place.articleId, percent }
    clearTimeout(timer)
    timer = setTimeout(sendPending, REST_MS)
  }

  const isTracked = () =>
    shouldTrackReadingProgress({
      hasAnchor: Boolean(place.anchor),
      isChildArticle: isNestedArticle(globalStore.bookInfo.contents, place.articleId),
      isTurnPageMode: isTurning.value,
    })

  let knownTop = 0
  /** Takes up what the platform remembers. Nothing is measured before the reader scrolls: they may read at the top. */
  function resumeProgress({ percent = 0 }: ArticleDetails) {
    knownTop = getScrollTop()
    if (isTracked()) setProgress(percent)
    else globalStore.setPercentage(percent)
  }

  const stopWatching = watchPageScroll(scroll => {
    if (!articleReady.value || scroll.top === knownTop) return // a late event of the former article's scrolling
    knownTop = scroll.top
    if (isTracked()) setProgress(measurePercent(scroll))
  })
  watch([articleReady, cardsReady], ([isArticleReady, areCardsReady]) => {
    const isShort = isArticleReady && areCardsReady && measurePercent() === 100
    if (isShort && isTracked()) setProgress(100) // nobody can scroll it
  })
  onBeforeUnmount(() => {
    stopWatching()
    sendPending()
  })

  return { resumeProgress, sendPending }
}
