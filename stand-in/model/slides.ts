/*
 * Makes a slide deck out of the article behind a courseware, with text pages and activities in
 * turn. listSlides builds the deck anew at each call, drawPage draws one slide of it, and
 * describeSlides gives image paths and links for them all. Both count pages from 1 and rely on
 * listSlides keeping the same order, or an image would not fit its link.
 */
import type { CoursewareSlide } from '../../src/service/api/courseware.ts'
import type { Db } from '../db.ts'
import { drawSlide } from '../drawings/drawSlide.ts'
import { ApiError } from '../route.ts'
import type { Courseware } from '../seed/lessons.ts'
import { findArticle } from './articles.ts'
import { toPlainText } from './toPlainText.ts'

interface Slide {
  title: string
  lines: string[]
  /** What the class does here: kind and id. */
  activity?: { type: string; id: string }
}

/** A vote belongs to its slide alone. */
export const SLIDE_VOTE = { id: 901, name: '这一节听懂了吗？', options: ['都懂了', '懂一半', '请再讲一遍'] }

const KINDS: Record<string, string> = {
  question: '随堂选择题',
  vote: '投票',
  post: '讨论',
  exam: '小测',
  code: '实训',
}

export function findCourseware(db: Db, id: unknown) {
  // Number lets an id that comes as text pass the strict comparison. A folder counts as not found.
  const courseware = db.coursewares.find(one => one.id === Number(id) && !one.isFolder)
  if (!courseware) throw new ApiError(400, '课件不存在')
  return courseware
}

/** What an article says, in short, with something to do for the class. */
function listSlides(db: Db, { name, articleId }: Courseware): Slide[] {
  const article = findArticle(db, articleId)
  // Takes the first sentence of each block and keeps it if it has 9 to 59 characters and no
  // backslash.
  const sentences = article.blocks
    .map(({ html }) => toPlainText(html).split('。')[0]!.trim())
    .filter(text => text.length > 8 && text.length < 60 && !text.includes('\\'))
  // Uses 18 sentences at most. Seven give pages of 3, 3 and 1, and the three empty pages are
  // filtered out.
  const pages = Array.from({ length: 6 }, (_, page) => ({
    title: article.name,
    lines: sentences.slice(page * 3, page * 3 + 3),
  })).filter(({ lines }) => lines.length)
  const chapter = article.name.split(/\s/)[0]
  // Without a question for the chapter the first one is taken, so db.questions must not be empty.
  // The same holds for db.posts below.
  const question = db.questions.find(one => one.chapter === chapter) ?? db.questions[0]!
  const post = db.posts.find(one => one.articleId === articleId) ?? db.posts[0]!
  const paper = article.resources.find(({ attributes }) => attributes.type === 'paper')?.attributes
  const activities = [
    { type: 'question', id: String(question.questionId) },
    { type: 'vote', id: String(SLIDE_VOTE.id) },
    { type: 'post', id: String(post.id) },
    ...(paper ? [{ type: 'exam', id: String(paper.resourceid) }] : []),
  ]
  return [
    { title: name, lines: [] },
    ...pages.flatMap((page, index) => {
      // Activities are matched to pages by index and surplus ones are dropped: two pages give
      // title, page, question, page, vote.
      const activity = activities[index]
      return activity ? [page, { title: KINDS[activity.type]!, lines: ['请在手机上作答'], activity }] : [page]
    }),
  ]
}

export const drawPage = (db: Db, courseware: Courseware, page: number) => {
  const slide = listSlides(db, courseware)[page - 1]
  if (!slide) throw new ApiError(404, '没有这一页')
  return drawSlide({ deck: courseware.name, ...slide, mark: slide.activity && '开始' })
}

/** The slides as phones get them. Links tell the activity and whether it is only looked at. */
export const describeSlides = (db: Db, courseware: Courseware, origin: string): CoursewareSlide[] =>
  listSlides(db, courseware).map(({ activity }, index) => {
    const link = activity && `${origin}/courseware/activity?type=${activity.type}&id=${activity.id}`
    return {
      imageUrl: `slides/${courseware.id}/${index + 1}.svg`,
      ...(link && { previewLink: `${link}&preview=true`, startLink: `${link}&preview=` }),
    }
  })
