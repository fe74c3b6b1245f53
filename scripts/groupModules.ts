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
 */
export function groupModules(start: string, book: string[], apart: string[]) {
  let groups: Map<string, string> | undefined

  function findGroups(modules: Modules) {
    const find = (id: string) => {
      const module = modules.getModuleInfo(id)
      if (!module) throw new Error(`No part of the application: ${id}`)
      return module
    }
    /** All that loads with `roots`. Whatever one of them needs is in it too, so files never need each other in a circle. */
    function follow(roots: string[]) {
      const found = new Set(roots)
      for (const id of found) find(id).importedIds.forEach(needed => found.add(needed))
      return found
    }

    const late = new Set<string>()
    const all = follow([start])
    for (const id of all)
      for (const root of find(id).dynamicallyImportedIds) {
        late.add(root)
        follow([root]).forEach(needed => all.add(needed))
      }
    const needs = new Map<string, number>()
    for (const root of late) for (const id of follow([root])) needs.set(id, (needs.get(id) ?? 0) + 1)

    const found = new Map<string, string>()
    follow(book).forEach(id => found.set(id, 'book'))
    needs.forEach((count, id) => count > COMMON && found.set(id, 'common'))
    follow([start]).forEach(id => found.set(id, 'main'))
    follow(apart).forEach(id => found.delete(id))
    return found
  }
  return (id: string, modules: Modules) => (groups ??= findGroups(modules)).get(id) ?? null
}
