import { onBeforeUnmount, watch, type Ref } from 'vue'
import type { ArticleDetails } from '@/service/api/articles'
import { isNestedArticle, shouldTrackReadingProgress } from '@/service/book/contents'
import { reportStudy } from '@/service/book/reportStudy'
import type { Id } from '@/service/http/apiTypes'
import { useGlobalStore } from '@/service/state/globalStore'
import { useContentReady } from '@/service/book/contentReady'
import { getScrollHeight, getScrollTop, getWindowHeight } from '@/ui/pagePosition'
import { measurePercent } from '../readingPosition'
import { useTextResize } from '../scroll/useTextResize'
import { measurePageScroll, watchPageScroll, type PageScroll } from '../scroll/watchPageScroll'

const REST_MS = 500

/** Measures how far the article has been read, and reports it once scrolling rests. */
export function useStudyProgress(
  place: { articleId: Id; anchor?: string },
  text: Readonly<Ref<HTMLElement | null>>,
  isTurning: Readonly<Ref<boolean>>,
) {
  const globalStore = useGlobalStore()
  const { articleReady, cardsReady } = useContentReady()

  /** Measured, but not reported yet. */
  let pending: { articleId: Id; percent: number } | undefined
  let timer: ReturnType<typeof setTimeout>
  function setProgress(percent: number) {
    const { articleId } = place
    globalStore.setPercentage(percent)
    // buttons scroll up before they open another article: only who stays at the top has gone back there
    if (percent) pending = { articleId, percent }
    clearTimeout(timer)
    timer = setTimeout(() => {
      pending = undefined
      reportStudy(articleId, percent)
    }, REST_MS)
  }
  /** To call before the article changes. */
  function sendPending() {
    clearTimeout(timer)
    if (pending) reportStudy(pending.articleId, pending.percent)
    pending = undefined
  }

  const isTracked = () =>
    shouldTrackReadingProgress({
      hasAnchor: Boolean(place.anchor),
      isChildArticle: isNestedArticle(globalStore.bookInfo.contents, place.articleId),
      isTurnPageMode: isTurning.value,
    })

  let knownTop = 0
  let hasMoved = false
  /** Takes up what the platform remembers, until the page moves: a reader who has just come hasn't read less. */
  function resumeProgress(article: ArticleDetails) {
    knownTop = getScrollTop()
    hasMoved = false
    const percent = article.percent ?? (knownTop && measurePercent())
    if (isTracked()) setProgress(percent)
    else globalStore.setPercentage(percent)
  }
  function measureProgress(scroll: PageScroll) {
    if (!articleReady.value) return
    hasMoved ||= scroll.top !== knownTop // the first event may still be about the former article
    if (hasMoved && isTracked()) setProgress(measurePercent(scroll))
  }
  useTextResize(text, () => measureProgress(measurePageScroll()))
  const stopWatching = watchPageScroll(measureProgress)

  // nobody can scroll a text that is shorter than the window
  watch([articleReady, cardsReady], areReady => {
    if (areReady.every(Boolean) && isTracked() && getScrollHeight() <= getWindowHeight()) setProgress(100)
  })
  onBeforeUnmount(() => {
    stopWatching()
    sendPending()
  })

  return { resumeProgress, sendPending }
}
