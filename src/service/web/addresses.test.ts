/*
 * Runs addresses through the checks that decide where a link may lead, using fixed settings in
 * place of the real ones. The checks read the shared settings object when they are called, so it
 * has to be filled before the tests run. The hosts that merely look like the platform's matter
 * most: a check that compares loosely would accept them.
 */
import { beforeAll, expect, test } from 'vitest'
import { settings } from '../settings'
import { isPlatformUrl, isSameSiteUrl, isWebUrl } from './addresses'
import { getTenantSubdomain } from './getTenantSubdomain'
import { isSafeToOpen } from './isSafeToOpen'

beforeAll(() => {
  Object.assign(settings, {
    mainSiteOrigin: 'https://www.books.test',
    platformDomain: 'books.test',
    authoringSiteOrigin: 'https://author.test',
  })
})

test.each([
  // address, same site, may learn who the user is, may be opened, may be framed
  ['https://books.test/x', true, true, true, true],
  ['https://art.books.test/#/shelf', true, true, true, true],
  ['https://books.test.evil.test/', false, false, true, true],
  ['https://evilbooks.test/', false, false, true, true],
  ['https://author.test/book/1', false, true, true, true],
  ['https://author.test.evil.test/', false, false, true, true],
  ['https://author.test@evil.test/', false, false, true, true],
  ['//evil.test/', false, false, true, true],
  ['javascript:alert(1)//books.test', false, false, false, false],
  [' JavaScript:alert(1)', false, false, false, false],
  ['data:text/html,books.test', false, false, false, false],
  ['ftp://books.test/', false, false, false, false],
  ['tel:10086', false, false, true, false],
  ['http://', false, false, false, false],
])('%s', (address, ...expected) => {
  const found = [isSameSiteUrl, isPlatformUrl, isSafeToOpen, isWebUrl].map(check => check(address))
  expect(found).toEqual(expected)
})

test('addresses without a host belong to this application', () => {
  // The last two have neither a scheme nor a leading "/", "#" or "." and so count as foreign,
  // although a browser would resolve them against this page.
  expect(['/shelf', '#/shelf', './x', '../x', '', 'shelf'].map(isSameSiteUrl)).toEqual([
    true,
    true,
    true,
    true,
    false,
    false,
  ])
})

test('only a label before the domain of the platform names a college', () => {
  const hosts = [
    'art.books.test',
    'www.books.test',
    'books.test',
    'a.art.books.test',
    'art.evil.test',
    'localhost:3100',
  ]
  // "a.art.books.test" gives the label "a", and "a.books.test" isn't the host, so deeper names
  // yield "".
  expect(hosts.map(host => getTenantSubdomain({ host }))).toEqual(['art', '', '', '', '', ''])
})
