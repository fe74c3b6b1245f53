/**
 * For a form that is sent whole: what was changed in it since `first`, and the rest as `present` has it, where another
 * device may have changed something meanwhile.
 */
export function mergeChanges<Form extends object>(form: Form, first: Form, present: Form): Form {
  const isChanged = (name: string) =>
    JSON.stringify(form[name as keyof Form]) !== JSON.stringify(first[name as keyof Form])
  const changes = Object.entries(form).filter(([name]) => isChanged(name))
  return { ...present, ...Object.fromEntries(changes) }
}
