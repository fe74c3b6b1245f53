/*
 * Leads from an address with `postId` to that discussion. When the list's first load ends, a reply
 * named by `replyId` is fetched into a sheet, while the card is scrolled into view and opened
 * after a short wait.
 */
import { Dialog } from 'quasar'
import { nextTick, onBeforeUnmount, watch, type Ref } from 'vue'
import { useRoute } from 'vue-router'
import { getPostReply } from '@/service/api/discussions'
import type { BookTaskGroup } from '@/service/api/taskRecords'
import { queryText } from '@/service/web/queryText'
import { lazyDialog } from '@/ui/lazyDialog'

const ReplySheet = lazyDialog(() => import('./ReplySheet.vue'))
/** The page's other parts have come by then, and nothing moves any more. */
const SETTLE_MS = 300

/** Shows the discussion that the address names, and the reply in it that a notification led to. */
export function useNotedPost(
  { loading, taskArr }: { loading: Ref<boolean>; taskArr: Ref<BookTaskGroup[]> },
  openPost: (postId: string) => void,
) {
  const route = useRoute()
  const postId = queryText(route.query.postId)
  const replyId = queryText(route.query.replyId)
  if (!postId) return
  let timer: ReturnType<typeof setTimeout>

  async function openReply() {
    const answer = await getPostReply({ postId, replyId }).catch(() => undefined)
    if (answer?.status !== 200) return
    const post = taskArr.value.flatMap(({ items }) => items).find(item => String(item.postId) === postId)
    Dialog.create({ component: ReplySheet, componentProps: { reply: answer.data, postName: post?.name } })
  }

  // This relies on `loading` still being true, so that its first change is the end of the first
  // load. Stopping at once keeps later loads from scrolling the reader back.
  const stopWaiting = watch(loading, async () => {
    stopWaiting()
    if (route.meta.fromMessages && replyId) void openReply()
    await nextTick()
    timer = setTimeout(() => {
      // The post may be filtered out or gone; then nothing is scrolled or opened.
      const card = document.getElementById(`post-${postId}`)
      if (!card) return
      card.scrollIntoView({ behavior: 'smooth', block: 'center' })
      openPost(postId)
    }, SETTLE_MS)
  })
  onBeforeUnmount(() => clearTimeout(timer))
}
