/*
 * Draws a banner as one SVG text that holds two layouts of the same motif, one for broad boxes and
 * one for narrow ones. A name picks the colours, texts and motif from a fixed table; both layouts
 * are then written over a shared gradient, and a style rule inside the picture hides one of them.
 */
import { escapeXml } from './svg.ts'

interface Banner {
  /**
   * Gradient stops, from the top left corner to the bottom right one.
   */
  colors: [string, string]
  /** Title and second line; on phones the shorter ones. */
  wide: [string, string]
  /**
   * Shown below a width of 600 px.
   */
  narrow: [string, string]
  /**
   * SVG markup that goes in unescaped, unlike the texts. It is drawn for a field of about 320 by
   * 300: the wide layout moves it to x 800 to 1120 of 1200, the narrow one scales it by .8, so
   * that it ends at 430 + 256 = 686 of 720.
   */
  motif: string
}

// prettier-ignore
const openBook = '<circle cx="160" cy="150" r="150" fill="#fff" opacity=".07"/><circle cx="160" cy="150" r="105" fill="#fff" opacity=".08"/><path d="M160 96c-34-22-74-30-120-30v130c46 0 86 8 120 32 34-24 74-32 120-32V66c-46 0-86 8-120 30z" fill="#fff"/><path d="M160 96v132" stroke="#bcd6f5" stroke-width="5"/><path d="M66 98c26 2 46 7 66 17M66 124c26 2 46 7 66 17M66 150c26 2 46 7 66 17" stroke="#bcd6f5" stroke-width="7" stroke-linecap="round" fill="none"/><path d="m190 176 26-34 22 16 22-40" stroke="#31c9e0" stroke-width="9" fill="none" stroke-linecap="round" stroke-linejoin="round"/>'
// prettier-ignore
const stackedCards = '<circle cx="160" cy="150" r="150" fill="#fff" opacity=".06"/><g stroke="#fff" stroke-width="4"><rect x="60" y="196" width="200" height="46" rx="10" fill="#fff" fill-opacity=".14"/><rect x="60" y="144" width="200" height="46" rx="10" fill="#fff" fill-opacity=".22"/><rect x="60" y="92" width="200" height="46" rx="10" fill="#7fe0d0" fill-opacity=".9"/></g><path d="M160 76V28m-16 16 16-16 16 16" stroke="#fff" stroke-width="9" fill="none" stroke-linecap="round" stroke-linejoin="round"/>'
// prettier-ignore
const classCode = '<circle cx="160" cy="150" r="150" fill="#fff" opacity=".07"/><rect x="40" y="96" width="240" height="108" rx="18" fill="#fff"/><g fill="#b4531a" font-size="56" font-weight="700" text-anchor="middle"><text x="82" y="170">K</text><text x="134" y="170">7</text><text x="186" y="170">M</text><text x="238" y="170">2</text></g><path d="M62 220h40m12 0h40m12 0h40m12 0h40" stroke="#fff" stroke-width="7" stroke-linecap="round" opacity=".7"/>'
// prettier-ignore
const soundWaves = '<circle cx="160" cy="150" r="150" fill="#fff" opacity=".07"/><g stroke="#fff" stroke-width="14" stroke-linecap="round"><path d="M50 134v32M82 108v84M114 74v152M146 120v60M178 92v116M210 58v184M242 112v76M274 138v24"/></g>'

/**
 * Entries may share a motif: a change to `stackedCards` shows in both `algorithms` and `tech`.
 */
const banners: Record<string, Banner> = {
  season: {
    colors: ['#063f9f', '#0a74cf'],
    wide: ['让每一本教材，都能动手学', '新学期数字教材选用通道已开放'],
    narrow: ['秋季选书季', '新学期教材，开卷即学'],
    motif: openBook,
  },
  algorithms: {
    colors: ['#0b4a57', '#12877f'],
    wide: ['《数据结构与算法基础》上线', '一边读，一边把代码跑起来'],
    narrow: ['数据结构上新', '一边读，一边跑代码'],
    motif: stackedCards,
  },
  classes: {
    colors: ['#96400f', '#d9793a'],
    wide: ['输入班级码，和同学一起学', '老师发布的任务，都在教材里'],
    narrow: ['班级码加入课堂', '任务都在教材里'],
    motif: classCode,
  },
  art: {
    colors: ['#5a1f38', '#a2506a'],
    wide: ['听得见的教材', '江南艺术学院音乐类数字教材专区'],
    narrow: ['听得见的教材', '音乐类数字教材专区'],
    motif: soundWaves,
  },
  tech: {
    colors: ['#123a5e', '#2a7ea8'],
    wide: ['从读懂到做出', '滨海理工学院智能制造教材专区'],
    narrow: ['从读懂到做出', '智能制造教材专区'],
    motif: stackedCards,
  },
}

/** Fills whatever box shows it: broad boxes get the long title, narrow ones the short one with the motif in full. */
export function drawBanner(name: string) {
  const banner = banners[name]
  // Callers must be ready for undefined instead of a picture.
  if (!banner) return
  // The text's place follows from font size and height. Wide, with 44 and 300: both lines start at
  // x 70.4, the title's baseline is at 135, and the second line, half as large, stands at 135 +
  // 50.6 = 185.6.
  const { colors, wide, narrow, motif } = banner
  const layout = (
    kind: string,
    width: number,
    height: number,
    at: string,
    [title, line]: string[],
    size: number,
  ) =>
    `<svg class="${kind}" viewBox="0 0 ${width} ${height}"><g transform="${at}">${motif}</g><g fill="#fff">` +
    `<text x="${size * 1.6}" y="${height * 0.45}" font-size="${size}" font-weight="700">${escapeXml(title!)}</text>` +
    `<text x="${size * 1.6}" y="${height * 0.45 + size * 1.15}" font-size="${size * 0.5}" opacity=".86">${escapeXml(line!)}</text></g></svg>`
  // The outer element has no viewBox, so that the gradient fills a box of any shape, while each
  // inner one scales its layout in proportion.
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" font-family="'PingFang SC','Noto Sans CJK SC','Microsoft YaHei',sans-serif">` +
    `<style>.wide{display:none}@media(min-width:600px){.wide{display:inline}.narrow{display:none}}</style>` +
    `<defs><linearGradient id="sky" x2="1" y2="1"><stop stop-color="${colors[0]}"/><stop offset="1" stop-color="${colors[1]}"/></linearGradient></defs>` +
    `<rect width="100%" height="100%" fill="url(#sky)"/>` +
    `${layout('wide', 1200, 300, 'translate(800 0)', wide, 44)}${layout('narrow', 720, 330, 'translate(430 50) scale(.8)', narrow, 46)}</svg>`
  )
}
