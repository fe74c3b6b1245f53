/*
 * Holds the general pictograms as two kinds of Vue components. Those made by `icon` turn their
 * properties into attributes of the `svg` and its paths at each render; those made by `fixedIcon`
 * insert a ready string of markup and take no properties. Both start from a root without fill and
 * with round line ends, so a path shows only if it, or something around it, sets a fill or a
 * stroke. Except where a view box is given, a fixed icon's drawing units equal its pixels.
 */
import { fixedIcon, icon } from './icon'

// ---------- Icons with properties ----------

export const icon_return = icon('icon_return', { color: '#fff' }, ({ color }) => ({
  root: { width: 9, height: 16, viewBox: '0 0 9 16' },
  paths: [{ d: 'M8 1 1 8l7 7', stroke: color, 'stroke-width': 1.5 }],
}))

/** `size` is the width of the stroke. Without a view box the chevron keeps its size in a larger area. */
export const icon_arrow_left = icon(
  'icon_arrow_left',
  { width: 11, height: 20, color: undefined, size: 2 },
  ({ width, height, color, size }) => ({
    root: { width, height },
    paths: [{ d: 'M9.5 1.5 1.5 10l8 8.5', stroke: color, 'stroke-width': size, 'stroke-linecap': 'square' }],
  }),
)

/**
 * Width and height are independent, but the view box keeps the proportions: at 22 by 32 the
 * drawing shrinks to 22 by 22 and stands centred, with 5 pixels free above and below.
 */
export const icon_room = icon(
  'icon_room',
  { width: 32, height: 32, color: '#0048BC' },
  ({ width, height, color }) => ({
    root: { width, height, viewBox: '0 0 32 32', fill: color },
    paths: [
      {
        d: 'M16 6a4.5 4.5 0 1 1 0 9 4.5 4.5 0 0 1 0-9zM8.5 25.25c0-4.7 3.1-7.75 7.5-7.75s7.5 3.05 7.5 7.75a1 1 0 0 1-1 1h-13a1 1 0 0 1-1-1z',
        fill: color,
      },
      {
        d: 'M6.75 9.75a3.25 3.25 0 1 1 0 6.5 3.25 3.25 0 0 1 0-6.5zM8.25 18.1a9.5 9.5 0 0 0-1.9 5.65H1.75a1 1 0 0 1-1-1c0-3 2.5-4.9 5.75-4.9q.9 0 1.75.25zM25.25 9.75a3.25 3.25 0 1 0 0 6.5 3.25 3.25 0 0 0 0-6.5zM23.75 18.1a9.5 9.5 0 0 1 1.9 5.65h4.6a1 1 0 0 0 1-1c0-3-2.5-4.9-5.75-4.9q-.9 0-1.75.25z',
        fill: color,
      },
    ],
  }),
)

/**
 * The tick is a second outline inside the square. The even-odd rule makes it a hole, whichever way
 * round it is drawn, so the background shows through.
 */
export const icon_task = icon('icon_task', { color: '#000' }, ({ color }) => ({
  root: { width: 13, height: 12, viewBox: '0 0 13 12' },
  paths: [
    {
      d: 'M2 .5h9A1.5 1.5 0 0 1 12.5 2v8a1.5 1.5 0 0 1-1.5 1.5H2A1.5 1.5 0 0 1 .5 10V2A1.5 1.5 0 0 1 2 .5zM3.2 6.1l2.4 2.4 4.2-4.2-.9-.9-3.3 3.3-1.5-1.5z',
      fill: color,
      'fill-rule': 'evenodd',
    },
  ],
}))

/**
 * The two bars are holes by the even-odd rule. The folded corner is a path of its own, starting at
 * x 7.85 while the sheet's top edge ends at 6.75; that gap is what sets the fold apart, as both
 * have one colour.
 */
export const icon_chapter = icon('icon_chapter', { color: '#000' }, ({ color }) => ({
  root: { width: 12, height: 14, viewBox: '0 0 12 14' },
  paths: [
    {
      d: 'M1.75.5h5v3.25A1.25 1.25 0 0 0 8 5h3.5v7.25a1.25 1.25 0 0 1-1.25 1.25h-8.5A1.25 1.25 0 0 1 .5 12.25V1.75A1.25 1.25 0 0 1 1.75.5zM3 7.25v1.1h6v-1.1zM3 9.75v1.1h6v-1.1z',
      fill: color,
      'fill-rule': 'evenodd',
    },
    { d: 'M7.85.65 11.35 4H8.25a.4.4 0 0 1-.4-.4z', fill: color },
  ],
}))

