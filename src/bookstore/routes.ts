import MainLayout from './frame/MainLayout.vue'
import Index from './home/Index.vue'

/** Screens of the store by route name. The home comes with the page: it is what most visitors see first. */
export const screens = {
  MainLayout,
  Index,
  HomeGroupBooks: () => import('./home/HomeGroupBooks.vue'),
  VizuDive: () => import('./catalogue/VizuDive.vue'),
  Press: () => import('./partners/Press.vue'),
  Organization: () => import('./partners/Organization.vue'),
  OrganizationDetails: () => import('./partners/OrganizationDetails.vue'),
  TenantList: () => import('./partners/TenantList.vue'),
  DetailLayout: () => import('./detail/DetailLayout.vue'),
  BookDetail: () => import('./detail/BookDetail.vue'),
  Code: () => import('./join/Code.vue'),
}
