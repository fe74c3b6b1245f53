/*
 * Makes the two lists of notifications that users start with: general ones, and those that belong
 * to a course. Each list joins a few records written out in full with others read from a compact
 * table, one line per record. `readLines` cuts the tables into columns, and the two list functions
 * add ids, owners and times. The links and ids inside point at records of other seeds, so they
 * have to change together.
 */
import type { CourseNotificationRecord, NotificationRecord } from '../../src/service/api/notifications.ts'

type Own<T> = T & { userId: number }

/**
 * Gives UTC with a final "Z", the form of `toISOString`.
 */
const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString()
/**
 * Spread into those notifications that concern this book; the others go without all three fields.
 */
const book = { bookId: 12, bookName: '数据结构与算法基础', bookCoverKey: 'cover/12.svg' }

/** Hours ago | kind | who | what he did | message | where the discussion is. Those that begin with "*" were read. */
const messages = `
7 | 回复讨论 | 王老师 | 回复了你的讨论 | 问得好。普通数据不必管它，密码、密钥一类的敏感数据应当在出栈后立即清零。 | /room/201/post/3/reply/19
26 | 回复讨论at | 周晓晴 | 在讨论中提到了你 | @林小满 ：塑料椅子这个例子太形象了，我一下就记住了。 | /room/201/post/2/reply/8
51 | *发表讨论at | 王老师 | 发表讨论时提到了你 | @林小满 请在课上讲讲你的选择。 | /room/201/post/1
52 | *发表讨论 | 王老师 | 发表了讨论 | 做一个“班级点名册”，你会用顺序表还是单链表？ | /room/201/post/1
75 | *资源审核通知 | 赵编辑 | 审核了你推荐的资源 | 你推荐的“栈的动画演示”已通过审核。
98 | 申请开通 | Zentova云教材 | 发送了一条消息 | 《操作系统原理与实践》的试读申请已收到，开通后会在这里通知你。`

/** Hours ago | kind | name | what else the message holds. They are for lin, unless they say whose they are. */
const courseMessages = `
2 | 教学签到 | 签到 | {"type": "attendance", "teachingActivityId": 500}
4 | 任务提醒 | 3.2课后练习 | {"type": 2, "action": "任务提醒", "content": "作业", "taskId": 123202, "articleId": 1232, "blockId": "b1ygb"}
9 | 打回重做 | 反转单链表 | {"type": 3, "taskId": 122201}
22 | 分组任务 | 为校园食堂设计排队系统 | {"type": "teamtask", "teachingActivityId": 509}
23 | 补考通知 | 第一次小测（补考） | {"type": 4, "articleId": 1212, "userId": 30}
27 | *随堂测 | 循环队列能放几个元素 | {"type": "question", "teachingActivityId": 508}
29 | *分组任务提醒 | 为校园食堂设计排队系统 | {"type": "teamtask", "teachingActivityId": 509}
48 | *课堂活动 | 可能的出栈次序 | {"type": 10, "activityId": 705}
5 | *分组任务 | 分组练习：二叉树 | {"type": "teamtask", "teachingActivityId": 515}
50 | *分组任务 | 用栈模拟浏览器的前进与后退 | {"type": "teamtask", "teachingActivityId": 513}
319 | *分组任务 | 整理第二章的易错题 | {"type": "teamtask", "teachingActivityId": 514}
72 | *分组任务打回重做 | 分组画出栈与队列的应用 | {"type": "teamtask", "teachingActivityId": 505}
90 | *任务提醒 | 阅读：后进先出，时间复杂度是<span class="math-tex">\\(O(n)\\)</span> | {"type": 0, "action": "任务提醒", "content": "内容阅读", "taskId": 123150, "articleId": 1231, "blockId": "intro"}`

/**
 * Columns are parted by a bar with a blank on either side, so a message must not contain that
 * sequence, or the rest of it slips into the next column.
 */
const readLines = (text: string) =>
  text
    .trim()
    .split('\n')
    .map(line => line.split(' | '))

/**
 * A line without a link, such as the one from 75 hours ago, yields neither `url` nor the book's
 * fields. The star serves only as the mark for read: “*发表讨论” becomes the type “发表讨论” with `isRead`
 * true. The number 19 in the first link is the place of that reply among the lines in
 * `seedDiscussions`.
 */
