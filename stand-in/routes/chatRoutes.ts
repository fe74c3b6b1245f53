/*
 * Keeps a user's chats and uploaded documents and answers questions as a stream. A completion
 * finds the chat, computes the whole answer, stores question and answer together, and only then
 * sends the answer in small pieces. Links are stored as paths and get the caller's origin on the
 * way out, both in the stream and when old messages are read. Chats and files are looked up by
 * user as well as by id or key, so one user can't reach another's.
 */
import type * as files from '../../src/ai-chat/api/files.ts'
import type { AiChatRequest, AiChatStreamChunk } from '../../src/ai-chat/api/sendMessage.ts'
import type * as sessions from '../../src/ai-chat/api/sessions.ts'
import { answerQuestion } from '../model/chatAnswers.ts'
import { now } from '../model/dates.ts'
import { ApiError, paged, type Call, type Routes } from '../route.ts'
import type { Chat } from '../seed/chats.ts'

/** What an endpoint's function of the assistant resolves with. */
type Result<F extends (...args: never[]) => unknown> = Awaited<ReturnType<F>>

/**
 * A chat of someone else gives the same error as one that doesn't exist.
 */
function findChat({ db, user }: Call, id: unknown) {
  const chat = db.chats.find(one => one.id === Number(id) && one.userId === user.id)
  if (!chat) throw new ApiError(400, '对话不存在')
  return chat
}

const describeChat = ({ id, name, createTime, lastActiveTime }: Chat) => ({
  id,
  name,
  createTime,
  lastActiveTime,
})

/** Where a document lies, under the name by which its user knows it. */
function nameDocument({ db, user }: Call, key: string) {
  // With a file record, the name is appended in encoded form: key k1 and name 'a b.pdf' give
  // /files/k1/a%20b.pdf. Without one, the path ends at the key.
  const file = db.chatFiles.find(({ fileKey, userId }) => fileKey === key && userId === user.id)
  return `/files/${key}${file ? `/${encodeURIComponent(file.name)}` : ''}`
}

/** Whole addresses, which the assistant turns into links. */
const completeLinks = ({ url }: Call, text: string) =>
  text.replace(/\/files\/\S+/g, path => url.origin + encodeURI(path))

/** Sends an answer line by line, in pieces that end wherever they like. */
function streamAnswer(chunks: AiChatStreamChunk[], pauseMs: number) {
  // The text is encoded before it is cut, so a slice may end inside a line or even inside a
  // multi-byte character. The receiver has to join the bytes and split at line breaks.
  const bytes = new TextEncoder().encode(chunks.map(chunk => `${JSON.stringify(chunk)}\n`).join(''))
  let start = 0
  const stream = new ReadableStream<Uint8Array>({
    // The stream calls this whenever it wants more, and each call sends one slice after the pause.
    // An empty answer closes at once.
    async pull(controller) {
      if (start >= bytes.length) return controller.close()
      await new Promise(resolve => setTimeout(resolve, pauseMs))
      // Arguments are evaluated left to right, so the old start is the lower bound: the first
      // slice is 0 to 97, the next 97 to 194. slice stops at the end by itself.
      controller.enqueue(bytes.slice(start, (start += 97)))
    },
  })
  return new Response(stream, { headers: { 'content-type': 'application/x-ndjson' } })
}

