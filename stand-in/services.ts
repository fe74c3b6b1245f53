import type { Hubs } from './attachHubs.ts'
import type { Db } from './db.ts'
import { sendFile } from './model/files.ts'
import type { Routes } from './route.ts'
import { accountRoutes } from './routes/accountRoutes.ts'
import { activityRoutes } from './routes/activityRoutes.ts'
import { annotationRoutes } from './routes/annotationRoutes.ts'
import { applicationRoutes } from './routes/applicationRoutes.ts'
import { appRoutes } from './routes/appRoutes.ts'
import { attendanceRoutes } from './routes/attendanceRoutes.ts'
import { bookstoreRoutes } from './routes/bookstoreRoutes.ts'
import { chatRoutes } from './routes/chatRoutes.ts'
import { classroomHubs } from './routes/classroomHubs.ts'
import { classroomRoutes } from './routes/classroomRoutes.ts'
import { classRoutes } from './routes/classRoutes.ts'
import { coursewareRoutes } from './routes/coursewareRoutes.ts'
import { discussionRoutes } from './routes/discussionRoutes.ts'
import { enrolRoutes } from './routes/enrolRoutes.ts'
import { examRoutes } from './routes/examRoutes.ts'
import { fileApiRoutes, fileRoutes } from './routes/fileRoutes.ts'
import { gradingRoutes } from './routes/gradingRoutes.ts'
import { groupTaskRoutes } from './routes/groupTaskRoutes.ts'
import { identityRoutes } from './routes/identityRoutes.ts'
import { noticeRoutes } from './routes/noticeRoutes.ts'
import { notificationRoutes } from './routes/notificationRoutes.ts'
import { paperRoutes, questionBankRoutes } from './routes/paperRoutes.ts'
import { profileRoutes } from './routes/profileRoutes.ts'
import { readingRoutes } from './routes/readingRoutes.ts'
import { reportRoutes } from './routes/reportRoutes.ts'
import { reviewRoutes } from './routes/reviewRoutes.ts'
import { rollcallRoutes } from './routes/rollcallRoutes.ts'
import { roomRoutes } from './routes/roomRoutes.ts'
import { shelfRoutes } from './routes/shelfRoutes.ts'
import { siteRoutes } from './routes/siteRoutes.ts'
import { practiceRoutes, taskRoutes } from './routes/taskRoutes.ts'
import { teachingRoutes } from './routes/teachingRoutes.ts'

/** The platform's HTTP services by base path. Each area adds its table. */
export const services: Record<string, Routes> = {
  '/api-v2': {
    ...accountRoutes,
    ...identityRoutes,
    ...profileRoutes,
    ...appRoutes,
    ...applicationRoutes,
    ...notificationRoutes,
    ...noticeRoutes,
    ...classRoutes,
    ...roomRoutes,
    ...enrolRoutes,
    ...shelfRoutes,
    ...reportRoutes,
    ...bookstoreRoutes,
    ...readingRoutes,
    ...annotationRoutes,
    ...discussionRoutes,
    ...taskRoutes,
    ...examRoutes,
    ...gradingRoutes,
    ...paperRoutes,
    ...coursewareRoutes,
    ...classroomRoutes,
    ...activityRoutes,
    ...teachingRoutes,
    ...groupTaskRoutes,
    ...attendanceRoutes,
    ...rollcallRoutes,
    ...fileApiRoutes,
  },
  '/api': { ...reviewRoutes, 'GET /files/*': sendFile },
  '/v1': chatRoutes,
  '': { ...siteRoutes, ...fileRoutes, ...practiceRoutes, ...questionBankRoutes },
}

/** The platform's real-time hubs by path. */
export const createHubs = (db: Db): Hubs => classroomHubs(db)
