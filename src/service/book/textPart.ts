import type { ArticleDetails } from '../api/articles'
import type { Id } from '../http/apiTypes'

/** The article that is wanted. It changes while the view of the text stays: keep what a later step needs. */
export interface ArticlePlace {
  readonly bookId: Id
  readonly articleId: Id
  /** Of a recommended article: the one that recommends it. Answers were once filed there. */
  readonly recommendedBy?: Id
  /** It is read in a drawer above another screen. */
  readonly isRecommended?: boolean
}

/** Ends when another article is wanted or the reader leaves: to be asked after every pause. */
export type Visit = AbortSignal

/** What happens to the text while articles come and go. */
export interface TextStages {
  /** The text still stands, but is about to go: its place is another article's already, or nobody's. */
  onLeave: () => void
  /** The article has been asked for. Further requests go out now. */
  onRequest: () => void
  /** The text can be read. It is written anew each time, so whatever is attached to it is attached once. */
  onText: (text: HTMLElement, visit: Visit) => void
  /** The pictures are there too, and the blocks at their final places. */
  onReady: (article: ArticleDetails) => void
}

/** Something that stands in the text of articles without being their text, such as task cards. */
export interface TextPart {
  /** Selects its elements. Marks, selections, the reading place and the article's own taps pass over them. */
  elements: string
  /** A composable of the article's view. It loads with the page that shows the text. */
  load: () => Promise<{ default: (place: ArticlePlace) => Partial<TextStages> }>
}
