import { ref, type InjectionKey, type Ref } from 'vue'

const flags = {
  articleReady: ref(false),
  noteReady: ref(false),
  postReady: ref(false),
  readingReady: ref(false),
  paperReady: ref(false),
  codeReady: ref(false),
  /** The task cards stand in the text. True too for an article without any. */
  cardsReady: ref(false),
}

/** Which parts of the open article stand at their final place. One set for the whole page. */
export const useContentReady = () => ({
  ...flags,
  updateArticleReady: (isReady: boolean) => void (flags.articleReady.value = isReady),
  updateNoteReady: (isReady: boolean) => void (flags.noteReady.value = isReady),
  updatePostReady: (isReady: boolean) => void (flags.postReady.value = isReady),
  updateReadingReady: (isReady: boolean) => void (flags.readingReady.value = isReady),
  updatePaperReady: (isReady: boolean) => void (flags.paperReady.value = isReady),
  updateCodeReady: (isReady: boolean) => void (flags.codeReady.value = isReady),
  updateCardsReady: (isReady: boolean) => void (flags.cardsReady.value = isReady),
  resetReady: () => Object.values(flags).forEach(flag => (flag.value = false)),
})

/** A read page toggles this to have the task cards beside the text placed again. */
export const blockCardRelayoutKey: InjectionKey<Ref<boolean>> = Symbol('blockCardRelayout')
