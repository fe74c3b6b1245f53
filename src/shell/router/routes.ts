import type { RouteRecordRaw } from 'vue-router'
import { screens } from '../areas'
import MainLayout from '../layout/MainLayout.vue'
import NotBuilt from '@/ui/NotBuilt.vue'

declare module 'vue-router' {
  interface RouteMeta {
    /** Stem of the document's title. */
    title?: string
    /** The reader's tab, which its header and cards go by; elsewhere the route's name. */
    activeName?: string
    scrollToTop?: boolean
    requireAuth?: boolean
    /** Set for one navigation: the user came from a notice. */
    fromMessages?: boolean
  }
}

const screen = (path: string, name: string, meta: RouteRecordRaw['meta'], props = false): RouteRecordRaw => ({
  path,
  name,
  component: screens[name] ?? NotBuilt,
  meta,
  props,
})

const storePages = [
  screen('/index', 'Index', { title: '首页', activeName: 'Index', scrollToTop: true }),
  screen('/press/:pressId', 'Press', { title: '出版社专区', activeName: 'Press', scrollToTop: true }),
  screen('/page/:name', 'PageArticle', { scrollToTop: true }),
  screen('/home/group/:groupId', 'HomeGroupBooks', {
    title: '栏目教材',
    activeName: 'VizuDive',
    scrollToTop: true,
  }),
]

