/*
 * Draws line graphs, a coloured pH scale and bar charts of musical accents as SVG fragments,
 * joined and handed to `sheet`. For a graph, an exported function gives `plot` curves as functions
 * over 0 to 1; `plot` draws the axes, `drawCurve` samples the curves and `at` turns fractions into
 * pixels of one fixed frame. Extras such as ticks and captions come from the caller and are
 * painted last, over the curves. `scale` and `beats` read a short text instead and lay themselves
 * out from `WIDTH`.
 */
import { arrow, BLUE, box, line, LINE, sheet, SOFT_INK, WIDTH, write } from './parts.ts'

/**
 * In pixels, with y growing downwards. The captions in `profile` and `equilibrium` stand at fixed
 * pixels, so they must move along when this frame does.
 */
const [LEFT, RIGHT, TOP, BOTTOM] = [70, 560, 24, 260]
const colors = ['#0f9d6c', BLUE, '#b4531a', '#c2334d']

interface Curve {
  /** Height for a place, both from 0 to 1; what lies above 1 is cut off. */
  f: (x: number) => number
  label?: string
  color?: string
  isDashed?: boolean
}

/**
 * Turns y upside down: (0, 0) is the lower left corner at 70, 260, and (0.5, 0.5) becomes 315,
 * 142.
 */
const at = (x: number, y: number) => [
  Math.round(LEFT + x * (RIGHT - LEFT)),
  Math.round(BOTTOM - y * (BOTTOM - TOP)),
]

function drawCurve({ f, label = '', color = BLUE, isDashed }: Curve) {
  // Points above the frame are dropped, not flattened, so a steep curve just stops: n² reaches 400
  // / 400 = 1 at 20 items and ends there. The slack of 0.001 keeps a 1 that rounding has pushed
  // up.
  const points = Array.from({ length: 201 }, (_, n) => [n / 200, f(n / 200)] as const).filter(
    ([, y]) => y <= 1.001,
  )
  const path = points.map(([x, y]) => at(x, y).join(' ')).join('L')
  // The label sits beside the last point that was kept, so at least one point must lie within the
  // frame.
  const [x, y] = at(...points.at(-1)!)
  return (
    line(`M${path}`, color, 2.5, isDashed ? 'stroke-dasharray="8 6"' : '') +
    write(x! + 8, y! + 5, label, { size: 14, color, anchor: 'start' })
  )
}

const plot = (xName: string, yName: string, curves: Curve[], more = '') =>
  sheet(
    308,
    arrow(LEFT, BOTTOM, RIGHT + 14, BOTTOM, LINE, 1.5) +
      arrow(LEFT, BOTTOM, LEFT, TOP - 14, LINE, 1.5) +
      write((LEFT + RIGHT) / 2, BOTTOM + 35, xName, { size: 14, color: SOFT_INK }) +
      `<g transform="rotate(-90 34 ${(TOP + BOTTOM) / 2})">${write(34, (TOP + BOTTOM) / 2 + 5, yName, { size: 14, color: SOFT_INK })}</g>` +
      curves.map(drawCurve).join('') +
      more,
  )

/** How usual algorithms slow down, for up to 40 items. */
export const growth = () =>
  plot('数据量 n', '基本操作的次数', [
    { f: x => Math.log2(1 + x * 40) / 60, label: 'O(log n)', color: colors[0] },
    { f: x => (x * 40) / 190, label: 'O(n)', color: colors[1] },
    { f: x => (x * 40 * Math.log2(1 + x * 40)) / 260, label: 'O(n log n)', color: colors[2] },
    { f: x => (x * 40) ** 2 / 400, label: 'O(n²)', color: colors[3] },
  ])

const hill = (x: number, height: number) => height * Math.exp(-(((x - 0.5) / 0.13) ** 2))
/**
 * Falls smoothly from 0.5 to 0.18 and is at 0.34 in the middle; with a hill of 0.6 the curve is at
 * 0.94 there, still inside the frame.
 */
const slope = (x: number) => 0.5 - 0.32 / (1 + Math.exp(-(x - 0.5) / 0.05))

/** Energy on the way from what reacts to what results, without and with a catalyst. */
export const profile = () =>
  plot(
    '反应进程',
    '能量',
    [
      { f: x => slope(x) + hill(x, 0.6), color: colors[3] },
      { f: x => slope(x) + hill(x, 0.3), color: colors[0], isDashed: true },
    ],
    write(118, 136, '反应物', { size: 14 }) +
      write(520, 210, '生成物', { size: 14 }) +
      write(388, 50, '无催化剂', { size: 14, color: colors[3], anchor: 'start' }) +
      write(310, 150, '有催化剂', { size: 14, color: colors[0] }),
  )

