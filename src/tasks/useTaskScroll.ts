import { Notify } from 'quasar'
import { mountIsland } from '@/ui/mountIsland'
import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { onTakeOver } from '@/service/nav/onTakeOver'
import { bus } from '@/service/state/bus'
import { holdElement, scrollToElement } from '@/ui/holdPlace'
import FinishButton from './opener/FinishButton.vue'
import { findTarget, type Target } from './scroll/findTarget'
import { frameRange, unframe } from './scroll/readingRange'
import { whenArticleShown } from './scroll/whenArticleShown'

/** From the window's top to what was scrolled to, px. */
const AIR = 160

/** What is still to be scrolled to or framed. The latest wish counts. */
let callOff = () => {}
let removeFrame = () => {}

const getText = () => document.getElementById('text-wrap')

/** Puts the text that a reading task had framed back in its place. */
function detachFrame() {
  callOff()
  removeFrame()
  removeFrame = () => {}
}

/** Brings the reader to a task, a resource or a block, in its article if that isn't open. */
function scrollToBlockId({
  bookId,
  articleId,
  tab,
  scrollBehavior = 'smooth',
  ...wanted
}: Target & { bookId?: Id; articleId?: Id; tab?: string; scrollBehavior?: ScrollBehavior }) {
  detachFrame()
  const text = getText()
  const target = text && findTarget(text, wanted)
  if (target) return scrollToElement(text, target, AIR, scrollBehavior)
  bus.emit('gotoReaderEvent', { name: 'Read', params: { bookId, articleId, anchor: wanted.blockId, tab } })
  callOff = whenArticleShown(articleId, () => {
    const shown = getText()!
    const found = findTarget(shown, wanted)
    if (found) holdElement(shown, found, AIR)
    else if (wanted.blockId) Notify.create({ type: 'warning', message: '当前段落已不存在！' })
  })
  if (wanted.blockId) onTakeOver(callOff) // it opens there by itself: who has read on isn't taken back
}

/** Frames what a reading task asks to read, once its article is open, with the button that ends it. */
function markTextTask(task: TaskDetails, isReadOnly = false) {
  detachFrame()
  callOff = whenArticleShown(task.articleId, () => {
    const frame = frameRange(getText()!, task.blockId!, task.endBlockId!)
    if (!frame) {
      Notify.create({ type: 'warning', message: '阅读内容已变化，需重新设置' })
      return
    }
    let removeButton = () => {}
    removeFrame = () => {
      removeButton()
      unframe(frame)
    }
    if (isReadOnly) return
    const end = frame.appendChild(document.createElement('div'))
    end.className = 'wrapper-btn'
    const onDone = () => {
      removeButton()
      frame.classList.add('done')
    }
    const endIsland = mountIsland(FinishButton, { taskId: task.id!, label: '完成阅读', onDone }, end)
    removeButton = () => {
      endIsland()
      end.remove()
    }
  })
}

export const useTaskScroll = () => ({ scrollToBlockId, markTextTask, detachFrame })
