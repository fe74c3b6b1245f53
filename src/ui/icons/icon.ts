import { h, type FunctionalComponent } from 'vue'

type Size = number | string

interface Settings {
  color?: string
  width?: Size
  height?: Size
  size?: Size
}

/** Attributes of a `path`. */
type Path = Record<string, Size | undefined>

const root = { fill: 'none', 'stroke-linecap': 'round', 'stroke-linejoin': 'round', 'aria-hidden': 'true' }

/** A pictogram whose colours and size belong to the drawing, which is SVG markup. */
/* @__NO_SIDE_EFFECTS__ */
export function fixedIcon(
  width: number,
  height: number,
  drawing: string,
  viewBox = `0 0 ${width} ${height}`,
) {
  const icon: FunctionalComponent = () => h('svg', { ...root, width, height, viewBox, innerHTML: drawing })
  icon.props = [] // so that every attribute a screen sets lands on the `svg`
  return icon
}

/** A pictogram with properties; `defaults` names them all. */
/* @__NO_SIDE_EFFECTS__ */
export function icon<K extends keyof Settings>(
  name: string,
  defaults: Pick<Settings, K>,
  draw: (props: Pick<Settings, K>) => { root: Path; paths: Path[] },
) {
  const component: FunctionalComponent<Pick<Settings, K>> = props => {
    const drawing = draw(props)
    return h(
      'svg',
      { ...root, ...drawing.root },
      drawing.paths.map(path => h('path', path)),
    )
  }
  component.displayName = name
  component.props = Object.fromEntries(
    Object.entries(defaults).map(([key, value]) => [key, { default: value }]),
  ) as never
  return component
}
