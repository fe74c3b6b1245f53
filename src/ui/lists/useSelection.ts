import { shallowRef, watch } from 'vue'

/** The ticked ones of the entries that stand in a list. What leaves it can't be given up by hand, and is forgotten. */
export function useSelection(listIds: () => number[]) {
  const selected = shallowRef(new Set<number>())
  watch(listIds, ids => (selected.value = new Set(ids.filter(id => selected.value.has(id)))))
  function toggle(id: number) {
    const next = new Set(selected.value)
    if (!next.delete(id)) next.add(id)
    selected.value = next
  }
  return { selected, toggle }
}
