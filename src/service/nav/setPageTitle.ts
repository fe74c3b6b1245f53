/*
 * Puts a page's name before the application's in the document title.
 */
import { APP_NAME } from '../tables/appName'

export function setPageTitle(name: string) {
  document.title = `${name} - ${APP_NAME}`
}
