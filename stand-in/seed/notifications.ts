import type { CourseNotificationRecord, NotificationRecord } from '../../src/service/api/notifications.ts'

type Own<T> = T & { userId: number }

const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString()
const book = { bookId: 12, bookName: '数据结构与算法基础', bookCoverKey: 'cover/12.svg' }

/** Ids are unique in both lists together: one request deletes either kind. */
export function seedNotifications() {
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
  ]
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
  ]
  return { notifications, courseNotifications }
}
