import { ref, shallowRef } from 'vue'
import { getMyInfo, type ProfileRecord } from '@/service/api/personal'
import { takeReason } from '@/service/http/failures'

/** What the user has told of themselves, fresh from the server. */
export function useProfile() {
  const profile = shallowRef<ProfileRecord>()
  /** Why there is none. */
  const failure = ref('')

  async function load() {
    failure.value = ''
    const answer = await getMyInfo().catch(() => undefined)
    failure.value = takeReason(answer)
    if (answer?.status === 200) profile.value = answer.data
  }
  void load()
  return { profile, failure, load }
}
