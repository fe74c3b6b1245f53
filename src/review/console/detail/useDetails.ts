import { Notify } from 'quasar'
import { useRoute, useRouter } from 'vue-router'
import type { ApiResponse } from '@/service/http/apiTypes'
import { useAnswer } from '@/service/http/useAnswer'
import { queryText } from '@/service/web/queryText'

/** The record that the page's address names. Without one there is nothing to show, and nothing to judge. */
export function useDetails<Details>(fetchDetails: (query: { id: string }) => Promise<ApiResponse<Details>>) {
  const router = useRouter()
  const id = queryText(useRoute().params.id)
  const { data: details, reason: failure, load } = useAnswer(() => fetchDetails({ id }), '加载详情失败')
  if (id) void load()
  else {
    Notify.create({ type: 'negative', message: '参数错误' })
    router.back()
  }
  return { id, details, failure, load }
}