/**
 * Built like `icon_chapter`, with holes for the bars and a gap of 1.15 beside the fold, but on a
 * grid of its own, so the coordinates can't be exchanged.
 */
export const icon_statistics = icon('icon_statistics', { color: '#E97D38' }, ({ color }) => ({
  root: { width: 13, height: 18, viewBox: '0 0 13 18' },
  paths: [
    {
      d: 'M1.9 1h5.35v4A1.25 1.25 0 0 0 8.5 6.25h4v9.35A1.4 1.4 0 0 1 11.1 17H1.9A1.4 1.4 0 0 1 .5 15.6V2.4A1.4 1.4 0 0 1 1.9 1zM3.25 9v1.25h6.5V9zM3.25 12v1.25h6.5V12z',
      fill: color,
      'fill-rule': 'evenodd',
    },
    { d: 'M8.4 1.15 12.35 5.1H8.8a.4.4 0 0 1-.4-.4z', fill: color },
  ],
}))

/**
 * A circle around (9.5, 9.5) and two hands that meet at (9.5, 9.75). With radius 8 and half a
 * stroke of 0.75 the ring reaches from 0.75 to 18.25, just inside the 19 units; a thicker stroke
 * would soon be cut off.
 */
export const icon_time = icon('icon_time', { color: '#9FA0A0' }, ({ color }) => ({
  root: { width: 19, height: 19, viewBox: '0 0 19 19' },
  paths: ['M9.5 1.5a8 8 0 1 1 0 16 8 8 0 0 1 0-16z', 'M9.5 4.75V9.75', 'M9.5 9.75 12.75 11.75'].map(d => ({
    d,
    stroke: color,
    'stroke-width': 1.5,
  })),
}))

/**
 * The even-odd rule opens the page below its header, and the second path puts one filled day into
 * that opening.
 */
export const icon_calendar = icon('icon_calendar', { color: '#0082DC' }, ({ color }) => ({
  root: { width: 18, height: 18, viewBox: '0 0 18 18', fill: color },
  paths: [
    {
      d: 'M5 .75a.75.75 0 0 1 .75.75v1h6.5v-1a.75.75 0 0 1 1.5 0v1h.75a2.25 2.25 0 0 1 2.25 2.25v9.75a2.25 2.25 0 0 1-2.25 2.25h-11a2.25 2.25 0 0 1-2.25-2.25V4.75A2.25 2.25 0 0 1 3.5 2.5h.75v-1A.75.75 0 0 1 5 .75zM2.75 7.25v7.25c0 .4.35.75.75.75h11a.75.75 0 0 0 .75-.75V7.25z',
      fill: color,
      'fill-rule': 'evenodd',
    },
    { d: 'M10 10.25h3.25v3H10z', fill: color },
  ],
}))

/**
 * The second arrow is the first turned by half around (10, 9): each point (x, y) becomes (20 - x,
 * 18 - y), so 3.99 7.94 turns into 16.01 10.06. Change both together, or the circle loses its
 * balance.
 */
export const icon_freshen = icon(
  'icon_freshen',
  { width: 20, height: 18, color: '#fff' },
  ({ width, height, color }) => ({
    root: { width, height, viewBox: '0 0 20 18' },
    paths: [
      {
        d: 'M3.99 7.94A6.1 6.1 0 0 1 14.53 4.92L13.05 6.26 16.94 7.78 16.91 2.78 15.65 3.91A7.6 7.6 0 0 0 2.52 7.68z',
        fill: color,
      },
      {
        d: 'M16.01 10.06A6.1 6.1 0 0 1 5.47 13.08L6.95 11.74 3.06 10.22 3.09 15.22 4.35 14.09A7.6 7.6 0 0 0 17.48 10.32z',
        fill: color,
      },
    ],
  }),
)

/**
 * Both shapes are filled, not stroked, so each path must name the colour: the root's own fill is
 * "none".
 */
