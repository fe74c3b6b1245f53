import type { EChartsCoreOption } from 'echarts/core'
import type { TaskPaperStatistics } from '@/service/api/taskStatistics'
import { readRate } from './askedQuestion'

interface Slice {
  name: string
  value: number
  color: string
}

export const listCompletion = ({ completedCnt = 0, incompleteCnt = 0 }: TaskPaperStatistics): Slice[] => [
  { name: '已完成', value: completedCnt, color: '#1F8CFF' },
  { name: '未完成', value: incompleteCnt, color: '#ff9B7B' },
]
export const listScoreBands = (paper: TaskPaperStatistics): Slice[] => [
  { name: '90分及以上', value: paper.scoreLevel1 ?? 0, color: '#3B73C8' },
  { name: '80-89分', value: paper.scoreLevel2 ?? 0, color: '#FA7823' },
  { name: '60-79分', value: paper.scoreLevel3 ?? 0, color: '#FFBE00' },
  { name: '0-59分', value: paper.scoreLevel4 ?? 0, color: '#A5A5A5' },
]

// Colours of words come from the page, so that charts are read in every theme. Tooltips show names as text.
const tooltip = { renderMode: 'richText', confine: true }

export const makePie = (slices: Slice[], ink: string, isShareTold = false): EChartsCoreOption => ({
  tooltip: { ...tooltip, formatter: `{b}：{c}人${isShareTold ? ' ({d}%)' : ''}` },
  legend: { orient: 'vertical', right: 16, top: 'center', icon: 'roundRect', textStyle: { color: ink } },
  series: {
    type: 'pie',
    stillShowZeroSum: false, // equal slices would say that there are results
    radius: '50%',
    center: ['33%', '50%'], // between the labels of a narrow card and its names
    percentPrecision: 0,
    label: { formatter: '{d}%', color: ink },
    labelLine: { length: 4, length2: 4 },
    data: slices.map(({ name, value, color }) => ({
      ...{ name, value, itemStyle: { color } },
      ...(!value && { label: { show: false }, labelLine: { show: false } }),
    })),
  },
})

const rateAxis = (ink: string) => ({
  type: 'value',
  min: 0,
  max: 100,
  interval: 20,
  axisLabel: { formatter: '{value}%', color: ink },
  splitLine: { lineStyle: { color: ink, opacity: 0.16 } },
})

export interface Rate {
  name: string
  value: number
}
export const listQuestionRates = ({ questionGroups = [] }: TaskPaperStatistics): Rate[] =>
  questionGroups
    .flatMap(({ questions }) => questions)
    .map(({ rightRate }, index) => ({ name: `第${index + 1}题`, value: readRate(rightRate) }))
export const listKnowledgeRates = ({ knowledgePoints = [] }: TaskPaperStatistics): Rate[] =>
  knowledgePoints.map(({ title, scoringRate }) => ({ name: title, value: readRate(scoringRate) }))

/** What a class knows least, the worst first. */
export const listWeakPoints = (paper: TaskPaperStatistics) =>
  listKnowledgeRates(paper)
    .filter(({ value }) => value < 100)
    .sort((a, b) => a.value - b.value)
    .slice(0, 5)

const ROOM_BEHIND_BARS = 88
const ROOM_FOR_BARS = 180
/** So wide bars have room beside the longest name, in px. */
export function getBarsWidth(rates: Rate[]) {
  const pen = document.createElement('canvas').getContext('2d')!
  pen.font = `bold 12px ${getComputedStyle(document.body).fontFamily}`
  const names = Math.max(48, ...rates.map(({ name }) => pen.measureText(name).width + 4))
  return Math.ceil(12 + names + 8 + ROOM_FOR_BARS + ROOM_BEHIND_BARS)
}

/** One horizontal bar for each, the first at the top. */
export const makeBars = (rates: Rate[], ink: string): EChartsCoreOption => ({
  tooltip: { ...tooltip, formatter: '{b}：{c}%' },
  grid: { left: 12, right: ROOM_BEHIND_BARS, top: 28, bottom: 8, containLabel: true },
  xAxis: { ...rateAxis(ink), position: 'top', name: '百分比(100%)', nameTextStyle: { color: ink } },
  yAxis: {
    type: 'category',
    inverse: true,
    data: rates.map(({ name }) => name),
    axisTick: { show: false },
    axisLabel: { color: ink },
  },
  series: {
    type: 'bar',
    barWidth: '40%',
    barMaxWidth: 50,
    itemStyle: { color: '#0082DC' },
    label: { show: true, position: 'right', formatter: '{c}%', color: ink },
    data: rates.map(({ value }) => value),
  },
})

/** The share of each option, as points on a line. */
export const makeLine = (rates: Rate[], ink: string): EChartsCoreOption => ({
  tooltip: { ...tooltip, trigger: 'axis', formatter: '{b}：{c}%' },
  grid: { left: 12, right: 24, top: 40, bottom: 8, containLabel: true },
  xAxis: { type: 'category', data: rates.map(({ name }) => name), axisLabel: { color: ink } },
  yAxis: { ...rateAxis(ink), name: '百分比 (100%)', nameTextStyle: { color: ink, align: 'left' } },
  series: {
    name: '选择比例',
    type: 'line',
    symbol: 'circle',
    symbolSize: 8,
    lineStyle: { width: 3 },
    itemStyle: { color: '#36a2eb' },
    areaStyle: { opacity: 0.2 },
    data: rates.map(({ value }) => value),
  },
})
