import { onBeforeUnmount, watch } from 'vue'
import { useRouter } from 'vue-router'
import { isBack } from '../nav/useBackToClose'
import { suppressNetworkReload } from '../network/networkReload'
import { useConfirm, type Question } from './useConfirm'

/**
 * For a page with a form: no way out of it, no reload and not the network's return either takes away what was typed
 * without a question.
 */
export function useLeaveQuestion(
  hasText: () => boolean,
  getQuestion = (): [message: string, question?: Question] => ['确定要离开当前页面吗？'],
) {
  const router = useRouter()
  const confirm = useConfirm()
  let isFree = false

  /** True once the user agrees to leave; nobody is asked again then. What is saved meanwhile takes the question back. */
  async function askToLeave() {
    const [message, question] = getQuestion()
    const saved = new AbortController()
    const stop = watch(hasText, isTyped => isTyped || saved.abort())
    isFree = await confirm(message, { ...question, signal: saved.signal })
    stop()
    return isFree
  }

  // The way is taken anew after the answer: a press on Back that waited for it would leave the address wrong.
  const release = router.beforeEach((to, from) => {
    // links to notes and the like lead to a place in the text, where a paper may stand open
    const isWithinText = to.path === from.path && !!(to.hash || from.hash)
    if (isFree || isWithinText || !hasText()) return
    const wasBack = isBack(to, from)
    void askToLeave().then(isAgreed => {
      if (isAgreed) void (wasBack ? router.back() : router.push(to))
    })
    return false
  })
  onBeforeUnmount(release)
  watch(
    hasText,
    (isTyped, _, onCleanup) => {
      if (isTyped) onCleanup(suppressNetworkReload(() => !isFree && hasText()))
    },
    { immediate: true },
  )
  return {
    askToLeave,
    /** The same, where something would be lost. */
    mayLeave: async () => !hasText() || askToLeave(),
    letLeave: () => void (isFree = true),
    /** Whether nothing of it needs to be kept. */
    isGivenUp: () => isFree,
  }
}
