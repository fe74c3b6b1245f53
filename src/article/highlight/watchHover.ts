/*
 * Adds a class to the pieces of one mark while the pointer is over it, and takes it off when the
 * pointer goes elsewhere. Both listeners end in one function, which remembers the lit id and how
 * to undo it.
 */
import type { HighlightEngine } from './engine'

/** Lights up the whole mark of a note or discussion under the pointer. Returns the way to stop. */
export function watchHover(engine: HighlightEngine) {
  let stop = () => {}
  let hovered: string | undefined

  function light(id?: string, kind?: string) {
    // The pointer enters one element after another within the same mark, and that must change
    // nothing.
    if (id === hovered) return
    stop()
    hovered = id
    const pieces = id ? engine.getDoms(id) : []
    for (const { classList } of pieces) classList.add(`high-${kind}`)
    stop = () => pieces.forEach(({ classList }) => classList.remove(`high-${kind}`))
  }
  function onOver({ target }: Event) {
    const marks = engine.getMarks(target as Node).map(({ source }) => source)
    // Where marks overlap, a note goes before a discussion.
    const mark = marks.find(({ extra }) => extra === 'note') ?? marks.find(({ extra }) => extra === 'discuss')
    light(mark?.id, mark?.extra)
  }
  const onLeave = () => light()

  engine.root.addEventListener('mouseover', onOver)
  engine.root.addEventListener('mouseleave', onLeave)
  return () => {
    engine.root.removeEventListener('mouseover', onOver)
    engine.root.removeEventListener('mouseleave', onLeave)
  }
}
