import type { Option } from '../data/options'

/** What stands before or in place of an option's name. */
export type Preview = 'font' | 'dash' | 'width' | 'shape' | 'lineStyle'

interface ControlBase {
  key: string
  label?: string
  isHidden?: boolean
}
/** One line of a panel: what it changes, and by what means. */
export type Control =
  | (ControlBase & { kind: 'color' | 'palette' | 'image' | 'switch' })
  | (ControlBase & {
      kind: 'select'
      options: Option<string | number>[]
      preview?: Preview
      placeholder?: string
    })
  | (ControlBase & {
      kind: 'slider'
      min: number
      max: number
      /** Also while it is being dragged. */
      isLive?: boolean
    })
  /** Chooses which of the following lines show. */
  | (ControlBase & { kind: 'tabs'; options: Option[] })
  /** A place for what only one panel has. */
  | (ControlBase & { kind: 'slot' })

export interface Section {
  title: string
  controls: Control[]
}
export type Values = Record<string, unknown>
