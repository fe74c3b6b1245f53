import type { HighlightSource } from '@/service/api/articles'
import { createUuid } from '@/service/web/createUuid'
import { copySource, describePassage, findPassage, indexBlocks } from './anchor'
import { cutPieces, getIds, joinAround, listPieces, setIds } from './painter'
import { readSelection, type Passage } from './passage'

/** A marked passage. `source.extra` tells its kind: "line", "note" or "discuss", and "none" of a mark without a record. */
export interface Mark {
  source: HighlightSource
  classes: string[]
}

/** Draws marks over the text in `root`, and remembers them. Marks may lie over one another. */
export class HighlightEngine {
  readonly marks = new Map<string, Mark>()

  constructor(
    readonly root: HTMLElement,
    private readonly onChange: () => void,
  ) {}

  private readonly getClasses = (id: string) => this.marks.get(id)?.classes ?? []

  private paint(passage: Passage, mark: Mark) {
    const { id } = mark.source
    const pieces = cutPieces(passage)
    if (pieces.length > 0) this.marks.set(id, mark)
    for (const piece of pieces) setIds(piece, [id, ...getIds(piece)], this.getClasses)
  }

  /** Marks what is selected, if that is text of the article. */
  fromRange(range: Range, classes: string[], extra: HighlightSource['extra']) {
    const passage = readSelection(range, this.root)
    if (!passage) return
    const source = copySource(describePassage(passage, this.root), createUuid(), extra)
    this.paint(passage, { source, classes })
    this.onChange()
    return source
  }

  private restore(mark: Mark, blocks: ReturnType<typeof indexBlocks>) {
    const known = this.marks.get(mark.source.id)
    if (known) {
      known.source = mark.source
      this.setClasses(mark.source.id, mark.classes)
    } else {
      const passage = findPassage(mark.source, blocks)
      if (passage) this.paint(passage, mark)
    }
  }

  /** Draws stored marks. Those whose blocks are gone are left out, and a broken one spoils no other. */
  fromStore(marks: Mark[]) {
    const blocks = indexBlocks(this.root)
    for (const mark of marks) {
      try {
        this.restore(mark, blocks)
      } catch (error) {
        reportError(error)
      }
    }
    this.onChange()
  }

  /** Makes these the only marks, beside those that have no record, such as that of a note which is being written. */
  showOnly(marks: Mark[]) {
    const wanted = new Set(marks.map(({ source }) => source.id))
    const isOver = ({ source }: Mark) => source.extra !== 'none' && !wanted.has(source.id)
    this.erase([...this.marks.values()].filter(isOver).map(({ source }) => source.id))
    this.fromStore(marks)
  }

  remove(...ids: string[]) {
    this.erase(ids)
    this.onChange()
  }

  /** To call when the text gives way to another. */
  forgetAll() {
    this.marks.clear()
    this.onChange()
  }

  private erase(ids: string[]) {
    const gone = new Set(ids)
    for (const piece of gone.size > 0 ? listPieces(this.root) : []) {
      const former = getIds(piece)
      const left = former.filter(id => !gone.has(id))
      if (left.length === former.length) continue
      setIds(piece, left, this.getClasses)
      if (left.length > 0) joinAround(piece, piece)
    }
    for (const id of ids) this.marks.delete(id)
  }

  /** The marks on a place in the text, the latest first. */
  getMarks(node: Node) {
    return getIds(node).flatMap(id => this.marks.get(id) ?? [])
  }

  /** The elements that a mark stands on, in reading order. */
  getDoms(id: string) {
    return [...listPieces(this.root)].filter(piece => getIds(piece).includes(id))
  }

  setClasses(id: string, classes: string[]) {
    const mark = this.marks.get(id)
    if (!mark || mark.classes.join() === classes.join()) return
    const pieces = this.getDoms(id)
    for (const { classList } of pieces) classList.remove(...mark.classes)
    mark.classes = classes
    for (const piece of pieces) piece.classList.add(...getIds(piece).flatMap(this.getClasses))
  }
}
