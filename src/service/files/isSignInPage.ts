import { isWebPage } from '../web/isWebPage'

/** Whether a download is really the page with which a network asks for a sign-in. */
export const isSignInPage = async (content: Blob, fileName: string) =>
  !/\.(html?|txt|md)$/i.test(fileName) && isWebPage(await content.slice(0, 200).text())
