/*
 * Lists the tasks attached to passages of the textbook and joins them with students' answers to
 * the exercises inside articles. Each task is put together from three parts: its place, found by
 * quoting words of the article, its maker, and its own fields. An id is the article's id followed
 * by two digits from 50 on, as in 122252 for article 1222. `inventPrograms` relies on this: it
 * divides a task's id by 100 to find the article that holds the sample code. A task filed under
 * another article therefore needs a new id as well.
 */
import type { Task } from '../model/tasks.ts'
import { findPassage } from './findPassage.ts'
import { inventTickets } from './tickets.ts'

/**
 * Finds a task's place by words of the text, so that no block id has to be written down here. The
 * words are tied to the article's wording: whoever edits a quoted sentence has to change the
 * quotation too. The result is spread into the task and fills both `articleId` and `blockId`.
 */
const at = (articleId: number, words: string) => {
  // Just the start is taken. A task that covers several blocks gets its end from a second call, as
  // 123150 does: it quotes a later sentence of 1231 and stores that `blockId` as `endBlockId`.
  const { startBlockId } = findPassage(articleId, words)
  return { articleId, blockId: startBlockId }
}
/**
 * Account 12 is also the first that `bookAuthors` lists for book 12. `as const` keeps `fromType` a
 * literal; otherwise it would widen to `string` when spread into a task.
 */
const author = { fromType: 'fromAuthor', userId: 12 } as const
/**
 * The same account owns the papers in `seedOwnPapers`, so a change of this id has to be made there
 * too if both are to stay with one teacher.
 */
const teacher = { fromType: 'fromTeacher', userId: 7 } as const

