interface Modules {
  getModuleInfo: (
    id: string,
  ) => { importedIds: readonly string[]; dynamicallyImportedIds: readonly string[] } | null
}

/** What this many screens and dialogs need comes in one file, with the first of them. */
const COMMON = 12

/**
 * Says which modules share a file; the bundler finds files for the others. Left to itself it makes one of every few that
 * the same screens need, and then a book asks for 80 files before it opens, six at a time.
 *
 * `start` runs first, and `home` right after it; a `book` opens with its text, and then perhaps a `paper`. `apart` are
 * pages that do without the application.
 */
export function groupModules(roots: Record<'start' | 'home' | 'book' | 'paper' | 'apart', string[]>) {
  let groups: Map<string, string> | undefined

  function findGroups(modules: Modules) {
    const find = (id: string) => {
      const module = modules.getModuleInfo(id)
      if (!module) throw new Error(`No part of the application: ${id}`)
      return module
    }
    /** All that loads with these. What one of them needs is in it too, so files never need each other in a circle. */
    function follow(ids: string[]) {
      const found = new Set(ids)
      for (const id of found) find(id).importedIds.forEach(needed => found.add(needed))
      return found
    }

    const late = new Set<string>()
    const needs = new Map<string, number>()
    const all = follow(roots.start)
    for (const id of all)
      for (const root of find(id).dynamicallyImportedIds) {
        if (late.has(root)) continue
        late.add(root)
        for (const needed of follow([root])) {
          all.add(needed)
          needs.set(needed, (needs.get(needed) ?? 0) + 1)
        }
      }

    const found = new Map<string, string>()
    follow(roots.paper).forEach(id => found.set(id, 'paper'))
    follow(roots.book).forEach(id => found.set(id, 'book'))
    needs.forEach((count, id) => count > COMMON && found.set(id, 'common'))
    follow(roots.home).forEach(id => found.set(id, 'home'))
    follow(roots.start).forEach(id => found.set(id, 'main'))
    follow(roots.apart).forEach(id => (found.get(id) === 'main' ? found.set(id, 'base') : found.delete(id)))
    return found
  }
  return (id: string, modules: Modules) =>
    id.endsWith('modulepreload-polyfill.js') ? 'base' : ((groups ??= findGroups(modules)).get(id) ?? null)
}