/** pH of 25 ml of 0.1 mol/l hydrochloric acid while as strong a base is added. */
function getPh(volume: number) {
  const rest = (0.1 * (25 - volume)) / (25 + volume) // mol/l of acid that is left; below 0 of base too much
  // Solves h² - rest·h - 1e-14 = 0, which counts in water's own ions. With no acid left it gives
  // 1e-7, so pH 7 rather than the logarithm of 0.
  const acid = (rest + Math.sqrt(rest ** 2 + 4e-14)) / 2
  // With base in excess the same formula, its sign turned, gives the hydroxide; subtracting two
  // nearly equal numbers would lose the digits. 40 ml leave 0.023 mol/l, so about pH 12.4.
  return rest > 0 ? -Math.log10(acid) : 14 + Math.log10((-rest + Math.sqrt(rest ** 2 + 4e-14)) / 2)
}
export function titration() {
  const ticks = [0, 10, 20, 30, 40].map(volume => {
    const [x, y] = at(volume / 40, 0)
    return write(x!, y! + 15, String(volume), { size: 11, color: SOFT_INK })
  })
  const scale = [0, 7, 14].map(ph =>
    write(LEFT - 12, at(0, ph / 14)[1]! + 4, String(ph), { size: 11, color: SOFT_INK }),
  )
  // The higher pH has the smaller y: 91 for pH 10 and 122 for 8.2, so the band is 31 high.
  const [, high] = at(0, 10 / 14)
  const [, low] = at(0, 8.2 / 14)
  const range = `<rect x="${LEFT}" y="${high}" width="${RIGHT - LEFT}" height="${low! - high!}" fill="#f6c9d4" opacity=".6"/>`
  return plot(
    '加入的氢氧化钠（毫升）',
    'pH',
    [{ f: x => getPh(x * 40) / 14 }],
    range +
      write(LEFT + 84, high! + 20, '酚酞的变色范围', { size: 13, color: '#a8325a' }) +
      ticks.join('') +
      scale.join(''),
  )
}

/** Two opposite reactions that come to run equally fast. */
export const equilibrium = () =>
  plot(
    '时间',
    '反应速率',
    [
      { f: x => 0.42 + 0.5 * Math.exp(-x * 6), color: BLUE },
      { f: x => 0.42 - 0.42 * Math.exp(-x * 6), color: colors[3] },
    ],
    write(190, 70, '正反应', { size: 14, color: BLUE }) +
      write(170, 234, '逆反应', { size: 14, color: colors[3] }) +
      write(440, 146, '达到平衡，两者相等', { size: 14, color: SOFT_INK }),
  )

/** Things on the pH scale: "胃液 1.5; 血液 7.4". */
export function scale(spec: string) {
  const hue = (ph: number) => Math.round((ph / 14) * 270)
  const x = (ph: number) => 30 + (ph / 14) * (WIDTH - 60)
  // Each cell spans one whole step of pH and has its number at its left edge, which is why 14 is
  // written separately at the end.
  const cells = Array.from({ length: 14 }, (_, ph) => {
    const width = (WIDTH - 60) / 14
    return (
      `<rect x="${x(ph)}" y="92" width="${width}" height="30" fill="hsl(${hue(ph)} 62% 62%)"/>` +
      write(x(ph), 140, String(ph), { size: 12, color: SOFT_INK })
    )
  })
  // Three heights in turn keep the names of neighbours apart; the fourth thing is back at the
  // first height.
  const things = spec.split(/ ?; ?/).map((thing, n) => {
    const [name = '', ph] = thing.split(' ')
    const y = [34, 58, 78][n % 3]!
    return line(`M${x(Number(ph))} ${y + 5}V92`, '#a9b8c6') + write(x(Number(ph)), y, name, { size: 14 })
  })
  return sheet(158, cells.join('') + things.join('') + write(x(14), 140, '14', { size: 12, color: SOFT_INK }))
}

/** The accents of measures: "强 弱 = 四二拍 | 强 弱 弱 = 四三拍". */
export function beats(spec: string) {
  // Bar heights in pixels. An accent must be one of these three words, as others have no height to
  // draw.
  const heights: Record<string, number> = { 强: 84, 次强: 58, 弱: 32 }
  const panels = spec.split(' | ')
  const pitch = WIDTH / panels.length
  const drawn = panels.map((panel, n) => {
    const [accents = '', label = ''] = panel.split(/ ?= ?/)
    const names = accents.trim().split(' ')
    // Many beats share the panel's width less 40, each with a gap of 6; few beats stay 40 wide.
    const width = Math.min(40, (pitch - 40) / names.length - 6)
    const left = pitch * (n + 0.5) - (names.length * (width + 6)) / 2
    const bars = names.map((name, beat) => {
      const x = left + beat * (width + 6)
      const height = heights[name]!
      // Bars stand on a common floor at y 116. The first beat gets the stronger colour by its
      // place, whatever its accent.
      return (
        box(x, 116 - height, width, height, beat ? '#f2f6fa' : '#cfe2fb') +
        write(x + width / 2, 134, name, { size: 13, color: SOFT_INK })
      )
    })
    return bars.join('') + write(pitch * (n + 0.5), 162, label)
  })
  return sheet(180, drawn.join(''))
}
