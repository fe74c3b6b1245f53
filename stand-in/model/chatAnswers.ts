import { PROOFREAD } from '../seed/chats.ts'

/** What the assistant knows of the demo's books, by words of the question. */
const ANSWERS: [RegExp, string][] = [
  [
    /栈.*队列|队列.*栈/s,
    `差别只在“从哪一头取”：

- **栈**：后放的先取，像一摞盘子。
- **队列**：先到的先走，像食堂排队。

教材第三章的图画出了栈的取放过程，可以对照着看。`,
  ],
  [
    /栈|出栈|入栈|后进先出/,
    '**栈**只在一端插入和删除，所以最后放进去的元素最先出来。浏览器的“后退”就是这样工作的。',
  ],
  [/队列|先进先出/, '**队列**在一端插入、在另一端删除，先来的先走。打印任务就是按这个次序处理的。'],
  [
    /链表|指针/,
    `插入结点时要**先连后断**：

\`\`\`c
s->next = p->next;
p->next = s;
\`\`\`

次序反过来，后半条链就找不回来了。`,
  ],
  [/二叉树|完全二叉树|堆/, '完全二叉树可以存在数组里：下标为 `i` 的结点，左右孩子在 `2i` 和 `2i+1`。'],
  [/折半|查找/, '折半查找每次排除一半，因此一百万个有序的数据最多比较20次。前提是**数据有序**。'],
  [/复杂度|时间/, '时间复杂度说的是数据变多时运行时间怎样增长，与机器快慢无关。'],
]

/** The passage that a reader has selected, if the question is about one. */
const readSelection = (question: string) =>
  /\[selected_text\](.*?)\[\/selected_text\]/is.exec(question)?.[1]!.trim()

export function answerQuestion(question: string, hasDocuments: boolean) {
  if (hasDocuments) return PROOFREAD
  const selection = readSelection(question)
  const [, known] = ANSWERS.find(([words]) => words.test(selection ?? question)) ?? []
  if (selection)
    return `“${selection}”\n\n${known ?? '这里按字面理解即可，结合上下文，它概括了前面一段的意思。'}`
  return known ?? '这个问题教材里没有直接讲到。可以换个说法，或者告诉我您在读哪一节。'
}
