/**
 * For a form that is sent whole, one for each time that it opens. Gives what was changed in the form since `first`, and
 * the rest as `present` has it, where another device may have changed something meanwhile.
 */
export function createMerge<Form extends object>() {
  /** Also of what was put back since: a try whose answer got lost may have been carried out. */
  const changed = new Set<string>()
  return (form: Form, first: Form, present: Form): Form => {
    const own = Object.entries(form).filter(([name, value]) => {
      if (JSON.stringify(value) !== JSON.stringify(first[name as keyof Form])) changed.add(name)
      return changed.has(name)
    })
    return { ...present, ...Object.fromEntries(own) }
  }
}