const listMessages = () =>
  readLines(messages).map(([hours, kind, senderNickName, action, content, url], index) => ({
    id: 11 + index,
    userId: 5,
    notificationType: kind!.replace('*', ''),
    isRead: kind!.startsWith('*'),
    publishDate: hoursAgo(Number(hours)),
    senderNickName: senderNickName!,
    action: action!,
    content: content!,
    ...(url && { url, ...book }),
  }))

/**
 * The JSON is spread last, so it can replace any default above it: the line about the resit
 * carries `"userId": 30` and thus goes to that user instead of 5, and the reminders fill in
 * `action` and `content`. `type` has no default, so each line must bring one; the cast doesn't
 * check that. A line with broken JSON makes the whole seed throw.
 */
const listCourseMessages = () =>
  readLines(courseMessages).map(([hours, kind, name, more], index) => ({
    id: 111 + index,
    userId: 5,
    bookId: 12,
    roomId: 201,
    notificationType: kind!.replace('*', ''),
    status: kind!.startsWith('*') ? ('read' as const) : ('unread' as const),
    publishDate: hoursAgo(Number(hours)),
    name: name!,
    action: '',
    content: '',
    ...(JSON.parse(more!) as Pick<CourseNotificationRecord, 'type'>),
  }))

/** Ids are unique in both lists together: one request deletes either kind. */
export function seedNotifications() {
  // The list isn't in order of time: the written-out records come first, whatever their age.
  // Numbers 4 and 2 tell one story from both sides: user 7 gets the correction 30 hours ago, and
  // user 5 hears 28 hours ago that it was accepted.
  const notifications: Own<NotificationRecord>[] = [
    {
      id: 1,
      userId: 5,
      notificationType: '系统通知',
      isRead: false,
      publishDate: hoursAgo(3),
      action: '发布了新的教材内容',
      senderNickName: '启明出版社',
      ...book,
      content: '《数据结构与算法基础》更新了“图的遍历”一章的动画演示。',
    },
    {
      id: 2,
      userId: 5,
      notificationType: '处理纠错',
      isRead: false,
      publishDate: hoursAgo(28),
      action: '接受了您的纠错',
      senderNickName: '赵编辑',
      ...book,
      content: '感谢指正，循环条件中的“<=”已改为“<”。',
    },
    {
      id: 3,
      userId: 5,
      notificationType: '系统通知',
      isRead: true,
      publishDate: hoursAgo(24 * 9),
      action: '发送了一条消息',
      senderNickName: 'Zentova云教材',
      content: '欢迎使用云教材！在“帮助中心”可以找到阅读、笔记和做题的使用说明。',
    },
    {
      id: 4,
      userId: 7,
      notificationType: '提交纠错',
      isRead: false,
      publishDate: hoursAgo(30),
      action: '提交了纠错',
      senderNickName: '林小满',
      ...book,
      content: '循环条件写成了“<=”，会多执行一次。',
    },
    ...listMessages(),
  ]
  // The first two announce the published notices 1 and 2 of `seedNotices`, with the same names and
  // times, 5 hours and 6 days ago. Keep both places in step. Notices 3 and 4 aren't published, so
  // nothing announces them.
  const courseNotifications: (Own<CourseNotificationRecord> & { bookId: number })[] = [
    {
      id: 101,
      userId: 5,
      bookId: 12,
      roomId: 201,
      status: 'unread',
      publishDate: hoursAgo(5),
      type: 12,
      notificationType: '班级通知',
      action: '',
      content: '',
      roomNotificationId: 1,
      name: '下周三实验课改在3号机房',
    },
    {
      id: 102,
      userId: 5,
      bookId: 12,
      roomId: 201,
      status: 'read',
      publishDate: hoursAgo(24 * 6),
      type: 12,
      notificationType: '班级通知',
      action: '',
      content: '',
      roomNotificationId: 2,
      name: '第一次作业讲评安排',
    },
    ...listCourseMessages(),
  ]
  // General ids are 1 to 4 and 11 to 16, course ids 101, 102 and 111 to 123. The gaps leave room
  // to add lines, but a 91st line in `messages` would get 101 and clash.
  return { notifications, courseNotifications }
}