const personalPages = [
  screen('/code', 'Code', { title: '数字教材', activeName: 'Code', scrollToTop: true, requireAuth: true }),
  screen('/organization', 'Organization', { title: '合作院校', scrollToTop: true }),
  screen('/organization/details/:orgId', 'OrganizationDetails', { title: '合作院校详情', scrollToTop: true }),
  screen('/applybook/:bookId', 'ApplyBook', {
    title: '教师申请',
    activeName: 'ApplyBook',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/certification', 'Certification', {
    title: '教师认证',
    activeName: 'Certification',
    scrollToTop: true,
  }),
  screen('/shelf', 'Shelf', { title: '我的书架', scrollToTop: true, requireAuth: true }),
  screen('/personal', 'PersonalCenter', {
    title: '个人中心',
    activeName: 'PersonalCenter',
    scrollToTop: true,
  }),
  screen('/account/verifyOldPhone', 'AccountVerifyOldPhone', {
    title: '修改手机号',
    activeName: 'AccountVerifyOldPhone',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/account/changePhone', 'AccountChangePhone', {
    title: '更换手机号',
    activeName: 'AccountChangePhone',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/admin', 'Admin', { title: '后台管理', activeName: 'Admin', scrollToTop: true, requireAuth: true }),
  screen('/admin/teacherCert', 'AdminCert', {
    title: '教师认证审核',
    activeName: 'AdminCert',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/admin/teacherCert/:id', 'AdminCertDetail', {
    title: '教师认证审核',
    activeName: 'AdminCertDetail',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/admin/revision', 'AdminRev', {
    title: '修订审核',
    activeName: 'AdminRev',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/admin/revision/:id', 'AdminRevDetail', {
    title: '修订审核',
    activeName: 'AdminRevDetail',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/admin/lectureNotes', 'AdminNote', {
    title: '校本讲义审核',
    activeName: 'AdminNote',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/admin/lectureNotes/:id', 'AdminNoteDetail', {
    title: '校本讲义审核',
    activeName: 'AdminNoteDetail',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/admin/publishReview', 'AdminPublishReview', {
    title: '本社教材审核',
    activeName: 'AdminPublishReview',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/admin/publishReview/:id', 'AdminPublishReviewDetail', {
    title: '本社教材审核',
    activeName: 'AdminPublishReviewDetail',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/baseinfo', 'BasicInfo', {
    title: '基本信息',
    activeName: 'BasicInfo',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/editbaseinfo', 'EditBasicInfo', {
    title: '基本信息',
    activeName: 'EditBasicInfo',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/changePassword', 'ChangePassword', {
    title: '修改密码',
    activeName: 'ChangePassword',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/myreport', 'MyReport', {
    title: '学习报告',
    activeName: 'MyReport',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/studyreport', 'StudyReport', {
    title: '学习报告',
    activeName: 'StudyReport',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/teacherbook', 'TeacherBook', {
    title: '教师用书',
    activeName: 'TeacherBook',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/assistantbook', 'AssistantBook', {
    title: '助教用书',
    activeName: 'AssistantBook',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/myapplied', 'MyApplied', {
    title: '申请历史',
    activeName: 'MyApplied',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/mybooks', 'MyBooks', {
    title: '我的书架',
    activeName: 'MyBooks',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/myfavbooks', 'MyFavBooks', {
    title: '收藏点赞',
    activeName: 'MyFavBooks',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/myroom/:bookId', 'MyRoom', {
    title: '班级管理',
    activeName: 'MyRoom',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/myroomdetails/:bookId/:semesterId/:active?', 'MyRoomDetails', {
    title: '班级课堂',
    activeName: 'MyRoomDetails',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/room/roomdetails/:roomid/:num', 'RoomDetails', {
    title: '班级详情',
    activeName: 'RoomDetails',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/room/roomreport/:roomid', 'RoomReport', {
    title: '班级学情',
    activeName: 'RoomReport',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/room/studentreport/:roomid/:studentid', 'StudentReport', {
    title: '学生学习报告',
    activeName: 'StudentReport',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/mynotification', 'MyNotification', {
    title: '我的消息',
    activeName: 'MyNotification',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/classnotification/:bookId/:roomId', 'ClassNotification', {
    title: '我的消息',
    activeName: 'ClassNotification',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/personal/myerrata', 'MyErrata', {
    title: '我的纠错',
    activeName: 'MyErrata',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/tenantlist', 'TenantList', { title: '学院列表', activeName: 'TenantList', scrollToTop: true }),
  screen('/about', 'About', { title: '关于数字教材', activeName: 'About', scrollToTop: true }),
  screen('/agreement', 'Agreement', { title: '用户协议', activeName: 'Agreement', scrollToTop: true }),
  screen('/closeAccount', 'CloseAccount', {
    title: '注销账户',
    activeName: 'CloseAccount',
    scrollToTop: true,
  }),
  screen('/setting', 'Setting', { title: '账户设置', activeName: 'Setting', scrollToTop: true }),
  screen('/personal/helpCenter', 'HelpCenter', {
    title: '帮助中心',
    activeName: 'HelpCenter',
    scrollToTop: true,
  }),
  screen('/personal/feedback', 'Feedback', {
    title: '意见反馈',
    activeName: 'Feedback',
    scrollToTop: true,
    requireAuth: true,
  }),
]

const classroomPages = [
  screen('/previewppt/:id', 'PreviewPPT', { title: 'PPT', scrollToTop: true }, true),
  screen('/classppt/:id', 'ClassPPT', { title: 'Classroom', scrollToTop: true }, true),
  screen('/class/list/:id', 'ClassroomList', { title: 'ClassroomList', scrollToTop: true }, true),
  screen('/report/list/:id', 'ReportList', { title: 'ReportList', scrollToTop: true }, true),
  screen('/class/report/:id', 'ClassroomReport', { title: 'ClassroomReport', scrollToTop: true }, true),
  screen('/rollcall', 'Rollcall', { title: '点名', scrollToTop: true, requireAuth: true }),
  screen('/attendance', 'Attendance', { title: '签到', scrollToTop: true }),
  screen('/attendance/detail', 'AttendanceDetail', { title: '签到详情' }, true),
  screen('/activityrecord', 'ActivityRecord', { title: '活动记录', scrollToTop: true, requireAuth: true }),
  screen('/Groups', 'Groups', { title: '新建分组任务', scrollToTop: true, requireAuth: true }),
  screen('/group/detail/:id', 'GroupTaskDetail', {
    title: '分组任务详情',
    scrollToTop: true,
    requireAuth: true,
  }),
  screen('/classquiz', 'ClassQuiz', { title: '随堂测', scrollToTop: true, requireAuth: true }),
  screen('/teachingvote', 'TeachingVote', { title: '投票', scrollToTop: true, requireAuth: true }),
]

const readerTabs = [
  screen(
    'read/:articleId(\\d+)?/:anchor?/:tab?/:notetab?/:pagenum?',
    'ReaderRead',
    { title: '学习', activeName: 'Read' },
    true,
  ),
  screen('resource', 'ReaderResource', { title: '资源', activeName: 'Resource' }, true),
  screen('work', 'ReaderWork', { title: '作业', activeName: 'Work' }, true),
  screen('code', 'ReaderCode', { title: '实训', activeName: 'Code' }, true),
  screen('discuss', 'ReaderPost', { title: '讨论', activeName: 'Post' }, true),
  screen('exam', 'ReaderExam', { title: '考试', activeName: 'Exam' }, true),
  screen('notebook', 'ReaderNotebook', { title: '笔记', activeName: 'Notebook' }),
  screen('bookreport/:active?', 'ReaderReport', { title: '学习报告', activeName: 'Report' }),
  screen('classroom', 'ReaderClassRoom', { title: '课堂', activeName: 'ClassRoom' }),
  screen('classreport/:classroomId?', 'ReaderClassReport', { title: '课堂报告', activeName: 'ClassReport' }),
  screen('activelist/:activeTitle?/:classroomId?', 'ReaderActiveList', {
    title: '活动列表',
    activeName: 'ActiveList',
  }),
]

const prepareTabs = [
  screen('read/:articleId(\\d+)?/:anchor?/:tab?/:notetab?/:pagenum?', 'PrepareRead', { title: '学习' }, true),
  screen('resource', 'PrepareResource', { title: '资源', activeName: 'Resource' }, true),
  screen('work', 'PrepareWork', { title: '作业', activeName: 'Work' }, true),
  screen('code', 'PrepareCode', { title: '实训', activeName: 'Code' }, true),
  screen('discuss', 'PreparePost', { title: '讨论', activeName: 'Post' }, true),
  screen('exam', 'PrepareExam', { title: '考试', activeName: 'Exam' }, true),
  screen('notebook', 'PrepareNotebook', { title: '笔记', activeName: 'Notebook' }, true),
  screen('roomreport/:active?', 'PrepareReport', { title: '学习报告', activeName: 'Report' }, true),
]

/** Every address of the application. Areas hand in the screens by route name. */
export const routes: RouteRecordRaw[] = [
  {
    path: '/',
    component: MainLayout, // the store home shows at once
    redirect: '/index',
    children: storePages,
  },
  screen('/vizudive', 'VizuDive', { title: '数字教材', activeName: 'VizuDive' }),
  {
    path: '/vizuDive/details/:bookId',
    component: screens.DetailLayout ?? NotBuilt,
    children: [screen('', 'BookDetail', { title: '教材详情', activeName: 'BookDetail', scrollToTop: true })],
  },
  { path: '/', component: () => import('../layout/SecLayout.vue'), children: personalPages },
  ...classroomPages,
  {
    path: '/reader/:bookId(\\d+)',
    name: 'Reader',
    component: screens.Reader ?? NotBuilt,
    children: readerTabs,
  },
  {
    path: '/prepare/:bookId(\\d+)',
    name: 'Prepare',
    component: screens.Prepare ?? NotBuilt,
    meta: { requireAuth: true },
    props: true,
    children: prepareTabs,
  },
  { path: '/:catchAll(.*)*', redirect: '/' },
]
