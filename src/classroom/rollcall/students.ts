import type { RollcallDetails, RollcallStudentRecord } from '@/service/api/rollcall'

export interface RollcallStudent {
  /** Ids come as numbers and as texts. */
  studentId: string
  studentName: string
  roomName: string
  avatarImageKey: string
  schoolNo: string
  /** Has been called. */
  isSelected: boolean
  /** The place among the called ones. */
  selectedOrder: number
  selectionMethod: 'random' | 'designated'
}

/** The first of these fields that there is, in either spelling. */
function read(record: RollcallStudentRecord, ...names: string[]) {
  for (const name of names) {
    const value = record[name] ?? record[name[0]!.toUpperCase() + name.slice(1)]
    if (value != null) return value
  }
}
const isDesignated = (method: unknown) => method === 2 || String(method).toLowerCase() === 'designated'

export function readStudent(record: RollcallStudentRecord): RollcallStudent {
  const text = (...names: string[]) => String(read(record, ...names) ?? '')
  return {
    studentId: text('studentId', 'userId', 'id'),
    studentName: text('studentName', 'userNickName', 'name'),
    roomName: text('roomName', 'className'),
    avatarImageKey: text('avatarImageKey', 'userAvatarImageKey', 'avatar'),
    schoolNo: text('schoolNo', 'userSchoolNo'),
    isSelected: !!read(record, 'isSelected'),
    selectedOrder: Number(read(record, 'selectedOrder')) || 0,
    selectionMethod: isDesignated(read(record, 'selectionMethod')) ? 'designated' : 'random',
  }
}
export const readStudents = (records: unknown) =>
  Array.isArray(records) ? (records as RollcallStudentRecord[]).map(readStudent) : []

/** Who has been called, as an answer about an earlier roll-call tells it. */
export function readCalled(details: RollcallDetails) {
  const { rollCallStudents, selectedStudents } = details
  const numbered = Object.entries(details).flatMap(([key, value]) =>
    /^\d+$/.test(key) ? [value as object] : [],
  )
  const records = [rollCallStudents, selectedStudents, numbered].find(list => list?.length)
  return readStudents(records).map((student, index) => ({
    ...student,
    isSelected: true,
    selectedOrder: student.selectedOrder || index + 1,
  }))
}

/** The called ones in their order. */
export const listCalled = (roster: RollcallStudent[]) =>
  roster.filter(({ isSelected }) => isSelected).sort((a, b) => a.selectedOrder - b.selectedOrder)

export function findStudents(students: RollcallStudent[], keyword: string) {
  const words = keyword.trim().toLowerCase()
  return students.filter(one => `${one.studentName}\n${one.schoolNo}`.toLowerCase().includes(words))
}

/** Names that several students have. Their school numbers tell them apart. */
export const findNamesakes = (names: string[]) =>
  new Set(names.filter((name, index) => names.indexOf(name) < index))

/** The roster after the server has picked one student, who may have come with some fields only. */
export function addPick(roster: RollcallStudent[], record: RollcallStudentRecord): RollcallStudent[] {
  const pick = readStudent(record)
  const known = roster.find(({ studentId }) => studentId === pick.studentId)
  const called = {
    ...known,
    ...(Object.fromEntries(Object.entries(pick).filter(([, value]) => value)) as Partial<RollcallStudent>),
    isSelected: true,
    selectedOrder: Math.max(0, ...roster.map(({ selectedOrder }) => selectedOrder)) + 1,
  } as RollcallStudent
  return known ? roster.map(one => (one === known ? called : one)) : [...roster, called]
}
