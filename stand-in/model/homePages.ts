/*
 * Puts together the content of the main home page, a college's home page and a press's page. The
 * three share the banner builder, and both home pages share the list of presses and the block of
 * links. Books, presses and colleges are read from the db on each call, so counts follow its
 * current state. Organization and links are ready-made HTML strings, whereas the other parts are
 * plain data.
 */
import type { HomePageData, HomePageGroup, PressInfo } from '../../src/service/api/pages.ts'
import type { Db } from '../db.ts'
import type { Press } from '../seed/bookstore.ts'
import {
  findBook,
  isAbout,
  listBooksOfOrganization,
  listPublicBooks,
  sortBooks,
  toGroupItems,
} from './books.ts'

/**
 * Each key names the image and each value is the address it leads to. Ids follow the order of the
 * keys: `season` given first gets id 1 and `banner/season.svg`.
 */
const makeBanners = (banners: Record<string, string>) =>
  Object.entries(banners).map(([name, url], index) => ({
    id: index + 1,
    url,
    imageKey: `banner/${name}.svg`,
  }))

const listPressEntries = (db: Db) =>
  db.presses.map(({ id, name }) => ({
    pressId: id,
    pressName: name,
    bookCount: db.books.filter(({ pressId }) => pressId === id).length,
    pressIconActive: `press/${id}.svg`,
  }))

/**
 * Fits as many columns as the width allows: with `minWidth` 100, a block 436px wide holds four, as
 * 4 × 100 plus three gaps of 12 is 436.
 */
const grid = (minWidth: number) =>
  `display:grid;grid-template-columns:repeat(auto-fill,minmax(${minWidth}px,1fr));gap:12px`

/** The colleges with the most books, as the home page's editors would set them. */
const makeOrganizationBlock = (db: Db, origin: string) =>
  `<div class="academy-list" style="${grid(100)}">` +
  db.organizations
    .map(one => ({ ...one, count: listBooksOfOrganization(db, one).length }))
    .sort((a, b) => b.count - a.count)
    .slice(0, 12)
    .map(
      ({ id, name }) =>
        `<div class="academy-icon" academyid="${id}" style="text-align:center;cursor:pointer">` +
        `<img src="${origin}/files/college/${id}.svg" alt="" width="56" height="56"><div>${name}</div></div>`,
    )
    .join('') +
  '</div>'

const links = {
  教育部: 'http://www.moe.gov.cn/',
  国家新闻出版署: 'https://www.nppa.gov.cn/',
  中国国家图书馆: 'https://www.nlc.cn/',
  中国科学院: 'https://www.cas.cn/',
}
/**
 * Built once on loading, since it needs nothing from the db. The address stands in `hrefurl` on a
 * span, so the browser does not follow it by itself; the page has to handle the click.
 */
const linksBlock =
  `<div class="link-item-box" style="display:flex;flex-wrap:wrap;gap:12px 24px">` +
  Object.entries(links)
    .map(
      ([name, url]) =>
        `<span class="link" hrefurl="${url}" hrefname="${name}" style="cursor:pointer">${name}</span>`,
    )
    .join('') +
  '</div>'

export const makeMainHome = (db: Db, origin: string): HomePageData => ({
  banners: makeBanners({
    season: `${origin}/#/vizudive`,
    algorithms: `${origin}/#/vizuDive/details/12`,
    classes: `${origin}/#/code`,
  }),
  presses: listPressEntries(db),
  homePages: db.homeGroups.map(({ id, name, showType, bookIds }) => ({
    id,
    name,
    showType,
    homePageItems: toGroupItems(bookIds.map(bookId => findBook(db, bookId))),
  })),
  organization: makeOrganizationBlock(db, origin),
  links: linksBlock,
})

/** A college's home recommends a group of books for each of its majors. */
export const makeCollegeHome = (db: Db, college: Db['tenants'][number], origin: string): HomePageData => ({
  banners: makeBanners({ [college.identifier]: `${origin}/#/vizudive` }),
  presses: listPressEntries(db),
  homePages: db.collegeShelves
    .filter(({ tenantId }) => tenantId === college.id)
    .flatMap(({ majors }) => majors)
    .map(({ name, cateIds }, index): HomePageGroup => ({
      id: index + 1,
      name,
      showType: 'single',
      homePageItems: toGroupItems(listPublicBooks(db).filter(book => isAbout(book, cateIds))),
    })),
  organization: '',
  links: linksBlock,
})

export function makePressPage(db: Db, press: Press, origin: string): PressInfo {
  const books = db.books.filter(({ pressId }) => pressId === press.id)
  // Undefined for a press without books, in which case the page gets no banner and its groups are
  // built from an empty list.
  const [best] = sortBooks(books, 'sales')
  const makeGroup = (id: number, name: string, sort: string) => ({
    id,
    name,
    showType: 'single',
    homePageItems: toGroupItems(sortBooks(books, sort).slice(0, 6)),
  })
  return {
    mobileLogo: `presslogo/${press.id}.svg`,
    bookCount: books.length,
    summary: db.categories.map(({ id, name }) => ({
      name,
      count: books.filter(book => isAbout(book, [id])).length,
    })),
    banners: best ? makeBanners({ season: `${origin}/#/vizuDive/details/${best.id}` }) : [],
    homePages: [makeGroup(1, '新书推荐', 'time'), makeGroup(2, '热门教材', 'sales')],
  }
}
