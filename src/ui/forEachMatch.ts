/** Does `work` on each match within `root`. A broken element is reported and doesn't keep the others from theirs. */
export function forEachMatch<E extends HTMLElement>(
  root: ParentNode,
  selector: string,
  work: (element: E) => unknown,
) {
  for (const element of root.querySelectorAll<E>(selector)) {
    try {
      work(element)
    } catch (error) {
      reportError(error)
    }
  }
}
