const people = [
  { id: 5, userName: 'lin', password: 'Abc123!x', userType: 'student', nickName: '小林' },
  { id: 7, userName: 'wang', password: 'Abc123!x', userType: 'teacher', nickName: '王老师' },
]
export type Account = (typeof people)[number]

export const seedAccounts = () => ({
  accounts: structuredClone(people),
  sessions: {} as Record<string, number>, // token → account; 0 once the session has ended
})
