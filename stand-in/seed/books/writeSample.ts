import type { Book } from '../bookstore.ts'

/** What can be read of a book without texts of its own: its preface and some advice, as two chapters' sources. */
export function writeSample(
  { name, author, publishDate }: Book,
  press: string,
  [layer, , subject]: string[],
) {
  const authors = author.split('\u3000')
  const [year, month] = publishDate.split('-').map(Number)
  const preface = `
# 前言

《${name}》是为${layer}院校${subject}编写的数字教材，由${authors.join('、')}主编，${press}于${year}年${month}月出版。

## 编写思路

本书从真实的任务出发：先看一件事在现场是怎么做的，再弄清它为什么这样做，最后自己动手做一遍。书中的概念都在用到它的那一步讲解，读到哪里，就能练到哪里。

每章分为“任务”“知识”“实践”“检查”四个部分。时间紧的读者可以先读任务和实践，遇到不明白的地方再回到知识部分查阅。

## 致谢

感谢参与试用的各院校师生。他们提出了大量意见，书中的一些例子直接来自课堂。如有疏漏，欢迎选中文字后点“纠错”告诉我们。

> ${authors.at(-1)}
> ${year}年${month}月
`
  const advice = `
# 使用建议

这是《${name}》的试读本，正文随课程开通后陆续开放。下面几条建议来自试用过本书的老师和同学。

## 给同学

- 第一次读不必求全，先弄清每章要解决什么问题
- 选中重要的句子画线，用自己的话写一条笔记，比反复抄写更有效
- 做完实践再看“检查”部分，对照着找出自己漏掉的步骤

## 给老师

表1-1\u3000参考学时

| 安排 | 理论 | 实践 |
|---|---|---|
| 每周4学时 | 32 | 32 |
| 每周3学时 | 24 | 24 |
| 集中实训一周 | 6 | 24 |

> 提示
> 在课堂上布置任务后，同学们的完成情况会随时出现在班级的学习报告里。
`
  return [preface, advice]
}
