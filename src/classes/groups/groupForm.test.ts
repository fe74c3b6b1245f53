/*
 * Checks the way of a group task from draft to sent form and back, the faults that stop it, and
 * how groups are matched with their summary. The data is built by hand, so no server is needed.
 */
import { expect, test } from 'vitest'
import type { RoomOption } from '@/service/api/books'
import type { GroupTask, GroupTaskSummary } from '@/service/api/teamTasks'
import { createGroupDraft, findGroupFault, readGroupTask, toGroupForm, type GroupDraft } from './groupForm'
import { listGroupStates } from './groupStates'

const paper = { name: '小测', value: '7', scoreId: 7, ids: ['7'] }
/**
 * 183,840 seconds are 3,064 whole minutes, so `readGroupTask`, which cuts off odd seconds, gives
 * the same duration back.
 */
const ready = { roomIds: [201], duration: 183_840 }

// Each faulty row passes the checks that come before its own in `findGroupFault`. The last three
// show that a missing paper stops a start but not a draft.
test.each<[Partial<GroupDraft>, boolean, string | undefined]>([
  [{ ...ready, name: ' ' }, false, '请输入任务名称'],
  [{ duration: 60 }, false, '请至少选择一个班级'],
  [{ roomIds: [201] }, false, '请设置任务时长'],
  [{ ...ready, taskType: 'work' }, true, '试卷为空，无法开始任务'],
  [{ ...ready, taskType: 'work' }, false, undefined],
  [{ ...ready, taskType: 'work', paper }, true, undefined],
])('%j, started %s: %s', (fields, isStarting, fault) => {
  expect(findGroupFault({ ...createGroupDraft(), ...fields }, isStarting)).toBe(fault)
})

test('a draft comes back as it was sent, and finds its classes by id before it looks at names', () => {
  const draft: GroupDraft = { ...createGroupDraft(), ...ready, taskType: 'work', source: 'personal', paper }
  const sent = toGroupForm(draft, false)
  expect(sent).toMatchObject({ paperId: '7', fromType: 'personal', groupsPerRoom: 2, isObjective: true })
  // Both classes share a name, so a search by name would wrongly pick 200.
  const offered = [
    { id: 200, name: '一班' },
    { id: 201, name: '一班' },
  ] as RoomOption[]
  const task = { ...sent, id: 9, status: 'Draft', rooms: [{ id: 201, roomName: '一班' }] } as GroupTask
  // `readGroupTask` leaves the paper out, as only its id is stored.
  expect(readGroupTask(task, offered)).toEqual({ ...draft, paper: undefined })
})

test('whoever has handed in is known as such, also where the platform sends ids as texts', () => {
  const group = { groupId: 31, memberCount: 4, members: [] }
  const task = { id: 9, status: 'InProgress', rooms: [{ id: 201, groups: [group] }] } as GroupTask
  const rooms = [{ id: '201', groups: [{ groupId: '31', taskStatus: '待批阅' }] }]
  const summary = { rooms } as unknown as GroupTaskSummary
  expect(listGroupStates(task, summary)).toMatchObject([{ groupId: 31, isSubmitted: true }])
})
