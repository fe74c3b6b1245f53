import type { Ref } from 'vue'
import type { QuestionAnswer } from '@/service/api/paperRecords'
import { persist, readStored } from '@/service/state/persist'
import { useUserStore } from '@/service/state/userStore'
import { openPaper } from '../paper/questions'
import { getPaperKey } from './paperIds'
import type { useWork } from './useWork'

/** Answers that may not have reached the platform, and what it had before them. */
interface Draft {
  base: string[]
  answers: QuestionAnswer[]
}

/** Keeps on the device what is written in a paper that goes, until the platform has it. */
export function useDraft(
  { task, groups, canAnswer }: ReturnType<typeof useWork>,
  stored: Readonly<Ref<string[]>>,
) {
  const key = ['workDraft', useUserStore().userInfo.id, getPaperKey(task)].join('_')
  const drop = () => persist(key, null)
  return {
    keep: (answers: QuestionAnswer[]) =>
      persist(key, JSON.stringify({ base: stored.value, answers } satisfies Draft)),
    drop,
    /** To call with the answers of the platform on the screen. If those have changed since, they count. */
    layIn() {
      const draft = readStored<Draft | null>(key, null)
      drop()
      if (draft && canAnswer.value && String(draft.base) === String(stored.value))
        Object.assign(groups.value, openPaper({ questionGroups: groups.value }, draft.answers))
    },
  }
}
