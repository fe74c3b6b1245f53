import { computed, ref } from 'vue'
import { getCategoryTree, type CategoryNode } from '@/service/api/bookstore'
import type { Id } from '@/service/http/apiTypes'
import { useOptions } from '@/service/lists/useOptions'
import { ALL } from '../books'

const findChildren = (nodes: CategoryNode[], id: Id) => nodes.find(node => node.id === id)?.children ?? []

/** The subjects of all books or of one publisher's, and the layer and category to which they limit a list's query. */
export function useSubjects(query: { categoryId: Id; cateIds: string }, pressId: Id = '') {
  // without an answer there is "全部" alone
  const { options: layers, load } = useOptions(
    () => getCategoryTree({ pressId, all: false }),
    tree => tree,
  )
  const layerId = ref<Id>(ALL.id)
  const categoryId = ref<Id>(ALL.id)
  const categories = computed(() => findChildren(layers.value, layerId.value))
  const subCategories = computed(() => findChildren(categories.value, categoryId.value))

  function limitTo(id: Id, cateIds = '') {
    query.categoryId = id
    query.cateIds = cateIds
  }
  function chooseLayer(id: Id) {
    if (id === layerId.value) return
    layerId.value = id
    categoryId.value = ALL.id
    limitTo(id)
  }
  /** "全部" lifts the layer's limit too. */
  function chooseCategory(id: Id) {
    if (id === categoryId.value) return
    categoryId.value = id
    limitTo(id)
  }
  return {
    query,
    load,
    layers,
    categories,
    subCategories,
    layerId,
    categoryId,
    chooseLayer,
    chooseCategory,
    limitTo,
  }
}