/** The service behind the AI assistant. */
export const chatRoutes: Routes = {
  'POST /session/create': ({ db, user, body }): Result<typeof sessions.createSession> => {
    const { name, modelConfigId } = body as Parameters<typeof sessions.createSession>[0]
    const chat: Chat = {
      id: ++db.lastId,
      userId: user.id,
      name,
      modelConfigId,
      createTime: now(),
      lastActiveTime: now(),
      messages: [],
    }
    db.chats.push(chat)
    return describeChat(chat)
  },
  'GET /session/list': ({ db, user, query }): Result<typeof sessions.getSessionList> => {
    const keyword = query.get('keyword') ?? ''
    // Chats without messages are hidden, so one that was created but never used doesn't show up.
    // The keyword is sought in the name and all messages; an empty one matches everything.
    const chats = db.chats
      .filter(({ userId, messages }) => userId === user.id && messages.length)
      .filter(({ name, messages }) =>
        [name, ...messages.map(({ content }) => content)].join().includes(keyword),
      )
      .sort((a, b) => b.lastActiveTime!.localeCompare(a.lastActiveTime!))
    return paged(chats.map(describeChat), query)
  },
  'GET /session/:id/messages': (call): Result<typeof sessions.getSessionMessages> =>
    findChat(call, call.params.id).messages.map(message => ({
      ...message,
      content: completeLinks(call, message.content),
      docList: message.docList?.map(path => new URL(path, call.url).href),
    })),
  'POST /session/delete/:id': call => {
    // findChat throws before splice runs, so an index of -1 can't remove the last chat.
    call.db.chats.splice(call.db.chats.indexOf(findChat(call, call.params.id)), 1)
  },
  'GET /model/config': ({ query }) => {
    if (query.get('name') !== 'reader-lookup') throw new ApiError(400, '没有这个模型配置')
    return { id: 0, modelId: 'demo' }
  },
  'GET /chat/files': ({ db, user, query }): Result<typeof files.getFileList> => {
    // filter returns a copy, so reverse puts the latest upload first without turning db.chatFiles
    // around.
    const own = db.chatFiles.filter(({ userId }) => userId === user.id).reverse()
    const [page, pageSize] = [Number(query.get('page') ?? 1), Number(query.get('pageSize') ?? 20)]
    return { items: paged(own, query).items, page, pageSize, total: own.length }
  },
  'POST /chat/upload': ({ db, user, body, url }): Result<typeof files.uploadFile> => {
    // The fields are read as text, hence the Number() for the size below.
    const { fileKey, fileName, fileExt, fileSize } = body as Record<string, string>
    const file = {
      id: ++db.lastId,
      userId: user.id,
      name: fileName!,
      ext: fileExt!,
      size: Number(fileSize),
      url: `${url.origin}/files/${fileKey}`,
      fileKey,
      createTime: now(),
    }
    db.chatFiles.push(file)
    return file
  },
  'POST /chat/delete/file/:id': ({ db, user, params }) => {
    const index = db.chatFiles.findIndex(({ id, userId }) => id === Number(params.id) && userId === user.id)
    // Needed before splice, which would take -1 as the last file in the list.
    if (index < 0) throw new ApiError(400, '文件不存在')
    db.chatFiles.splice(index, 1)
  },
  'POST /chat/completions': call => {
    const { sessionId, input, docList } = call.body as AiChatRequest
    const chat = findChat(call, sessionId)
    const answer = answerQuestion(input, docList.length > 0)
    // Must be read before the messages are pushed, because afterwards the chat is never empty.
    const isFirst = chat.messages.length === 0
    // The first question names the chat, cut to 12 characters; with only a document sent, '文档审校'
    // is used. A question containing the '[selected_text]' marker leaves the given name as it was.
    if (isFirst && !input.includes('[selected_text]')) chat.name = (input || '文档审校').slice(0, 12)
    const id = Date.now()
    // The answer is stored in full before streaming starts, so it is kept even if the reader stops
    // listening. Its id is one above the question's.
    chat.messages.push(
      { id, role: 'user', content: input, docList: docList.map(key => nameDocument(call, key)) },
      { id: id + 1, role: 'assistant', content: answer },
    )
    chat.lastActiveTime = now()
    // Cuts the answer into pieces of up to 12 characters: 30 give 12, 12 and 6. The s flag lets
    // the dot match line breaks, which would otherwise vanish; an empty answer matches nothing and
    // gives no pieces.
    const pieces = completeLinks(call, answer).match(/.{1,12}/gs) ?? []
    const chunks = pieces.map((text): AiChatStreamChunk => ({ content: [{ type: 'text', text }] }))
    // The name goes ahead of the text, in the first exchange only, so the client can show it at
    // once.
    if (isFirst) chunks.unshift({ sessionName: chat.name })
    return streamAnswer(chunks, 20)
  },
}
