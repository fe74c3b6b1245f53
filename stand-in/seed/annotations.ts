/*
 * Builds the notes, underlinings, bookmarks and error reports that the demo starts with. Notes are
 * read from a compact table, one per line, and both they and the error reports are tied to their
 * place in an article by quoting its words to findPassage. Bookmarks name their block directly.
 * Ids follow the order of the entries, and times are counted back from the moment of seeding.
 */
import type { BookmarkRecord, ErrataRecord, NoteRecord } from '../../src/service/api/articles.ts'
import { hoursAgo } from '../model/dates.ts'
import { findPassage } from './findPassage.ts'
import { seedMindMaps } from './mindMaps.ts'

/**
 * The record as stored: what the API adds about the article is left out, and owner, place and
 * readers are kept instead.
 */
export interface Note extends Omit<NoteRecord, 'type' | 'articleName' | 'hBlockId' | 'hTagName'> {
  userId: number
  location: string
  createTime: string
  isLocked: boolean
  /** Classes that may read it. */
  roomIds: number[]
}
export type Bookmark = Omit<BookmarkRecord, 'articleRank' | 'articleName' | 'top'> & { userId: number }
export type Errata = Omit<ErrataRecord, 'bookId' | 'bookName' | 'articleName'> & { userId: number }

/**
 * Article | who | words in the text | note. Without a note the words are underlined in the style that stands there.
 * "私" keeps a note from the class, "禁用" stands for one that the teacher has hidden, the others are public.
 */
const notes = `
1212 | 5 | 数据量增大时，运行时间怎样增长。 | 比较算法看增长的快慢，不看某一次跑了几秒。
1212 | 5 | 只保留增长最快的一项并去掉系数 | =yellow bg
1222 | 5 | 先连后断 | 写链表插入时心里默念：先连后断，先连后断。
1222 | 5 | 要先记住它后面是谁，再改它的指针 | =blue wavy
1231 | 5 | 最后入栈的元素总是最先出栈 | 图video/stack.jpg,video/partition.jpg 像叠盘子：最后放上去的，最先拿走。考试常考“不可能的出栈次序”。
1231 | 5 | 栈是只允许在一端进行插入和删除的线性表。 | =yellow bg
1231 | 5 | 只要知道入栈的先后，就能推断出栈时会发生什么 | =pink solid
1231 | 5 | 三个元素共有6种排列，其中只有一种不可能出现。 | 私 C、A、B 这一种。可以用“后面出栈的次序一定相反”来检查。
1232 | 5 | 入栈先移动指针再写入，出栈先取值再移动指针 | 对应 ++top 和 top--，不要写反！
1232 | 5 | 原来的值仍留在数组里 | =pink solid
1232 | 5 | 如果每次只多申请10个单元呢？ | 私 没想明白为什么是平方，答疑时问老师。
1234 | 5 | 少用一个单元 | =blue double
1231 | 21 | 最后入栈的元素总是最先出栈 | 浏览器的“后退”也是这样，最后打开的页面最先回去。
1231 | 23 | 最后入栈的元素总是最先出栈 | 羽毛球筒！最后塞进去的球最先拿出来。
1231 | 26 | 最后入栈的元素总是最先出栈 | 老师上课说的“撤销”按钮也是一个栈，按一次退一步。
1231 | 28 | 最后入栈的元素总是最先出栈 | 禁用 这题我抄了小满的作业哈哈
1231 | 24 | 遇到左括号就入栈 | 写代码的时候编辑器自动标红，应该就是这么做的。
1232 | 22 | 倍增与定长增长，一字之差，结果相去甚远。 | 自己试了一下，n取10万时相差几百倍。
1232 | 25 | 空栈时 | 也有的书约定空栈时top等于0，做题先看清楚约定。
1222 | 29 | 先连后断 | 画图最管用，三个结点画完就不会错了。
1241 | 30 | 一个数组就能存下整棵树 | 堆排序用的就是这种存法，下一章会讲。
1241 | 33 | 一个数组就能存下整棵树 | 只有完全二叉树才划算，斜着长的树很浪费。
1222 | 7 | 先连后断 | 同学们，实验课上十个链表错误里有七个出在这里。写完插入，先把两行的次序检查一遍。
1231 | 7 | 括号匹配 | 第三次实验就做这个。提前想一想：扫描结束时栈里还有东西，说明什么？
1232 | 7 | 这种“平时多做一点，避免偶尔全部重来”的想法 | 这叫“均摊分析”，考研会考。感兴趣的同学可以算一算容量每次变成1.5倍的情况。
1251 | 7 | 折半查找 | 前提是数据有序，这一点每年都有人忘记。`

