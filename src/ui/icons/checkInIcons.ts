/*
 * Draws the pin for a place and the pictures of five check-in states. The pin goes through `icon`,
 * so a screen can set its colour and edge; the others are fixed drawings that pass their shapes
 * through `white` to `fixedIcon`. Being white by default, they show only on a darker ground.
 */
import { fixedIcon, icon } from './icon'

// The pictures of a check-in's states: a pin on a base, and a face or figure in white.

/** `size` is the edge of the square. */
export const icon_location = icon('icon_location', { color: 'white', size: '42' }, ({ color, size }) => ({
  root: { width: size, height: size, viewBox: '0 0 42 42', fill: color },
  paths: [
    {
      d: 'M21 4a11 11 0 0 0-11 11c0 7.7 11 17 11 17s11-9.3 11-17A11 11 0 0 0 21 4zm0 6.75a4.25 4.25 0 1 1 0 8.5 4.25 4.25 0 0 1 0-8.5z',
      fill: color,
      'fill-rule': 'evenodd',
    },
    {
      d: 'M11.8 28.1C7.7 29.2 5 31 5 33c0 3.3 7.2 5.5 16 5.5s16-2.2 16-5.5c0-2-2.7-3.8-6.8-4.9l-1.5 2.3c3.3.7 5.3 1.7 5.3 2.6 0 1.4-5.2 3-13 3s-13-1.6-13-3c0-.9 2-1.9 5.3-2.6z',
      fill: color,
    },
  ],
}))

/**
 * Sets the stroke alone: round ends and the absence of a fill are inherited from the `svg`. A
 * shape inside may still bring its own `stroke-width`.
 */
const white = (shapes: string) => `<g stroke="#fff" stroke-width="2.5">${shapes}</g>`
const head =
  '<path d="M33 4c13.8 0 23 7.7 23 18.5S46.8 41 33 41 10 33.3 10 22.5 19.2 4 33 4zM10.5 18C6 17 3.5 19 3.5 22.5S6 28 10.5 27M55.5 18c4.5-1 7 1 7 4.5S60 28 55.5 27"/>'

export const icon_checkin_inprogress = fixedIcon(
  66,
  44,
  white(`${head}<path d="M24 18v3M42 18v3M25 27.5c2 5 14 5 16 0"/>`),
)
/**
 * The head's 44 units of height plus a shift of 7 give 51; the freed strip at the top holds the
 * small mark, which spans y 2 to 7.5.
 */
export const icon_checkin_finished = fixedIcon(
  66,
  51,
  white(
    `<g transform="translate(0 7)">${head}<path d="M20.5 21.5c2.5.5 5-.5 6.5-2.5M45.5 21.5c-2.5.5-5-.5-6.5-2.5M29 30h8"/></g><path stroke-width="2" d="M53 2h5l-5 5.5h5"/>`,
  ),
)
export const icon_checkin_late = fixedIcon(66, 44, white(`${head}<path d="M24 18v3M42 18v3M26 30h14"/>`))
export const icon_checkin_leave = fixedIcon(
  64,
  64,
  white(
    '<circle cx="32" cy="33" r="25"/><path d="M18.5 29c1.5 2.5 6 2.5 7.5 0M38 29c1.5 2.5 6 2.5 7.5 0M27 42c2.5 2 7.5 2 10 0"/>',
  ),
)
export const icon_checkin_early_leave = fixedIcon(
  54,
  61,
  white(
    '<path d="M5 57V7a3 3 0 0 1 3-3h23a3 3 0 0 1 3 3v5M5 57h13M12 30v4"/><circle cx="33" cy="22" r="4.5"/><path d="M31.5 30.5l-3 11 7.5 5.5 2 10M28.5 41.5L25.5 49l-5.5 6M23 39l2.5-6.5 6-2 5.5 2 3 4.5 5.5 1.5"/>',
  ),
)
