/**
 * Supplies the choices that the map's style controls offer: a label to show and the value that is
 * applied. Two small builders turn pairs or plain numbers into such options. Some choices depend
 * on the layout of the map and are worked out by functions, and the previews at the end are looked
 * up by an option's value. A value added to the shapes or line styles therefore needs a preview
 * under the same key.
 */
export interface Option<Value = string> {
  name: string
  value: Value
}
/**
 * `Value` is inferred as the union of the literals given, so comparing an option's value with a
 * misspelt one fails to compile.
 */
const toOptions = <Value extends string | number>(pairs: [name: string, value: Value][]): Option<Value>[] =>
  pairs.map(([name, value]) => ({ name, value }))
/**
 * The label is text while the value stays a number: 1.5 becomes `{ name: '1.5', value: 1.5 }`.
 */
const toSameOptions = (values: number[]) => values.map(value => ({ name: String(value), value }))

/**
 * The values are CSS font lists: the browser takes the first font it has, so the order matters.
 */
export const fontFamilyList = toOptions([
  ['宋体', '宋体, SimSun, Songti SC'],
  ['微软雅黑', '微软雅黑, Microsoft YaHei'],
  ['楷体', '楷体, 楷体_GB2312, SimKai, STKaiti'],
  ['黑体', '黑体, SimHei, Heiti SC'],
  ['隶书', '隶书, SimLi'],
  ['Andale Mono', 'andale mono'],
  ['Arial', 'arial, helvetica, sans-serif'],
  ['arialBlack', 'arial black, avant garde'],
  ['Comic Sans Ms', 'comic sans ms'],
  ['Impact', 'impact, chicago'],
  ['Times New Roman', 'times new roman'],
  ['Sans-Serif', 'sans-serif'],
  ['serif', 'serif'],
])
export const fontSizeList = toSameOptions([10, 12, 16, 18, 24, 32, 48])
export const lineHeightList = toSameOptions([1, 1.5, 2, 2.5, 3])
/** Widths of lines and borders, and the radius of borders. */
export const widthList = toSameOptions([0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10])
export const lineRadiusList = toSameOptions([0, 2, 5, 7, 10, 12, 15])

/**
 * One string cut at its spaces, 36 colours and `transparent`. The space at the end of the first
 * two rows keeps the neighbouring colours apart.
 */
export const colorList = (
  '#4D4D4D #999999 #FFFFFF #F44E3B #FE9200 #FCDC00 #DBDF00 #A4DD00 #68CCCA #73D8FF #AEA1FF #FDA1FF ' +
  '#333333 #808080 #cccccc #D33115 #E27300 #FCC400 #B0BC00 #68BC00 #16A5A5 #009CE0 #7B64FF #FA28FF ' +
  '#000000 #666666 #B3B3B3 #9F0500 #C45100 #FB9E00 #808900 #194D33 #0C797D #0062B1 #653294 #AB149E transparent'
).split(' ')

/** The values are patterns of SVG. */
export const borderDasharrayList = toOptions([
  ['实线', 'none'],
  ['虚线1', '5,5'],
  ['虚线2', '10,10'],
  ['虚线3', '20,10,5,5,5,10'],
  ['虚线4', '5, 5, 1, 5'],
  ['虚线5', '15, 10, 5, 10, 15'],
  ['虚线6', '1, 5'],
])
export const shapeList = toOptions([
  ['矩形', 'rectangle'],
  ['菱形', 'diamond'],
  ['平行四边形', 'parallelogram'],
  ['圆角矩形', 'roundedRectangle'],
  ['八角矩形', 'octagonalRectangle'],
  ['外三角矩形', 'outerTriangularRectangle'],
  ['内三角矩形', 'innerTriangularRectangle'],
  ['椭圆', 'ellipse'],
  ['圆', 'circle'],
])
export const lineStyleList = toOptions([
  ['直线', 'straight'],
  ['曲线', 'curve'],
  ['直连', 'direct'],
])
export const backgroundRepeatList = toOptions([
  ['不重复', 'no-repeat'],
  ['重复', 'repeat'],
  ['水平方向重复', 'repeat-x'],
  ['垂直方向重复', 'repeat-y'],
])
/**
 * The first two values mean the same place in CSS but differ as strings, so a select can tell them
 * apart.
 */
export const backgroundPositionList = toOptions([
  ['默认', '0% 0%'],
  ['左上', 'left top'],
  ['左中', 'left center'],
  ['左下', 'left bottom'],
  ['右上', 'right top'],
  ['右中', 'right center'],
  ['右下', 'right bottom'],
  ['中上', 'center top'],
  ['居中', 'center center'],
  ['中下', 'center bottom'],
])
export const backgroundSizeList = toOptions([
  ['自动', 'auto'],
  ['覆盖', 'cover'],
  ['保持', 'contain'],
])
export const newNodeBehaviorList = toOptions([
  ['激活新节点及进入编辑', 'default'],
  ['不激活新节点', 'notActive'],
  ['只激活新节点，不进入编辑', 'activeOnly'],
])

/** Which styles a connecting line has in a layout, besides "straight". */
const CURVED = ['logicalStructure', 'mindMap', 'verticalTimeline']
/**
 * Whatever can be curved can also be direct; this layout has direct lines but no curved ones.
 */
const DIRECT = [...CURVED, 'organizationStructure']
/**
 * Filters `lineStyleList`, so its order stays. `mindMap` gets all three styles,
 * `organizationStructure` gets straight and direct, and a layout in neither list gets straight
 * alone.
 */
export const listLineStyles = (layout: string) =>
  lineStyleList.filter(
    ({ value }) => value === 'straight' || (value === 'curve' ? CURVED : DIRECT).includes(layout),
  )
/** The layouts whose straight lines have round corners. */
export const hasRoundLines = (layout: string) => CURVED.includes(layout)

/** Paths for the options of a select, by kind and value: 60 × 26, dashes 120 × 34. */
export const shapePreviewPaths: Record<string, string> = {
  rectangle: 'M4 3H56V21H4z',
  diamond: 'M4 12 30 3 56 12 30 21z',
  parallelogram: 'M10 3H56L50 21H4z',
  roundedRectangle: 'M13 3H47a9 9 0 0 1 0 18H13a9 9 0 0 1 0-18z',
  octagonalRectangle: 'M4 9 10 3H50L56 9V15L50 21H10L4 15z',
  outerTriangularRectangle: 'M4 12 10 3H50L56 12 50 21H10z',
  innerTriangularRectangle: 'M10 12 4 3H56L50 12 56 21H4z',
  ellipse: 'M4 12a26 9 0 0 1 52 0 26 9 0 0 1-52 0z',
  circle: 'M21 12a9 9 0 0 1 18 0 9 9 0 0 1-18 0z',
}
/**
 * All three share the stem from 18 to 30 and end at the same two points; only the way there
 * differs.
 */
export const lineStylePreviews: Record<string, string> = {
  straight: 'M18 14H30M42 5H30V23H42',
  curve: 'M18 14H30M42 5Q30 5 30 14 30 23 42 23',
  direct: 'M18 14H30M42 5 30 14 42 23',
}
