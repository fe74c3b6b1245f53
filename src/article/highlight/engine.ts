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
    this.marks.set(id, mark)
    for (const piece of cutPieces(passage)) setIds(piece, [id, ...getIds(piece)], this.getClasses)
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

  /** Draws stored marks. Those whose blocks are gone are left out. */
  fromStore(marks: Mark[]) {
    const blocks = indexBlocks(this.root)
    for (const mark of marks) {
      const { id } = mark.source
      if (this.marks.has(id)) {
        this.marks.get(id)!.source = mark.source
        this.setClasses(id, mark.classes)
      } else {
        const passage = findPassage(mark.source, blocks)
        if (passage) this.paint(passage, mark)
      }
    }
    this.onChange()
  }

  /** Makes these the only marks. */
  showOnly(marks: Mark[]) {
    const wanted = new Set(marks.map(({ source }) => source.id))
    this.erase([...this.marks.keys()].filter(id => !wanted.has(id)))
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
    for (const piece of ids.length > 0 ? listPieces(this.root) : []) {
      const former = getIds(piece)
      const left = former.filter(id => !ids.includes(id))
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
