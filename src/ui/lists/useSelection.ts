import { computed, shallowRef } from 'vue'

/** The ticked ones of the entries that stand in a list. What has left it can't be given up by hand, and doesn't count. */
export function useSelection(listIds: () => number[]) {
  const ticked = shallowRef(new Set<number>())
  const selected = computed(() => new Set(listIds().filter(id => ticked.value.has(id))))
  function toggle(id: number) {
    const next = new Set(selected.value)
    if (!next.delete(id)) next.add(id)
    ticked.value = next
  }
  return { selected, toggle }
}
