/*
 * Builds an outlined and a filled icon for each tab from shared strings of path data or markup, so
 * that both states keep the same shape. `outline` and `filled` wrap those shapes in a group whose
 * stroke and fill they inherit.
 */
import { fixedIcon } from './icon'

// The five tabs of the tab bar: an outline, and the same shape filled while its tab is the current one.

const outline = (shapes: string) => fixedIcon(24, 24, `<g stroke="#9FA0A0" stroke-width="1.5">${shapes}</g>`)
/**
 * The fill reaches every shape inside, so open lines must refuse it with `fill="none"`, and
 * details on top need a white stroke to be seen.
 */
const filled = (shapes: string) =>
  fixedIcon(24, 24, `<g stroke="#0048BD" stroke-width="1.5" fill="#0048BD">${shapes}</g>`)

const roof = 'M3.75 11l7.1-6a1.8 1.8 0 0 1 2.3 0l7.1 6'
export const icon_tab_home = outline(
  `<path d="${roof}M6 9.5V18a1.75 1.75 0 0 0 1.75 1.75h8.5A1.75 1.75 0 0 0 18 18V9.5M10 19.5V15h4v4.5"/>`,
)
/**
 * The roof is an open line; with the inherited fill it would become a solid triangle.
 */
export const icon_tab_home_active = filled(
  `<path fill="none" d="${roof}"/><path d="M12 4.5l6 5V18a1.75 1.75 0 0 1-1.75 1.75h-8.5A1.75 1.75 0 0 1 6 18V9.5z"/><path stroke="#fff" stroke-width="2.5" d="M12 19.5v-4"/>`,
)

const book =
  'M12 6.75C10.1 5.4 7.5 4.75 4 4.75v12.5c3.5 0 6.1.65 8 2 1.9-1.35 4.5-2 8-2V4.75c-3.5 0-6.1.65-8 2z'
export const icon_tab_books = outline(`<path d="${book}M12 6.75v12.5"/>`)
/**
 * The spine is shorter than in the outline, so its white ends stay within the blue.
 */
export const icon_tab_books_active = filled(`<path d="${book}"/><path stroke="#fff" d="M12 8.5v9"/>`)

const box = '<rect x="3.25" y="6" width="17.5" height="12" rx="2.25"/>'
/**
 * Whole attributes, not just path data: it belongs inside a `path` tag.
 */
const letters =
  'd="M8.9 12.75a1.45 1.45 0 1 1-2.9 0 1.45 1.45 0 0 1 2.9 0zm0-1.5v3M11.4 9.5v4.75M14.3 12.75a1.45 1.45 0 1 1-2.9 0 1.45 1.45 0 0 1 2.9 0zM17.4 9v6" stroke-width="1.25"'
export const icon_tab_code = outline(`${box}<path ${letters}/>`)
export const icon_tab_code_active = filled(`${box}<path fill="none" stroke="#fff" ${letters}/>`)

const books =
  '<rect x="4" y="4.75" width="4.5" height="14.5" rx="1"/><rect x="8.5" y="4.75" width="4.5" height="14.5" rx="1"/><path d="M14.35 6.4l2.7-.7a1 1 0 0 1 1.2.7l2.9 11.1a1 1 0 0 1-.7 1.2l-2.7.7a1 1 0 0 1-1.2-.7L13.65 7.6a1 1 0 0 1 .7-1.2z"/>'
export const icon_tab_shelf = outline(`${books}<path d="M4 8.5h9"/>`)
/**
 * The two upright books touch at x = 8.5 and would merge when filled; the white line parts them.
 */
export const icon_tab_shelf_active = filled(
  `${books}<path stroke="#fff" stroke-width="1.25" d="M8.5 5.5v13M5.75 8.5h1M10.25 8.5h1"/>`,
)

const person =
  '<circle cx="12" cy="8.25" r="3.75"/><path d="M4.75 19.5c0-3.6 3.1-6 7.25-6s7.25 2.4 7.25 6z"/>'
export const icon_tab_mine = outline(person)
export const icon_tab_mine_active = filled(person)
