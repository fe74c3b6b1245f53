import { inject, nextTick, ref, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import type { Id } from '@/service/http/apiTypes'
import { useBusEvent } from '@/service/state/useBusEvent'
import { blockCardRelayoutKey, useContentReady } from '@/service/book/contentReady'
import { findBlock } from '@/ui/findBlock'
import { placeBlockCards } from './view/placeBlockCards'

interface BlockTask {
  id: Id
  blockId?: string
  /** Where its card stands in its group, px. */
  top?: number
}

/** The tasks of one block, whose cards stand together. */
interface BlockTaskGroup<Task> {
  blockId: string
  /** Of the block, in the text, px. */
  top: number
  arr: Task[]
}

/** From one card of a group to the next, px. */
const CARD_STEP = 66

function groupByBlock<Task extends BlockTask>(tasks: Task[]) {
  const groups = new Map<string, BlockTaskGroup<Task>>()
  for (const task of tasks) {
    const blockId = task.blockId ?? ''
    const group = groups.get(blockId) ?? { blockId, top: findBlock(blockId)?.offsetTop ?? 0, arr: [] }
    task.top = group.arr.length * CARD_STEP
    group.arr.push(task)
    groups.set(blockId, group)
  }
  return [...groups.values()].sort((a, b) => a.top - b.top)
}

/**
 * The column of task cards beside the text. The calling page renders it: a `.blockIdWrapContainer` with a
 * `.blockIdWrap` for each group, which bears the group's `data-block-id` and holds one `.blockIdCard` a task.
 */
export function useBlockCardLayout<Task extends BlockTask>(tasks: MaybeRefOrGetter<Task[]>) {
  const { articleReady } = useContentReady()
  /** The cards follow each other instead of standing beside their blocks. */
  const isJizhong = ref(true)
  const sameBlockIdRFArr = shallowRef<BlockTaskGroup<Task>[]>([])

  /** For the page to call when it shows the column again. */
  async function refreshUI(isBesideBlocks = !isJizhong.value) {
    await nextTick()
    const column = document.querySelector<HTMLElement>('.blockIdWrapContainer')
    if (column) placeBlockCards(column, isBesideBlocks)
  }
  function setIsJizhong(isGathered: boolean) {
    isJizhong.value = isGathered
    return refreshUI()
  }

  // while the next article loads, the cards stay as they are
  watch(
    [articleReady, () => toValue(tasks)],
    ([isReady, list]) => {
      if (!isReady) return
      sameBlockIdRFArr.value = groupByBlock(list)
      void refreshUI()
    },
    { immediate: true }, // the column may come after the text
  )
  // pictures, cards and another font size move the blocks
  watch(
    articleReady,
    (isReady, _wasReady, onCleanup) => {
      const text = isReady && document.getElementById('text-wrap')
      if (!text) return
      const observer = new ResizeObserver(() => void refreshUI())
      observer.observe(text)
      onCleanup(() => observer.disconnect())
    },
    { immediate: true },
  )
  watch(inject(blockCardRelayoutKey, ref(false)), () => refreshUI())
  useBusEvent('setIsJizhongEvent', setIsJizhong)

  return { isJizhong, sameBlockIdRFArr, setIsJizhong, refreshUI }
}
