/** A paper that a teacher has composed from the question bank. */
export interface OwnPaper {
  id: number
  guid: string
  title: string
  userId: number
  questionIds: number[]
  /** Its questions have points. */
  hasScore: boolean
}

export const seedOwnPapers = () => ({
  ownPapers: [
    {
      id: 9001,
      guid: 'A1F0-9001',
      title: '栈与队列随堂小测',
      userId: 7,
      questionIds: [3, 4],
      hasScore: true,
    },
    { id: 9002, guid: 'A1F0-9002', title: '线性表热身题', userId: 7, questionIds: [1, 2], hasScore: false },
  ] as OwnPaper[],
})
