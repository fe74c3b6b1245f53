/** What a panel of the picker tells its host, which alone changes the value. */
export type PanelEvent =
  | {
      type: 'selectDate'
      data: { year: number; month: number; date: number; hour: number; minute: number; second: number }
    }
  | { type: 'selectTime'; data: { hour: number; minute: number; second: number } }
  | { type: 'selectYear'; data: { year: number } }
  | { type: 'selectMonth'; data: { year: number; month: number } }
  | { type: 'showYear'; data: { from: 'date' | 'month' } }
  | { type: 'showMonth'; data: { from: 'date' } }
  | { type: 'showTime'; data: { from: 'time' } }
  | { type: 'cancelTime' }