/** Tasks that the book's author and its teacher have made. Their resources count from 1,100,001. */
const listMadeTasks = (): Task[] => [
  {
    id: 121150,
    ...at(1211, '数据结构首先关心元素之间的关系'),
    ...teacher,
    taskType: 'file',
    name: '课程大纲（旧版）',
    attributes: { type: 'file', ext: '.doc', name: '课程大纲（旧版）', resourceid: 1_100_001 },
    invalidMessage: '该资料已被老师撤下，请查看新版课程大纲',
  },
  {
    id: 121250,
    ...at(1212, '表格的最后一行提醒我们'),
    ...teacher,
    taskType: 'file',
    name: '复杂度速查表',
    description: '考试和面试都会用到，打印出来贴在桌前。',
    attributes: {
      type: 'file',
      ext: '.pdf',
      name: '复杂度速查表',
      resourceid: 1_100_002,
      url: '/files/doc/complexity.pdf',
    },
    downloadType: '学生, 教师',
  },
  {
    id: 121251,
    ...at(1212, '时间和空间常常可以互相交换'),
    ...teacher,
    taskType: 'exam',
    name: '第一次小测',
    attributes: { type: 'paper', name: '第一次小测', resourceid: 1_100_003 },
  },
  {
    id: 121252,
    ...at(1212, '时间和空间常常可以互相交换'),
    ...teacher,
    taskType: 'exam',
    name: '第一次小测（补考）',
    description: '上次没有参加的同学请在这里补考，限时40分钟。',
    attributes: { type: 'paper', name: '第一次小测', resourceid: 1_100_003 },
    examMinutes: 40,
    isMakeup: true,
    originalTaskId: 121251,
    makeupExamId: 1,
  },
  {
    id: 122150,
    ...at(1221, '一次乘法、一次加法'),
    ...author,
    taskType: 'file',
    name: '为什么从零开始数数',
    attributes: { type: 'reading', name: '为什么从零开始数数', resourceid: 1_100_008, url: '1291' },
  },
  {
    id: 122250,
    ...at(1222, '插入和删除只改动一两个指针'),
    ...teacher,
    taskType: 'post',
    name: '点名册该用顺序表还是单链表？',
    postId: 1,
    files: [{ id: 1, name: '点名册.csv', fileKey: 'data/roster.csv' }],
  },
  {
    id: 122251,
    ...at(1222, '先连后断'),
    ...author,
    taskType: 'file',
    name: '链表画图三步法',
    attributes: {
      type: 'file',
      ext: '.md',
      name: '链表画图三步法',
      resourceid: 1_100_004,
      url: '/files/doc/linked-list.md',
    },
  },
  {
    id: 122252,
    ...at(1222, '给每个结点的指针掉个头'),
    ...teacher,
    taskType: 'code',
    taskSubType: 'code_program',
    name: '实验二：维护点名册',
    description: '用单链表读入附件中的名单，删去已转出的同学，再按学号输出。',
    attributes: { type: 'code', name: '实验二：维护点名册', resourceid: 1_100_007 },
    files: [{ id: 1, name: '点名册.csv', fileKey: 'data/roster.csv' }],
  },
  {
    id: 123150,
    ...at(1231, '把一摞书放进只开了一个口的纸箱'),
    ...author,
    taskType: 'text',
    endBlockId: at(1231, '最后入栈的元素总是最先出栈').blockId,
    name: '阅读：后进先出',
    description: '读完这三段，能用自己的话说出栈顶、栈底、入栈、出栈的意思。',
  },
  {
    id: 123151,
    ...at(1231, '一个算法若总是先处理'),
    ...author,
    taskType: 'post',
    name: '你身边的“后进先出”',
    postId: 2,
  },
  {
    id: 123250,
    ...at(1232, '选择哪一种，取决于'),
    ...author,
    taskType: 'file',
    name: '第三章教学设计',
    attributes: {
      type: 'file',
      ext: '.pdf',
      name: '第三章教学设计',
      resourceid: 1_100_005,
      url: '/files/doc/lesson-plan.pdf',
    },
    downloadType: '教师',
  },
  {
    id: 123350,
    ...at(1233, '单链表有头有尾'),
    ...teacher,
    taskType: 'exam',
    name: '栈的随堂测验',
    description:
      '共5题，满分100分，限时45分钟。\n开始后计时不停，中途离开会保存答案，可以再次进入。\n时间到自动交卷。',
    attributes: { type: 'paper', name: '栈的随堂测验', resourceid: 1_100_012 },
    examMinutes: 45,
  },
  {
    id: 123450,
    ...at(1234, '把窗口数从2调到3'),
    ...teacher,
    taskType: 'exam',
    name: '期中考试',
    description: '范围：第一章至第三章。可以带一张手写的A4纸。',
    attributes: { type: 'paper', name: '期中考试', resourceid: 1_100_006 },
  },
  {
    id: 124150,
    ...at(1241, '反过来看更有意思'),
    ...teacher,
    taskType: 'code',
    taskSubType: 'code_artifact',
    name: '画一棵你的二叉树',
    description: '选一件你熟悉的事（决策、家谱、比赛对阵都可以），画成一棵至少四层的二叉树。',
    attributes: { type: 'code', subtype: 'code_artifact', name: '画一棵你的二叉树' },
    artifacts: [
      { id: 1, name: '二叉树图', description: '手绘拍照或软件绘制均可，标出根和叶子。', files: [] },
      { id: 2, name: '说明', description: '不超过200字，说明左右孩子各代表什么。', files: [] },
    ],
  },
  {
    id: 124350,
    ...at(1243, '查找的次数不超过树的深度'),
    ...teacher,
    taskType: 'file',
    name: '在线演示：往树里加一个数',
    foreignUrl: '/files/page/tree.html',
  },
  {
    id: 125250,
    ...at(1252, '一次划分要检查所有元素'),
    ...teacher,
    taskType: 'work',
    name: '排序方法自评问卷',
    description: '只想了解大家学得怎么样，不计分。',
    attributes: { type: 'paper', name: '排序方法自评问卷', resourceid: 1_100_009 },
  },
  {
    id: 125251,
    ...at(1252, '若枢轴每次都是最小或最大的元素'),
    ...teacher,
    taskType: 'work',
    name: '排序练习（旧版）',
    attributes: { type: 'paper', name: '排序练习（旧版）', resourceid: 1_100_010 },
    invalidMessage: '该试卷已被老师删除',
  },
  {
    id: 125252,
    ...at(1252, '若枢轴每次都是最小或最大的元素'),
    ...teacher,
    taskType: 'exam',
    name: '第二次小测',
    attributes: { type: 'paper', name: '第二次小测', resourceid: 1_100_011 },
  },
]

/**
 * The tasks are made anew on each call, passages looked up again, so changing one result leaves
 * the next untouched. The tickets don't depend on the list above: they take their ids from marks
 * in the html of articles 1234 and 1231. There are ten, five for each article, from students 21,
 * 23, 25, 27 and 29.
 */
export const seedTasks = () => ({
  tasks: listMadeTasks(),
  /** Answers in work orders and fill-in paragraphs. */
  tickets: inventTickets(),
})
