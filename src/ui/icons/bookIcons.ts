/*
 * Builds icons as constants, some from paths written out here and some as references to shared
 * drawings by id. The written-out ones have fixed colours, while the outlines of the shared ones
 * follow the text around them. A reference such as `#icon-star` resolves only within the same
 * document, so the drawings have to be in the page before these icons can show.
 */
import { fixedIcon } from './icon'

// Icons of the store's pages and of a book's details.

export const icon_notification = fixedIcon(
  18,
  21,
  '<path stroke="#333333" stroke-width="1.75" d="M3 14.25V8.5a6 6 0 0 1 12 0v5.75M1.25 14.5h15.5M7 17.75a2.3 2.3 0 0 0 4 0"/>',
)

export const icon_more = fixedIcon(
  5,
  9,
  '<path stroke="#9FA0A0" stroke-width="1.25" d="M.75.75L4.25 4.5.75 8.25"/>',
)

/** A line drawing of icons.svg in the colour of the words beside it. Filled, it says that something is on. */
/* @__NO_SIDE_EFFECTS__ */
const lineIcon = (name: string, fill = 'none') =>
  fixedIcon(
    20,
    20,
    `<use href="#${name}" fill="${fill}" stroke="currentColor" stroke-width="1.75"/>`,
    '0 0 24 24',
  )
export const icon_paper_book = lineIcon('icon-paper-book')
export const icon_fav = lineIcon('icon-star')
/**
 * Shares its drawing with the plain star. Just the inside gets the blue, and the outline keeps the
 * colour of the words.
 */
export const icon_fav_active = lineIcon('icon-star', '#4684E2')
export const icon_vote = lineIcon('icon-vote')
export const icon_vote_active = lineIcon('icon-vote', '#4684E2')

export const icon_expand = fixedIcon(
  16,
  16,
  '<path stroke="#31C9E0" stroke-width="1.75" d="M8 2.75v10.5M3.75 9L8 13.25 12.25 9"/>',
)

/**
 * The white strokes here and in the icons below don't adapt, so they need a darker ground to be
 * seen.
 */
export const icon_press = fixedIcon(
  24,
  24,
  '<path stroke="#fff" stroke-width="1.75" d="M12 6.75C10.1 5.4 7.5 4.75 4 4.75v12.5c3.5 0 6.1.65 8 2 1.9-1.35 4.5-2 8-2V4.75c-3.5 0-6.1.65-8 2zM12 6.75v12.5"/>',
)

export const icon_academy = fixedIcon(
  24,
  24,
  '<path stroke="#fff" stroke-width="1.75" d="M12 5l9.25 4.5L12 14 2.75 9.5zM6.5 11.5v4.75c1.5 1.35 3.4 2 5.5 2s4-.65 5.5-2V11.5M21.25 9.75v5"/>',
)

/**
 * The circle fills the gap in the bottom line: centred at 14.5 with a radius of 2.25, it reaches
 * from 12.25 to 16.75, where the two halves end.
 */
export const icon_resource_size = fixedIcon(
  29,
  29,
  '<path stroke="#fff" stroke-width="1.9" d="M5.5 16V6a2 2 0 0 1 2-2h3.7a2 2 0 0 1 1.5.7l1.3 1.6h7.5a2 2 0 0 1 2 2v1.3M5.5 17.25l2.4-6.35a2 2 0 0 1 1.9-1.3h14.2a1.5 1.5 0 0 1 1.4 2l-1.7 4.7a2 2 0 0 1-1.9 1.3H6a.5.5 0 0 1-.5-.35zM14.5 17.7v4M4 24h8.25M16.75 24H25M16.75 24a2.25 2.25 0 1 1-4.5 0 2.25 2.25 0 0 1 4.5 0z"/>',
)

/**
 * The lines start at the rims of the circles: 7 + 3.5 = 10.5 on the left and 28.5 - 3 = 25.5 on
 * the right. Moving a circle means moving its line, too.
 */
export const icon_resource_kinds = fixedIcon(
  35,
  31,
  '<g stroke="#fff" stroke-width="2"><circle cx="7" cy="15.5" r="3.5"/><circle cx="28.5" cy="5" r="3"/><circle cx="28.5" cy="15.5" r="3"/><circle cx="28.5" cy="26" r="3"/><path d="M10.5 15.5h15M25.5 5H21a4 4 0 0 0-4 4v13a4 4 0 0 0 4 4h4.5"/></g>',
)

/**
 * The path goes down to 31, beyond a height of 29, so it needs the larger view box. Scaled by
 * 29/35, the stroke of 2.25 comes out at about 1.86.
 */
export const icon_task_count = fixedIcon(
  29,
  29,
  '<path stroke="#fff" stroke-width="2.25" d="M9.5 4h17a3 3 0 0 1 3 3v21a3 3 0 0 1-3 3h-17a3 3 0 0 1-3-3V7a3 3 0 0 1 3-3zM3.5 10.5h6M3.5 17.5h6M3.5 24.5h6M19.5 11l6.5 3.25-6.5 3.25-6.5-3.25zM15.5 16.25v4c2.4 1.6 5.6 1.6 8 0v-4"/>',
  '0 0 35 35',
)

/**
 * The view box is wider than high, so the width sets the scale: 29/38 makes the stroke of 2.4
 * about 1.83, close to that of the icon above.
 */
export const icon_ppt_count = fixedIcon(
  29,
  29,
  '<path stroke="#fff" stroke-width="2.4" d="M23 3.5H11a3 3 0 0 0-3 3v23a3 3 0 0 0 3 3h16a3 3 0 0 0 3-3v-19zM23 3.5v7h7M18 16a5.5 5.5 0 1 0 5.5 5.5H18zM22 14.5a4.5 4.5 0 0 1 3.5 3.5"/>',
  '0 0 38 36',
)