export const icon_class = icon('icon_class', { color: '#0048BC' }, ({ color }) => ({
  root: { width: 20, height: 20, viewBox: '0 0 20 20' },
  paths: [
    {
      d: 'M9.6 3.6a1 1 0 0 1 .8 0L18.7 7.4v5.1h-1.2V8.4l-7.1 3.4a1 1 0 0 1-.8 0L1.7 8a.5.5 0 0 1 0-.9z',
      fill: color,
    },
    {
      d: 'M4.6 10.7l4.5 2.1a2 2 0 0 0 1.8 0l4.5-2.1v3.1c-1.4 1.5-3.2 2.3-5.4 2.3s-4-.8-5.4-2.3z',
      fill: color,
    },
  ],
}))

/**
 * Only the size can be set; the blue is written into the paths. The second path begins at (16.5,
 * 34.5) and ends at (26.5, 24.5), the two ends of the sheet's slanting edge, so it closes the
 * folded corner exactly.
 */
export const icon_description = icon('icon_description', { width: 28, height: 36 }, ({ width, height }) => ({
  root: { width, height, viewBox: '0 0 28 36' },
  paths: [
    'M4 1.5h20A2.5 2.5 0 0 1 26.5 4v20.5l-10 10H4A2.5 2.5 0 0 1 1.5 32V4A2.5 2.5 0 0 1 4 1.5z',
    'M16.5 34.5V27a2.5 2.5 0 0 1 2.5-2.5h7.5',
    'M7.5 9.5h13M7.5 16h13M7.5 22.5h5',
  ].map(d => ({ d, stroke: '#0048BC', 'stroke-width': 2 })),
}))

/**
 * The sound waves are narrow filled shapes, not strokes, so one fill colours all three paths.
 */
export const icon_audio_play = icon('icon_audio_play', { color: '#8dc2ed' }, ({ color }) => ({
  root: { width: 20, height: 20, viewBox: '0 0 20 20' },
  paths: [
    'M10 3.6v12.8a.6.6 0 0 1-1 .5L5.4 13.5H2.75A.75.75 0 0 1 2 12.75v-5.5a.75.75 0 0 1 .75-.75H5.4L9 3.1a.6.6 0 0 1 1 .5z',
    'M12.3 7a.7.7 0 0 1 1 0 4.3 4.3 0 0 1 0 6 .7.7 0 0 1-1-1 2.9 2.9 0 0 0 0-4 .7.7 0 0 1 0-1z',
    'M14.6 4.7a.7.7 0 0 1 1 0 7.5 7.5 0 0 1 0 10.6.7.7 0 0 1-1-1 6.1 6.1 0 0 0 0-8.6.7.7 0 0 1 0-1z',
  ].map(d => ({ d, fill: color })),
}))

/**
 * Each bar is 144 wide, from x to x + 144: 304 to 448 and 576 to 720. That leaves 128 between them
 * and centres the pair on 512, the middle of the view box, which is scaled down to 20 pixels.
 */
export const icon_audio_pause = icon('icon_audio_pause', { color: '#8dc2ed' }, ({ color }) => ({
  root: { width: 20, height: 20, viewBox: '0 0 1024 1024' },
  paths: [304, 576].map(x => ({
    d: `M${x + 40} 192h64a40 40 0 0 1 40 40v560a40 40 0 0 1-40 40h-64a40 40 0 0 1-40-40V232a40 40 0 0 1 40-40z`,
    fill: color,
  })),
}))

// ---------- Icons with colours of their own ----------

export const icon_scan = fixedIcon(
  18,
  18,
  '<path stroke="#333333" stroke-width="1.5" d="M1.5 5.5v-2a2 2 0 0 1 2-2h2M12.5 1.5h2a2 2 0 0 1 2 2v2M16.5 12.5v2a2 2 0 0 1-2 2h-2M5.5 16.5h-2a2 2 0 0 1-2-2v-2M1.5 9h15"/>',
)

/**
 * Handset and both arcs are parts of one path and so share its stroke.
 */
export const icon_phone = fixedIcon(
  18,
  18,
  '<path stroke="#0048BD" stroke-width="1.5" d="M6.3 2.6l1.4 3a1.3 1.3 0 0 1-.3 1.5L6.3 8.2a9 9 0 0 0 3.6 3.6l1.1-1.1a1.3 1.3 0 0 1 1.5-.3l3 1.4a1.3 1.3 0 0 1 .75 1.35V14a2 2 0 0 1-2.15 2A12.2 12.2 0 0 1 2 4.15 2 2 0 0 1 4 2h1.1a1.3 1.3 0 0 1 1.2.6zM11 5a2.5 2.5 0 0 1 2 2M11.25 1.75a5.7 5.7 0 0 1 5 5"/>',
)

