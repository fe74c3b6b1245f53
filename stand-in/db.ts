import { seedAccounts } from './seed/accounts.ts'
import { seedActivities } from './seed/activities.ts'
import { seedAnnotations } from './seed/annotations.ts'
import { seedApp } from './seed/app.ts'
import { seedBookstore } from './seed/bookstore.ts'
import { seedChats } from './seed/chats.ts'
import { seedClasses } from './seed/classes.ts'
import { seedClasswork } from './seed/classwork.ts'
import { seedDiscussions } from './seed/discussions.ts'
import { seedLessons } from './seed/lessons.ts'
import { seedNotices } from './seed/notices.ts'
import { seedNotifications } from './seed/notifications.ts'
import { seedOwnPapers } from './seed/ownPapers.ts'
import { seedPages } from './seed/pages.ts'
import { seedReading } from './seed/reading.ts'
import { seedReviews } from './seed/reviews.ts'
import { seedShelf } from './seed/shelf.ts'
import { seedTasks } from './seed/tasks.ts'
import { seedTenants } from './seed/tenants.ts'

/** The demo's data, made afresh at each call, so that dates can count from now. Each area has its share. */
export const seed = () => ({
  ...seedAccounts(),
  ...seedTenants(),
  ...seedApp(),
  ...seedPages(),
  ...seedClasses(),
  ...seedNotifications(),
  ...seedNotices(),
  ...seedBookstore(),
  ...seedReading(),
  ...seedShelf(),
  ...seedAnnotations(),
  ...seedDiscussions(),
  ...seedTasks(),
  ...seedClasswork(),
  ...seedChats(),
  ...seedReviews(),
  ...seedLessons(),
  ...seedActivities(),
  ...seedOwnPapers(),
})
/** Plain data only, as JSON can hold it. */
export type Db = ReturnType<typeof seed>
