/*
 * Makes the notices that classes 201 and 202 start with, covering the states a notice can be in
 * here: published, draft and timed. Times are counted from the moment of the call, so the timed
 * one is still ahead whenever the data is made.
 */
import type { RoomNotice } from '../../src/service/api/semesters.ts'
import { hoursAgo } from '../model/dates.ts'

/** A notice as it is kept: with its attachments' ids in `files`, its classes in `roomIds`. */
export type StoredNotice = Required<Pick<RoomNotice, 'roomIds' | 'notificationMethod'>> &
  Omit<RoomNotice, 'rooms'> & { isTimed: boolean; createTime: string }

/**
 * In this template a backslash for the formula must be doubled, while `$` is plain text unless `{`
 * follows. The tree's description is encoded because its colon, blanks and commas become part of
 * the image's path.
 */
const plan = `
<p>各位同学：</p>
<p>下周三的实验课改在<strong>3号机房</strong>，时间不变。请自带上次实验的代码。</p>
<table><tbody><tr><th>小组</th><th>机位</th></tr><tr><td>1至4组</td><td>A01—A16</td></tr><tr><td>5至8组</td><td>B01—B16</td></tr></tbody></table>
<p>实验前先想一想：对 <span class="math-tex math-inline" data-latex="$n$">$n$</span> 个元素，最多要比较 <span class="math-tex math-inline" data-latex="$\\frac{n(n-1)}{2}$">$\\frac{n(n-1)}{2}$</span> 次，为什么？</p>
<p><img src="/files/figure/${encodeURIComponent('tree: 45(20(12,30),67(53,80))')}.svg" alt="二叉树"></p>`

export function seedNotices() {
  const notificationMethod = ['站内消息']
  const roster = { id: 1, fileKey: 'data/roster.csv', name: '点名册.csv', fileExt: '.csv', fileSize: 171 }
  // The notices share these arrays, so give a notice a new list instead of pushing to the old one.
  // The spread comes first in each notice, which lets the first one put `roster` in place of the
  // empty `files`.
  const common = { notificationMethod, files: [], isTimed: false }
  // The draft, 3, has no `publishTime`. Notice 4 is unpublished too, but `isTimed` with
  // `hoursAgo(-40)` sets its time 40 hours ahead.
  const notices: StoredNotice[] = [
    {
      ...common,
      id: 1,
      name: '下周三实验课改在3号机房',
      body: plan,
      roomIds: [201],
      files: [roster],
      isPublished: true,
      createTime: hoursAgo(6),
      publishTime: hoursAgo(5),
    },
    {
      ...common,
      id: 2,
      name: '第一次作业讲评安排',
      body: '<p>第一次作业已经批完，周五第3节课集中讲评。请先看自己的批注。</p>',
      roomIds: [201, 202],
      isPublished: true,
      createTime: hoursAgo(24 * 6),
      publishTime: hoursAgo(24 * 6),
    },
    {
      ...common,
      id: 3,
      name: '期中复习要点',
      body: '<p>线性表、栈与队列、树的遍历。</p>',
      roomIds: [201],
      isPublished: false,
      createTime: hoursAgo(20),
    },
    {
      ...common,
      id: 4,
      name: '单元测验安排',
      body: '<p>测验共20题，限时45分钟，请提前10分钟进入。</p>',
      roomIds: [201, 202],
      isPublished: false,
      isTimed: true,
      createTime: hoursAgo(2),
      publishTime: hoursAgo(-40),
    },
  ]
  return { notices }
}
