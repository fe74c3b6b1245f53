import { watch } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import { suppressNetworkReload } from '../network/networkReload'
import { useConfirm, type Question } from './useConfirm'

/**
 * For a page with a form: no way out of it, and not the network's return either, takes away what was typed without a
 * question.
 */
export function useLeaveQuestion(
  hasText: () => boolean,
  getQuestion = (): [message: string, question?: Question] => ['确定要离开当前页面吗？'],
) {
  const confirm = useConfirm()
  let isFree = false
  let question: Promise<boolean> | undefined

  /** True once the user agrees to leave; nobody is asked again then. */
  async function askToLeave() {
    question ??= confirm(...getQuestion()) // Back can be pressed twice
    isFree = await question
    question = undefined
    return isFree
  }
  onBeforeRouteLeave(() => isFree || !hasText() || askToLeave())
  watch(
    hasText,
    (isTyped, _, onCleanup) => {
      if (isTyped) onCleanup(suppressNetworkReload())
    },
    { immediate: true },
  )
  return { askToLeave, letLeave: () => void (isFree = true) }
}
