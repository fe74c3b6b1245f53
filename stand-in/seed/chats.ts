/*
 * Builds the starting conversations with the assistant and the record of a file sent in one of
 * them. Each call of the seed function makes new objects and takes the times afresh, so changes to
 * one result don't reach the next.
 */
import type { AiChatFile } from '../../src/ai-chat/api/files.ts'
import type { AiChatMessage, AiChatSession } from '../../src/ai-chat/api/sessions.ts'
import { hoursAgo } from '../model/dates.ts'

/** A conversation with the AI assistant. */
export interface Chat extends AiChatSession {
  userId: number
  /** Which assistant it talks to: that of a book, or "0", which explains selections. */
  modelConfigId?: string
  messages: AiChatMessage[]
}

/**
 * Chat 1's docList and the file record's url share this address; fileKey repeats its path without
 * "/files/" and must change with it.
 */
const DRAFT = '/files/doc/第三章讲义_初稿.docx'

export const PROOFREAD = `已通读全文，共修改1处：把“对列”改为“队列”。
添加评论版：/files/doc/第三章讲义_批注.docx
最终版：/files/doc/第三章讲义_定稿.docx`

/**
 * Message ids are id * 100 + index: chat 2 gets 200 and 201, and a 101st message would take chat
 * 3's first id. A message's own id wins, being spread last.
 */
const makeChat = (
  id: number,
  userId: number,
  name: string,
  hours: number,
  messages: AiChatMessage[],
): Chat => ({
  id,
  userId,
  name,
  createTime: hoursAgo(hours),
  lastActiveTime: hoursAgo(hours),
  messages: messages.map((message, index) => ({ id: id * 100 + index, ...message })),
})

export const seedChats = () => ({
  chats: [
    makeChat(1, 7, '第三章讲义审校', 3, [
      { role: 'user', content: '请检查术语是否前后一致，并改正错别字。', docList: [DRAFT] },
      { role: 'assistant', content: PROOFREAD },
    ]),
    makeChat(2, 7, '课程标准格式统一', 30, [
      { role: 'user', content: '课程标准里的标题层级应该怎样编号？' },
      { role: 'assistant', content: '一般用“1”“1.1”“1.1.1”三级，同一级的写法全文一致，标题末尾不加标点。' },
    ]),
    makeChat(3, 5, '实验报告润色', 52, [
      { role: 'user', content: '“程序跑得飞快”在实验报告里怎么写更合适？' },
      { role: 'assistant', content: '可以写成“程序的运行时间明显缩短”，并给出前后两次的具体用时。' },
    ]),
  ],
  chatFiles: [
    {
      id: 1,
      userId: 7,
      name: '第三章讲义（初稿）.docx',
      ext: 'docx',
      size: 1126,
      url: DRAFT,
      fileKey: 'doc/第三章讲义_初稿.docx',
      createTime: hoursAgo(3),
    },
  ] as (AiChatFile & { userId: number })[],
})
