import type * as api from '../../src/service/api/reviews.ts'
import { endpoint, type Routes } from '../route.ts'

export const reviewRoutes: Routes = {
  // the queues that the caller has work in; people without any must get an answer too
  'GET /menus/index': endpoint<typeof api.getAdminMenus>(() => []),
}
