import { computed, ref, watch, type Ref } from 'vue'
import { watchNear } from '../watchNear'

/** Drawn at first, and more whenever the end of those comes near. */
const STEP = 30
const NEAR = 800 // px

/** What scrolls a list; nothing for the page. */
function findScroller(element: Element) {
  for (let around = element.parentElement; around && around !== document.body; around = around.parentElement)
    if (/auto|scroll/.test(getComputedStyle(around).overflowY)) return around
  return null
}

/** Of several hundred cards an old phone draws only as many as are scrolled to. `end` stands below them. */
export function useGradualGroups<Group extends { items: unknown[] }>(
  groups: Readonly<Ref<Group[]>>,
  end: Readonly<Ref<HTMLElement | null>>,
  isWhole = false,
) {
  const limit = ref(isWhole ? Infinity : STEP)
  const drawn = computed(() => {
    let room = limit.value
    const found: Group[] = []
    for (const group of groups.value) {
      if (room <= 0) break
      found.push({ ...group, items: group.items.slice(0, room) })
      room -= group.items.length
    }
    return found
  })
  const total = computed(() => groups.value.reduce((sum, { items }) => sum + items.length, 0))

  // each step may leave the end in sight: then it is found there anew
  watch(
    [end, limit, total],
    ([element], _before, onCleanup) => {
      if (!element || limit.value >= total.value) return
      onCleanup(watchNear(element, NEAR, () => (limit.value += STEP), findScroller(element)))
    },
    { flush: 'post' },
  )
  return drawn
}

/** The same for a plain list. */
export function useGradualList<Item>(getItems: () => Item[], end: Readonly<Ref<HTMLElement | null>>) {
  const drawn = useGradualGroups(
    computed(() => [{ items: getItems() }]),
    end,
  )
  return computed(() => drawn.value[0]?.items ?? [])
}
