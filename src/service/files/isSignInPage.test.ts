/*
 * Checks that web pages sent in place of a file are told from Office files that are HTML
 * themselves. Both kinds start like a page, so the cases differ only in what the markup asks of
 * the reader and in the file's ending.
 */
import { expect, test } from 'vitest'
import { isSignInPage } from './isSignInPage'

/**
 * The escaped "<input>" is cell text and must not count as a field to fill in.
 */
const table = '<body><table><tr><td>王伟</td><td>&lt;input&gt;</td></tr></table></body></html>'
/**
 * Naming Office is enough to pass, even with a button on the page.
 */
const office = 'xmlns:x="urn:schemas-microsoft-com:office:excel"'

test.each([
  { what: 'a form', page: '<html><form><input name="user"><input type="password"></form></html>' },
  {
    what: 'a page that leads on',
    page: '<HTML><meta http-equiv="refresh" content="0;url=http://10.0.0.1/"></HTML>',
  },
  {
    what: 'a script that does',
    page: '<!DOCTYPE html><html><script>location = "http://10.0.0.1/"</script></html>',
  },
])('$what in place of a file is a sign-in page', async ({ page }) => {
  // For .pdf, being a web page is enough; .xls and .doc must also ask for something.
  for (const name of ['成绩.xls', '报告.doc', '讲义.pdf'])
    expect(await isSignInPage(new Blob([page]), name)).toBe(true)
})

test.each([
  {
    what: 'a table from a university’s system',
    page: `<html><head><meta http-equiv="Content-Type" content="text/html">${table}`,
  },
  { what: 'one with its page’s buttons', page: `<html ${office}><button>查看</button>${table}` },
  {
    what: 'one with a form’s hidden state',
    page: `<html><form><input type="hidden" name="__VIEWSTATE">${table}`,
  },
])('$what is a file', async ({ page }) => {
  expect(await isSignInPage(new Blob([page]), '成绩.xls')).toBe(false)
})
