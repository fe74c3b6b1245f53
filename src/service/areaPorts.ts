import type { Component } from 'vue'
import type { TextPart } from './book/textPart'

export type LoginTab = 'mobileForm' | 'accountForm'

export interface LoginOptions {
  /** Where to go afterwards: the percent-encoded address of a page. By itself the one in view. */
  returnUrl?: string
  /** Phone app: shows the forms at once instead of the carrier's one-tap login. */
  forceTraditionalLogin?: boolean
  initialLoginTab?: LoginTab
  /**
   * After the sign-in the user stays on the page that is then in view, not on that of `returnUrl`: a session often ends on
   * the way to another one. True by itself where `returnUrl` names the page in view.
   */
  leadsBack?: boolean
}

/** The open sign-in, as far as shared code hears of it. */
interface OpenLogin {
  /** Calls `handler` after a sign-in. */
  onOk(handler: () => void): unknown
  /** Calls `handler` when it is left without a sign-in. */
  onCancel(handler: () => void): unknown
}

/** What shows a task, its answers or its grading. The first seven open by themselves for the task that fits them. */
export type TaskDialogName =
  | ('ReaderPaperDialog' | 'ReaderExamDialog' | 'ReaderFileDialog' | 'ReaderRecommendDialog')
  | ('DiscussDialog' | 'ArtifactDialog' | 'H5CodeDialog')
  | ('Correction' | 'AnswerCard')
type TaskDialogs = Record<TaskDialogName, () => Promise<{ default: Component }>>

/**
 * What shared code calls in the areas. Each area hands its own in at start-up; until then nothing happens.
 * Areas import `service/`, never the other way round.
 */
export const areaPorts = {
  /** Connects the signed-in user's live hub. Never rejects. */
  initLiveHub: async () => {},
  disconnectHub: async () => {},
  /** Ends what plays in an article: the user has left the reader. */
  stopAudio: () => {},
  /** What stands in the text of articles, in the order in which it acts. */
  textParts: [] as TextPart[],
  taskDialogs: {} as TaskDialogs,
  openLoginDialog: (() => ({ onOk: () => {}, onCancel: () => {} })) as (options?: LoginOptions) => OpenLogin,
}