/**
 * The passage is spread first, so the fields set here win. Each line is 7 hours older than the one
 * before: the first note is 2 hours old, the second 9. A line put in the middle shifts the ids and
 * times of those after it.
 */
function makeNote(line: string, index: number): Note {
  const [articleId, userId, words, note] = line.split(' | ') as [string, string, string, string]
  // "=yellow bg" gives "yellow" and "bg", which become yellow-color-highlight and
  // bg-line-highlight. For a written note nothing matches and both stay empty, which is how the
  // two kinds are told apart below.
  const [, color = '', lineType = ''] = /^=(\w+) (\w+)$/.exec(note) ?? []
  // Every part before the text is optional, so this matches any line, underlinings too; their
  // "body" is then dropped because they have a color. The order is fixed: first the mark for
  // private or hidden, then the images, parted by commas without spaces, then the text.
  const [, kind, images, body] = /^(?:(私|禁用) )?(?:图(\S+) )?(.*)$/.exec(note)!
  // The teacher's notes reach both classes, a student's only their own: 30 is in class 201, 33 in
  // 202.
  const ownRooms = Number(userId) === 7 ? [201, 202] : [Number(userId) > 30 ? 202 : 201]
  return {
    ...findPassage(Number(articleId), words),
    id: index + 1,
    userId: Number(userId),
    isPublic: !color && kind !== '私',
    isLocked: kind === '禁用',
    body: color ? '' : body!,
    images: images?.split(',') ?? [],
    color: color && `${color}-color-highlight`,
    lineType: lineType && `${lineType}-line-highlight`,
    roomIds: ownRooms,
    createTime: hoursAgo(7 * index + 2),
  }
}

/**
 * "at" holds the article and the quoted words. It is spread into findPassage and doesn't end up in
 * the stored report.
 */
const errata: (Pick<Errata, 'body' | 'errataType' | 'errataStatus'> & { at: [number, string] })[] = [
  {
    at: [1231, '三个元素共有6种排列'],
    errataType: '内容错误',
    errataStatus: '待处理',
    body: '建议补充说明这里不考虑中途有元素不入栈的情况。',
  },
  {
    at: [1221, '边界写错一个等号'],
    errataType: '错别字,其他',
    errataStatus: '接受',
    body: '循环条件写成了“<=”，会多执行一次。',
  },
  {
    at: [1212, '约400万亿年'],
    errataType: '内容错误',
    errataStatus: '拒绝',
    body: '这个数字是不是太夸张了？',
  },
]

/**
 * Everything is built inside the function, so each call gives new objects that can be changed
 * without touching those of an earlier call.
 */
export const seedAnnotations = () => ({
  notes: notes.trim().split('\n').map(makeNote),
  bookmarks: [
    {
      id: 1,
      userId: 5,
      articleId: 1231,
      startBlockId: 'orders',
      percent: 38,
      text: '元素A、B、C依次入栈，但入栈的间隙可以随时出栈。',
    },
    {
      id: 2,
      userId: 5,
      articleId: 1232,
      startBlockId: 'rule',
      percent: 9,
      text: '用数组实现的栈称为顺序栈。约定top始终指向栈顶元素',
    },
    {
      id: 3,
      userId: 5,
      articleId: 1222,
      startBlockId: 'order',
      percent: 44,
      text: '如果先做第2步，p->next原来的值就丢了，后半条链再也找不回来。',
    },
  ] as Bookmark[],
  errata: errata.map(({ at, ...report }, index): Errata => ({
    ...findPassage(...at),
    id: index + 1,
    userId: 5,
    createTime: hoursAgo(30 * index + 4),
    ...report,
  })),
  mindMaps: seedMindMaps(),
})
