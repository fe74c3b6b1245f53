import { isWebPage } from '../web/isWebPage'

/** In bytes. Larger files are no page with which a network asks for a sign-in. */
export const MAX_PAGE_BYTES = 1024 * 1024

/** Something to fill in, to press or to be led on by. */
const ASKS = /<(script|button|i?frame)\b|<input\b(?![^<>]*hidden)|http-equiv\W+refresh/i

/** Whether a download is really the page with which a network asks for a sign-in. */
export async function isSignInPage(content: Blob, fileName: string) {
  if (content.size > MAX_PAGE_BYTES || /\.(html?|txt|md)$/i.test(fileName)) return false
  if (!isWebPage(await content.slice(0, 200).text())) return false
  if (!/\.(docx?|xlsx?)$/i.test(fileName)) return true
  // programs save tables and texts for Office as HTML, too: they name Office, or ask for nothing
  const page = await content.text()
  return !page.includes('urn:schemas-microsoft-com:office') && ASKS.test(page)
}
