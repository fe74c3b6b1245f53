/*
 * Builds the route table that the router is created with. Small helpers turn a path, a screen name
 * and a title into a record, the records are grouped into lists, and the final table hangs most
 * lists below a layout or a book's frame. Names, paths and meta are read elsewhere: the guards
 * compare route names, test paths for words such as "reader" or "classroom", and take the title
 * and the need for a user from meta, while the router reads scrollToTop. Renaming a route or its
 * path therefore can change how the guards treat it.
 */
import type { RouteMeta, RouteRecordRaw } from 'vue-router'
import { screens } from '../areas'

/**
 * Adds to the type that vue-router declares, so guards and screens read these fields with their
 * types. All are optional, as layout records carry no meta.
 */
declare module 'vue-router' {
  interface RouteMeta {
    /** Stem of the document's title. */
    title?: string
    /** The reader's tab, which its header and cards go by; elsewhere the route's name. */
    activeName?: string
    /**
     * Counts only when there is no saved place to return to. The router looks through all matched
     * records, so one on a parent would do; without it the page keeps the scroll position it has.
     */
    scrollToTop?: boolean
    /**
     * vue-router merges the meta of parents into that of their children, so setting it once on a
     * parent covers each page below.
     */
    requireAuth?: boolean
    /** Set for one navigation: the user came from a notice. */
    fromMessages?: boolean
  }
}

/**
 * Ties route names to the keys of the screens: a name without a screen doesn't compile.
 */
type ScreenName = keyof typeof screens

/**
 * With props set, the path's parameters reach the component as props, those of the parent's path
 * included; otherwise the screen has to read them from the route. An empty title makes the guard
 * leave the tab's name alone.
 */
const screen = (
  path: string,
  name: ScreenName,
  title: string,
  meta: RouteMeta,
  props = false,
): RouteRecordRaw => ({
  path,
  name,
  component: screens[name],
  meta: { title, ...meta },
  props,
})
/**
 * Here activeName is simply the route's name; screens that share a tab or highlight another entry
 * call screen directly.
 */
const page = (path: string, name: ScreenName, title: string) =>
  screen(path, name, title, { activeName: name, scrollToTop: true })
/** For signed-in users. */
const userPage = (path: string, name: ScreenName, title: string) =>
  screen(path, name, title, { activeName: name, scrollToTop: true, requireAuth: true })

/**
 * These paths start with a slash, so they aren't appended to the parent's, yet the pages still
 * show inside its layout.
 */
const storePages = [
  page('/index', 'Index', '首页'),
  page('/press/:pressId', 'Press', '出版社专区'),
  screen('/page/:name', 'PageArticle', '', { scrollToTop: true }),
  screen('/home/group/:groupId', 'HomeGroupBooks', '栏目教材', { activeName: 'VizuDive', scrollToTop: true }),
]

/**
 * Certification asks for no user here because routeAuthGuard handles its scanned addresses itself.
 * Shelf has no component: the guard either stops it or leads to TeacherBook or MyBooks, so it is
 * never shown.
 */
