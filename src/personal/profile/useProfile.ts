import { getMyInfo } from '@/service/api/personal'
import { useAnswer } from '@/service/http/useAnswer'

/** What the user has told of themselves, fresh from the server. */
export function useProfile() {
  const { data: profile, reason: failure, load } = useAnswer(getMyInfo)
  void load()
  return { profile, failure, load }
}
