/*
 * Draws the small pictures that stand for publishers, colleges and people, as SVG strings built
 * from a name. Hashing the name chooses colours and features, so nothing has to be stored and the
 * same name gives the same picture again. Logos widen with the measured name, and both college
 * pictures share one seal.
 */
import { escapeXml, hash, icon, measure, svg } from './svg.ts'

/**
 * Changing the number or order of these colours recolours existing logos, seals and portraits,
 * because pick takes the hash modulo the length.
 */
const colors = ['#0d3b8c', '#0f6d73', '#7a2e46', '#b4531a', '#2e6b4f', '#5b3f8f', '#1e5a8a', '#8a3b2f']
const pick = (name: string) => colors[hash(name) % colors.length]!

/** An icon in white, for the coloured badge that holds it. */
export const drawIcon = (name: string, size = 48) => svg(size, size, icon(name, 0, 0, size / 24))

/** A publisher's name beside its sign. */
export const drawPressLogo = (name: string, sign: string) =>
  svg(
    84 + measure(name) * 26,
    56,
    `<rect width="56" height="56" rx="14" fill="${pick(name)}"/>${icon(sign, 10, 10, 1.5)}` +
      `<text x="72" y="38" font-size="26" font-weight="700" fill="${pick(name)}">${escapeXml(name)}</text>`,
  )

/** A college's round seal with the first two signs of its name. */
function drawSeal(name: string) {
  // Returns bare shapes without an svg element, so that the seal can fill a 120 square alone or
  // stand at the left of the longer logo.
  const color = pick(name)
  return (
    `<circle cx="60" cy="60" r="57" fill="${color}"/><circle cx="60" cy="60" r="50" fill="none" stroke="#fff" stroke-width="1.5" opacity=".7"/>` +
    `<text x="60" y="66" text-anchor="middle" font-size="34" font-weight="700" fill="#fff">${escapeXml(name.slice(0, 2))}</text>` +
    `<path d="M36 82c9-5 17-5 24 0 7-5 15-5 24 0v10c-9-4-17-4-24 1-7-5-15-5-24-1z" fill="#fff" opacity=".85"/>`
  )
}
export const drawCollege = (name: string) => svg(120, 120, drawSeal(name))

/** The seal with the college's whole name. */
export const drawCollegeLogo = (name: string) =>
  svg(
    140 + measure(name) * 44,
    120,
    `${drawSeal(name)}<text x="138" y="76" font-size="44" font-weight="700" fill="${pick(name)}">${escapeXml(name)}</text>`,
  )

const skins = ['#f2d3bd', '#eec5a6', '#f6dccb']
const hairs = ['#2b2a2e', '#3d3029', '#4b4a50', '#6d6a70']

/** Somebody's portrait; the name decides how they look. */
export function drawPortrait(name: string) {
  // One hash drives the features through different remainders. For 7: skin 1, hair 3, long hair
  // because it is odd, and no glasses because 7 % 5 is 2. Hair colour and length are linked: long
  // hair comes with hair 1 or 3.
  const look = hash(name)
  const [skin, hair, coat] = [skins[look % 3]!, hairs[look % 4]!, pick(name)]
  // Must be painted before the coat and the face, which cover its middle and leave hair showing at
  // the sides.
  const longHair = `<path d="M52 74c0-60 96-60 96 0v62H52z" fill="${hair}"/>`
  const glasses = `<g fill="none" stroke="#3c444d" stroke-width="3"><circle cx="84" cy="88" r="11"/><circle cx="116" cy="88" r="11"/><path d="M95 87h10"/></g>`
  return svg(
    200,
    200,
    `<path d="M0 0h200v200H0z" fill="${coat}" opacity=".16"/>${look % 2 ? longHair : ''}` +
      `<path d="M28 200c4-46 34-58 72-58s68 12 72 58z" fill="${coat}"/><path d="M84 120h32v30a16 16 0 0 1-32 0z" fill="${skin}"/>` +
      `<ellipse cx="100" cy="88" rx="36" ry="42" fill="${skin}"/><path d="M62 84c-4-62 80-62 76 0-8-14-16-22-30-24-18 2-36 6-46 24z" fill="${hair}"/>` +
      `${look % 5 < 2 ? glasses : '<g fill="#3c444d"><circle cx="85" cy="90" r="3"/><circle cx="115" cy="90" r="3"/></g>'}` +
      `<path d="M89 110c7 6 15 6 22 0" fill="none" stroke="#b5705a" stroke-width="3" stroke-linecap="round"/>`,
  )
}

/** Stands in for a person's missing picture, and for a book's missing cover. */
export const drawNobody = () =>
  svg(
    200,
    200,
    '<path d="M0 0h200v200H0z" fill="#dfe7ee"/><circle cx="100" cy="80" r="34" fill="#a9b8c6"/><path d="M36 200c4-48 30-66 64-66s60 18 64 66z" fill="#a9b8c6"/>',
  )
/**
 * The icon is 24 units wide, so at scale 4 it takes 96 and leaves 102 on either side of the 300.
 */
export const drawNoCover = () =>
  svg(300, 400, `<path d="M0 0h300v400H0z" fill="#e6edf4"/>${icon('r-text', 102, 140, 4, '#a9b8c6')}`)