/**
 * The left and right halves mirror each other around x = 8.5, half the width: the two short
 * upright strokes stand at 6.9 and 10.1. A change on one side needs its counterpart.
 */
export const icon_qq = fixedIcon(
  17,
  20,
  '<path stroke="#0048BD" stroke-width="1.4" d="M8.5 1.5c-3 0-4.9 2.2-4.9 5.2v1.6c-1.2 1.6-2.1 3.5-2.1 5 0 .9.5 1.1 1.1.5l.7-.8c.4 1.5 1.2 2.6 2 3.3-.9.4-1.5.9-1.5 1.4 0 .6 1.2.8 2.6.8.9 0 1.7-.2 2.1-.5.4.3 1.2.5 2.1.5 1.4 0 2.6-.2 2.6-.8 0-.5-.6-1-1.5-1.4.8-.7 1.6-1.8 2-3.3l.7.8c.6.6 1.1.4 1.1-.5 0-1.5-.9-3.4-2.1-5V6.7c0-3-1.9-5.2-4.9-5.2zM6.9 5.6v.9M10.1 5.6v.9M3.8 9.3c2.6 1.4 6.8 1.4 9.4 0"/>',
)

/**
 * The border runs from 1 to 17 and from 1 to 14; half the stroke adds 0.75 on each side, which 18
 * by 15 just holds.
 */
export const icon_email = fixedIcon(
  18,
  15,
  '<path stroke="#0048BD" stroke-width="1.5" d="M3 1h12a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2H3a2 2 0 0 1-2-2V3a2 2 0 0 1 2-2zM1.75 3.25l7.25 5 7.25-5"/>',
)

/**
 * The fold starts at (10.5, 1.5) and ends at (14.75, 5.75), where the sheet's slanting edge starts
 * and ends; move one and the other must follow.
 */
export const icon_file = fixedIcon(
  18,
  18,
  '<path stroke="#282828" stroke-width="1.4" d="M10.5 1.5H5a1.75 1.75 0 0 0-1.75 1.75v11.5A1.75 1.75 0 0 0 5 16.5h8a1.75 1.75 0 0 0 1.75-1.75v-9zM10.5 1.5v4.25h4.25"/>',
)

export const icon_download = fixedIcon(
  16,
  16,
  '<path stroke="#0082DC" stroke-width="1.5" d="M8 1.75v8M4.5 6.5L8 10l3.5-3.5M2 10.5v2a1.75 1.75 0 0 0 1.75 1.75h8.5A1.75 1.75 0 0 0 14 12.5v-2"/>',
)

/**
 * Drawn on a grid of 1024 but shown at 16 pixels, so the stroke of 96 comes out 1.5 pixels wide.
 */
export const icon_delete = fixedIcon(
  16,
  16,
  '<path stroke="#9c9c9c" stroke-width="96" d="M232 232l560 560M792 232L232 792"/>',
  '0 0 1024 1024',
)

/**
 * White lines without a ground of their own: it needs a coloured surface behind it.
 */
export const icon_upload = fixedIcon(
  18,
  18,
  '<path stroke="#fff" stroke-width="1.6" d="M9 11.5V2M5.25 5.5L9 1.75l3.75 3.75M2 11.5v3a1.75 1.75 0 0 0 1.75 1.75h10.5A1.75 1.75 0 0 0 16 14.5v-3"/>',
)

/**
 * The one fixed icon here that follows its surroundings: `currentColor` is the CSS text colour at
 * the place where it stands.
 */
export const icon_onekey_login = fixedIcon(
  16,
  20,
  '<path stroke="currentColor" stroke-width="1.5" d="M4.25 1h7.5a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2h-7.5a2 2 0 0 1-2-2V3a2 2 0 0 1 2-2zM7 16h2"/>',
)

/**
 * The same outline as the book in tabIcons.ts with a heavier stroke. It is a copy, so a change
 * there doesn't reach it.
 */
export const icon_courseware = fixedIcon(
  24,
  24,
  '<path stroke="#0048BC" stroke-width="1.75" d="M12 6.75C10.1 5.4 7.5 4.75 4 4.75v12.5c3.5 0 6.1.65 8 2 1.9-1.35 4.5-2 8-2V4.75c-3.5 0-6.1.65-8 2zM12 6.75v12.5"/>',
)
