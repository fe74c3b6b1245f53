/*
 * Supplies the discussions of the demo data: two topics that belong to tasks and one reader's
 * question about a sentence of article 1232, with their replies. Records are made anew at each
 * call, so their times count back from that moment. `postId` ties a reply to its topic, and
 * `seedClasswork` takes a primary reply as proof that its writer is done with the task.
 */
import type { PostRecord, ReplyRecord } from '../../src/service/api/discussions.ts'
import { hoursAgo } from '../model/dates.ts'
import { findPassage } from './findPassage.ts'

/** A topic. Readers' own ones hang on words of the text, those of tasks have no `location`. */
export type Post = Omit<PostRecord, 'userNickName' | 'replies'>
/** Written in a class, or for an activity of its classroom. */
export type Reply = Omit<ReplyRecord, 'userNickName'> & { roomId?: number; activityId?: number }

/**
 * The keys become post ids and must stay clear of 3, which the reader's question has.
 * `Object.entries` hands them over as strings, hence the comparisons with '1'.
 */
const topics = {
  /** 2.2 */
  1: '做一个“班级点名册”，学期中会有同学转入转出，上课时要按学号快速找到一个人。你会用顺序表还是单链表？说说理由，也说说你的选择在什么情况下会吃亏。',
  /** 3.1 */
  2: '浏览器的“后退”、编辑器的“撤销”，背后都是栈。你在生活或软件里还见过哪些“后进先出”？请举一个例子，并说明什么操作是入栈，什么操作是出栈。',
}

/** Topic | who | reply. One that begins with "@" answers somebody; "置顶" is pinned, "禁用" hidden from the class. */
const replies = `
1 | 22 | 置顶 我选顺序表。点名册按学号排好以后可以直接算位置，转入转出一学期没几次，挪动几十个元素完全可以接受。
1 | 24 | 选单链表的话，插入删除确实快，但是每次点名都要从头找，一节课点十个人就要走几百步，不划算。
1 | 26 | 我觉得要看人数。五十个人怎么存都一样快；如果是全校几万人，按学号查找就一定要用顺序表加折半查找。
1 | 24 | @杨景行 ：对，数据量小的时候差别根本测不出来，我刚才写程序试过了。
1 | 30 | 可以两个都用：顺序表按学号查找，另外用一条链表记录转入转出的先后次序，各取所长。
1 | 33 | 二班这边多数人选顺序表，因为按学号找人是每天都要做的事，转学是偶尔的事。
2 | 5 | 叠在一起的塑料椅子。收椅子是入栈，最后叠上去的那把在最上面；要用的时候先拿到的也是它，这就是出栈。
2 | 21 | 手机里的页面也是：点进一个详情页是入栈，按返回键是出栈，最后打开的页面最先关闭。
2 | 22 | 洗好的盘子。放盘子入栈，取盘子出栈，最下面那个可能一个学期都用不到。
2 | 23 | 羽毛球筒只开一头的时候，塞球是入栈，取球是出栈，想拿最里面的球就得先把外面的都取出来。
2 | 25 | 电梯很挤的时候，最后挤进来的人站在门口，到站时往往第一个出去，这也算后进先出。
2 | 26 | 写作文时用括号套括号，总是先把最里面的括号写完，最近打开的最先关闭。
2 | 27 | 弹夹！压子弹是入栈，射击是出栈，最后压进去的那一发最先打出去。
2 | 28 | 禁用 复制粘贴复制粘贴复制粘贴复制粘贴复制粘贴
2 | 29 | 函数调用也是，main调用f，f调用g，g最先结束，然后才轮到f继续执行。
2 | 30 | 停车场的死胡同车位，里面的车要出来，得等后来停进去的车先开走，我家楼下就是这样。
2 | 21 | @冯一凡 ：哈哈，这个例子好，挪车的时候真的要“先出栈再入栈”。
3 | 23 | 应该要吧？我查了一下，密码这种数据用完会专门用0覆盖一遍。
3 | 7 | 问得好。普通数据不必管它，密码、密钥一类的敏感数据应当在出栈后立即清零。`

/**
 * A reply's id is its line's place, so a line put in between shifts the ids that links such as
 * `/room/201/post/3/reply/19` rely on. Times start 120 hours ago in steps of 5: the 19th line is
 * 30 hours old, a 26th would lie in the future.
 */
export const seedDiscussions = () => ({
  posts: [
    ...Object.entries(topics).map(([id, body]): Post => ({
      id: Number(id),
      userId: id === '1' ? 7 : 12,
      articleId: id === '1' ? 1222 : 1231,
      body,
      text: '',
      images: [],
      startBlockId: '',
      endBlockId: '',
      location: '',
      createTime: hoursAgo(150),
    })),
    {
      ...findPassage(1232, '出栈只是让'),
      id: 3,
      userId: 5,
      images: [],
      createTime: hoursAgo(52),
      body: '如果栈里放的是密码，出栈以后要不要手动把它清零？',
    },
  ],
  replies: replies
    .trim()
    .split('\n')
    .map((line, index): Reply => {
      // The text becomes NaN here and is dropped, so the next line splits again to get it. Without
      // a mark in front, `kind` is undefined and both flags are false.
      const [postId, userId] = line.split(' | ').map(Number) as [number, number]
      const [, kind, body] = /^(?:(置顶|禁用) )?(.+)$/.exec(line.split(' | ')[2]!)!
      return {
        id: index + 1,
        postId,
        userId,
        body: body!,
        files: [],
        createTime: hoursAgo(120 - 5 * index),
        isPrimary: !body!.startsWith('@') && postId < 3,
        isTop: kind === '置顶',
        isLocked: kind === '禁用',
        roomId: userId > 30 ? 202 : 201,
      }
    }),
})
