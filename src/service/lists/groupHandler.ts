/** Items with the same value of `field` together, in the order of their first ones. */
export function groupHandler<Item, Key extends keyof Item>(items: Item[], field: Key) {
  const groups = new Map<Item[Key], Item[]>()
  for (const item of items) groups.set(item[field], [...(groups.get(item[field]) ?? []), item])
  return [...groups.values()]
}
