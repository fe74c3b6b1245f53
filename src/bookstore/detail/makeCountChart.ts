/*
 * Turns named counts into the options of an ECharts bar chart, with sizes picked by the window's
 * width. It draws nothing itself and keeps no state, so a new width needs a new call.
 */
import type { EChartsCoreOption } from 'echarts/core'

export interface Count {
  name: string
  value: number
}

const PALETTE = ['#0A62A4', '#00A986', '#64B34B', '#8BD16E', '#00A9E0', '#008BB3', '#47489A', '#744A9E']

/** Sizes by the window's width; px where no unit stands. */
const SIZES = [
  { upTo: 420, tooltip: 10, left: '25%', right: '15%', label: 11, gap: 8, value: 12, bar: '50%' },
  { upTo: 768, tooltip: 12, left: '22%', right: '12%', label: 12, gap: 10, value: 14, bar: '55%' },
  { upTo: 1024, tooltip: 13, left: '20%', right: '10%', label: 13, gap: 10, value: 16, bar: '60%' },
  { upTo: Infinity, tooltip: 14, left: '20%', right: '10%', label: 14, gap: 10, value: 18, bar: '60%' },
]

/** One horizontal bar for each count, the first at the top. */
export function makeCountChart(counts: Count[], windowWidth: number): EChartsCoreOption {
  // The first row that is wide enough wins, so SIZES must stay in ascending order: 768 takes the
  // second row, 769 the third. Infinity at the end is what justifies the `!`.
  const size = SIZES.find(({ upTo }) => windowWidth <= upTo)!
  return {
    grid: { top: '5%', bottom: '8%', left: size.left, right: size.right },
    xAxis: { type: 'value', show: false },
    yAxis: {
      type: 'category',
      inverse: true,
      data: counts.map(({ name }) => name),
      axisLine: { show: false },
      axisTick: { show: false },
      axisLabel: { color: '#333', fontSize: size.label, margin: size.gap },
    },
    series: {
      type: 'bar',
      barWidth: size.bar,
      label: { show: true, position: 'right', fontSize: size.value, fontWeight: 700 },
      data: counts.map(({ value }, index) => {
        // Colours start over after the eighth bar: index 8 gets the first one again. Bar and label
        // share theirs.
        const color = PALETTE[index % PALETTE.length]
        return { value, itemStyle: { color }, label: { color } }
      }),
    },
    tooltip: {
      trigger: 'axis',
      axisPointer: { type: 'shadow' },
      textStyle: { fontSize: size.tooltip },
      renderMode: 'richText', // else names are read as HTML
      // With the axis as trigger, ECharts passes a list with one entry per series, and there is
      // one series here.
      formatter: ([{ name, value }]: [Count]) => `${name}: ${value}`,
    },
  }
}