const personalPages = [
  userPage('/code', 'Code', '数字教材'),
  screen('/organization', 'Organization', '合作院校', { scrollToTop: true }),
  screen('/organization/details/:orgId', 'OrganizationDetails', '合作院校详情', { scrollToTop: true }),
  userPage('/applybook/:bookId', 'ApplyBook', '教师申请'),
  page('/personal/certification', 'Certification', '教师认证'),
  // the guard sends everybody on to their own shelf
  { path: '/shelf', name: 'Shelf', meta: { title: '我的书架', requireAuth: true }, children: [] },
  page('/personal', 'PersonalCenter', '个人中心'),
  userPage('/account/verifyOldPhone', 'AccountVerifyOldPhone', '修改手机号'),
  userPage('/account/changePhone', 'AccountChangePhone', '更换手机号'),
  userPage('/admin', 'Admin', '后台管理'),
  userPage('/admin/teacherCert', 'AdminCert', '教师认证审核'),
  userPage('/admin/teacherCert/:id', 'AdminCertDetail', '教师认证审核'),
  userPage('/admin/revision', 'AdminRev', '修订审核'),
  userPage('/admin/revision/:id', 'AdminRevDetail', '修订审核'),
  userPage('/admin/lectureNotes', 'AdminNote', '校本讲义审核'),
  userPage('/admin/lectureNotes/:id', 'AdminNoteDetail', '校本讲义审核'),
  userPage('/admin/publishReview', 'AdminPublishReview', '本社教材审核'),
  userPage('/admin/publishReview/:id', 'AdminPublishReviewDetail', '本社教材审核'),
  userPage('/personal/baseinfo', 'BasicInfo', '基本信息'),
  userPage('/personal/editbaseinfo', 'EditBasicInfo', '基本信息'),
  userPage('/personal/changePassword', 'ChangePassword', '修改密码'),
  userPage('/personal/myreport', 'MyReport', '学习报告'),
  userPage('/personal/studyreport', 'StudyReport', '学习报告'),
  userPage('/personal/teacherbook', 'TeacherBook', '教师用书'),
  userPage('/personal/assistantbook', 'AssistantBook', '助教用书'),
  userPage('/personal/myapplied', 'MyApplied', '申请历史'),
  userPage('/personal/mybooks', 'MyBooks', '我的书架'),
  userPage('/personal/myfavbooks', 'MyFavBooks', '收藏点赞'),
  userPage('/personal/myroom/:bookId', 'MyRoom', '班级管理'),
  userPage('/personal/myroomdetails/:bookId/:semesterId/:active?', 'MyRoomDetails', '班级课堂'),
  userPage('/room/roomdetails/:roomid/:num', 'RoomDetails', '班级详情'),
  userPage('/room/roomreport/:roomid', 'RoomReport', '班级学情'),
  userPage('/room/studentreport/:roomid/:studentid', 'StudentReport', '学生学习报告'),
  userPage('/personal/mynotification', 'MyNotification', '我的消息'),
  userPage('/personal/classnotification/:bookId/:roomId', 'ClassNotification', '我的消息'),
  userPage('/personal/myerrata', 'MyErrata', '我的纠错'),
  page('/tenantlist', 'TenantList', '学院列表'),
  page('/about', 'About', '关于数字教材'),
  page('/agreement', 'Agreement', '用户协议'),
  page('/closeAccount', 'CloseAccount', '注销账户'),
  page('/setting', 'Setting', '账户设置'),
  page('/personal/helpCenter', 'HelpCenter', '帮助中心'),
  userPage('/personal/feedback', 'Feedback', '意见反馈'),
]

/**
 * These stand at the top level of the table, without a layout around them. Those that lack
 * requireAuth open for users who aren't signed in, as far as the guard goes.
 */
const classroomPages = [
  screen('/previewppt/:id', 'PreviewPPT', 'PPT', { scrollToTop: true }, true),
  screen('/classppt/:id', 'ClassPPT', 'Classroom', { scrollToTop: true }, true),
  screen('/class/list/:id', 'ClassroomList', 'ClassroomList', { scrollToTop: true }, true),
  screen('/report/list/:id', 'ReportList', 'ReportList', { scrollToTop: true }, true),
  screen('/class/report/:id', 'ClassroomReport', 'ClassroomReport', { scrollToTop: true }, true),
  screen('/rollcall', 'Rollcall', '点名', { scrollToTop: true, requireAuth: true }),
  screen('/attendance', 'Attendance', '签到', { scrollToTop: true }),
  screen('/attendance/detail', 'AttendanceDetail', '签到详情', {}, true),
  screen('/activityrecord', 'ActivityRecord', '活动记录', { scrollToTop: true, requireAuth: true }),
  screen('/Groups', 'Groups', '新建分组任务', { scrollToTop: true, requireAuth: true }),
  screen('/group/detail/:id', 'GroupTaskDetail', '分组任务详情', { scrollToTop: true, requireAuth: true }),
  screen('/classquiz', 'ClassQuiz', '随堂测', { scrollToTop: true, requireAuth: true }),
  screen('/teachingvote', 'TeachingVote', '投票', { scrollToTop: true, requireAuth: true }),
]

