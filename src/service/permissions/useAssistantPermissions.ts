import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { getTeachingTeamPermissions } from '../api/teaching'
import { readViewer } from '../book/useViewer'
import type { Id } from '../http/apiTypes'
import { askUntilTold } from '../http/tryLater'
import { useGlobalStore } from '../state/globalStore'
import { useUserStore } from '../state/userStore'
import { hasPermission, type TeachingTeamPermission } from './teachingTeam'

/** What a member of a book's teaching team may do in one semester; nothing when that can't be learnt. */
export async function loadTeachingTeamPermissions(
  bookId: Id,
  semesterId?: Id | null,
  userId: Id | undefined = useUserStore().userInfo.id,
) {
  if (!semesterId || !userId) return
  const answer = await getTeachingTeamPermissions({ bookId, semesterId, userId }).catch(() => undefined)
  if (answer?.status === 200 && answer.data)
    return { permissions: answer.data.permissionNames ?? [], semesterId }
}

let latestLoad = 0

/**
 * What the user may do in a book that belongs to the teacher whom they assist. Whoever came another way than by the
 * assistant's book list may do everything here: the server decides for them.
 */
export function useAssistantPermissions() {
  const route = useRoute()
  const store = useGlobalStore()
  const isAssistantBook = computed(() => readViewer(route).isAssistant)
  const permissions = computed(() => store.assistantPermissions ?? [])

  async function loadPermissions(bookId: Id, semesterId?: Id | null) {
    const load = ++latestLoad
    await askUntilTold(async () => {
      const found = isAssistantBook.value && (await loadTeachingTeamPermissions(bookId, semesterId))
      if (load !== latestLoad) return true
      store.setAssistantPermissions(found ? found.permissions : [])
      return found !== undefined
    })
  }

  /** Of several names one is enough. */
  const checkPermission = (name: TeachingTeamPermission | TeachingTeamPermission[]) =>
    !isAssistantBook.value || [name].flat().some(one => hasPermission(permissions.value, one))

  return { permissions, isAssistantBook, loadPermissions, checkPermission }
}
