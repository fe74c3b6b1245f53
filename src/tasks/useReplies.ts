import { computed, onBeforeUnmount, ref, watch } from 'vue'
import { getPostReplyList } from '@/service/api/discussions'
import type { TaskDetails } from '@/service/api/taskRecords'
import { usePagedList } from '@/service/lists/usePagedList'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'

/** A discussion belongs to a class, or to an activity of the classroom. */
export function getReplyPlace({ activityId }: TaskDetails) {
  return activityId ? { activityId } : { roomId: useGlobalStore().roomId }
}

/** What is on the screen: the dialog of a discussion may stand above the panel that shows it, too. */
const views = new Set<{ isOf: (post: TaskDetails) => boolean; reload: () => Promise<void> }>()

/** The replies of one discussion as one view shows them, for as long as it does. They begin anew with another post. */
export function useReplies(getPost: () => TaskDetails, pageSize: number) {
  const user = useUserStore()
  const params = { postId: getPost().postId!, pageSize }
  const pages = usePagedList(getPostReplyList, params)
  const { state, totalCount, fetchData, reset } = pages
  /** Nothing has come yet, or the last reload has failed: what stands here may be out of date. */
  const isCurrent = ref(false)
  let latestLoad = 0

  /** Asks again for all that is shown, so that nothing moves away under the reader. */
  async function reloadView() {
    const turn = ++latestLoad
    const post = getPost()
    const pageCount = Math.max(1, Math.ceil(state.list.length / pageSize))
    const place = { activityId: undefined, roomId: undefined, ...getReplyPlace(post) }
    Object.assign(params, place, { postId: post.postId, pageSize: pageCount * pageSize })
    await fetchData()
    if (turn !== latestLoad) return
    params.pageSize = pageSize
    isCurrent.value = !pages.failure.value
  }
  watch(
    [() => getPost().postId, () => getPost().activityId],
    () => {
      reset()
      isCurrent.value = false
      void reloadView()
    },
    { immediate: true },
  )

  const isOf = ({ postId, activityId }: TaskDetails) =>
    String([postId, activityId]) === String([getPost().postId, getPost().activityId])
  const view = { isOf, reload: reloadView }
  views.add(view)
  onBeforeUnmount(() => views.delete(view))

  /** The user's own answer to the topic comes first. */
  const myReply = computed(() => {
    const [first] = state.list
    return first?.isPrimary && first.userId === user.userInfo.id ? first : undefined
  })
  const newReply = computed(() => (myReply.value ? state.list.slice(1) : state.list))

  return {
    pages: { ...pages, fetchNext: async () => (isCurrent.value ? pages.fetchNext() : reloadView()) },
    isCurrent,
    myReply,
    /** All other replies loaded so far. */
    newReply,
    /** How many others there are, loaded or not. */
    otherCount: computed(() =>
      Math.max((totalCount.value ?? 0) - (myReply.value ? 1 : 0), newReply.value.length),
    ),
    /** After a change, wherever these replies are shown. */
    reload: () => Promise.all([...views].filter(one => one.isOf(getPost())).map(one => one.reload())),
  }
}