/**
 * Each part is optional and they fill from left to right, so a tab can only follow an anchor.
 * Below /reader/12, "read/34/p5" gives articleId "34" and anchor "p5"; in "read/p5" the first part
 * isn't a number, so articleId stays empty and "p5" is the anchor.
 */
const READ_PATH = 'read/:articleId(\\d+)?/:anchor?/:tab?/:notetab?/:pagenum?'
/**
 * Relative paths, appended to /reader/ and the book's number. The words "classroom", "classreport"
 * and "activelist" in them are what readRouteCounter knows class tabs by, and moves to or from
 * those aren't counted.
 */
const readerTabs = [
  screen(READ_PATH, 'ReaderRead', '学习', { activeName: 'Read' }, true),
  screen('resource', 'ReaderResource', '资源', { activeName: 'Resource' }, true),
  screen('work', 'ReaderWork', '作业', { activeName: 'Work' }, true),
  screen('code', 'ReaderCode', '实训', { activeName: 'Code' }, true),
  screen('discuss', 'ReaderPost', '讨论', { activeName: 'Post' }, true),
  screen('exam', 'ReaderExam', '考试', { activeName: 'Exam' }, true),
  screen('notebook', 'ReaderNotebook', '笔记', { activeName: 'Notebook' }),
  screen('bookreport/:active?', 'ReaderReport', '学习报告', { activeName: 'Report' }),
  screen('classroom', 'ReaderClassRoom', '课堂', { activeName: 'ClassRoom' }),
  screen('classreport/:classroomId?', 'ReaderClassReport', '课堂报告', { activeName: 'ClassReport' }),
  screen('activelist/:activeTitle?/:classroomId?', 'ReaderActiveList', '活动列表', {
    activeName: 'ActiveList',
  }),
]

/**
 * The need for a user comes from the parent record. Where a tab exists in the reader too, an equal
 * activeName lets fromMessagesGuard keep its mark when the address changes from one to the other:
 * ReaderPost and PreparePost are both "Post".
 */
const prepareTabs = [
  screen(READ_PATH, 'PrepareRead', '学习', {}, true),
  screen('resource', 'PrepareResource', '资源', { activeName: 'Resource' }, true),
  screen('work', 'PrepareWork', '作业', { activeName: 'Work' }, true),
  screen('code', 'PrepareCode', '实训', { activeName: 'Code' }, true),
  screen('discuss', 'PreparePost', '讨论', { activeName: 'Post' }, true),
  screen('exam', 'PrepareExam', '考试', { activeName: 'Exam' }, true),
  screen('notebook', 'PrepareNotebook', '笔记', { activeName: 'Notebook' }, true),
  screen('roomreport/:active?', 'PrepareReport', '学习报告', { activeName: 'Report' }, true),
]

/** Every address of the application. Areas hand in the screens by route name. */
export const routes: RouteRecordRaw[] = [
  {
    path: '/',
    component: screens.MainLayout,
    redirect: '/index',
    children: storePages,
  },
  screen('/vizudive', 'VizuDive', '数字教材', { activeName: 'VizuDive' }),
  {
    path: '/vizuDive/details/:bookId',
    component: screens.DetailLayout,
    children: [page('', 'BookDetail', '教材详情')],
  },
  { path: '/', component: () => import('../layout/SecLayout.vue'), children: personalPages },
  ...classroomPages,
  {
    path: '/reader/:bookId(\\d+)',
    name: 'Reader',
    component: screens.Reader,
    redirect: { name: 'ReaderRead' },
    children: readerTabs,
  },
  {
    path: '/prepare/:bookId(\\d+)',
    name: 'Prepare',
    component: screens.Prepare,
    redirect: { name: 'PrepareRead' },
    meta: { requireAuth: true },
    props: true,
    children: prepareTabs,
  },
  { path: '/:catchAll(.*)*', redirect: '/' },
]
