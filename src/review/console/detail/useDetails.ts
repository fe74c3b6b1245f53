import { Notify } from 'quasar'
import { ref, shallowRef } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import type { ApiResponse } from '@/service/http/apiTypes'
import { takeReason } from '@/service/http/failures'
import { queryText } from '@/service/web/queryText'

/** The record that the page's address names. Without one there is nothing to show, and nothing to judge. */
export function useDetails<Details>(fetchDetails: (query: { id: string }) => Promise<ApiResponse<Details>>) {
  const router = useRouter()
  const id = queryText(useRoute().params.id)
  const details = shallowRef<Details>()
  /** Why there is nothing to show. */
  const failure = ref('')

  async function load() {
    details.value = undefined
    failure.value = ''
    const answer = await fetchDetails({ id }).catch(() => undefined)
    failure.value = takeReason(answer, '加载详情失败')
    if (answer?.status === 200) details.value = answer.data
  }
  if (id) void load()
  else {
    Notify.create({ type: 'negative', message: '参数错误' })
    router.back()
  }
  return { id, details, failure, load }
}
