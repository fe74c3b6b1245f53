import MindMap from 'simple-mind-map'
import themes from 'simple-mind-map-plugin-themes'

interface ThemeOption {
  name: string
  value: string
  dark: boolean
}
const toOptions = (list: typeof themes.darkList, dark: boolean): ThemeOption[] =>
  list.map(({ name, value }) => ({ name, value, dark }))

/** Theme "default" is in the engine already. */
export const themeOptions: ThemeOption[] = [
  { name: '默认主题', value: 'default', dark: false },
  ...toOptions(themes.lightList, false),
  ...toOptions(themes.darkList, true),
]

export const isDarkTheme = (name: string) => themeOptions.some(({ value, dark }) => dark && value === name)

/** The engine's own colour of associative lines is that of a light ground. */
const PALE = '#c9ced6'

export function defineThemes() {
  for (const { value, theme } of themes.lightList) MindMap.defineTheme(value, theme)
  for (const { value, theme } of themes.darkList) {
    MindMap.defineTheme(value, { associativeLineColor: PALE, ...theme, associativeLineTextColor: PALE })
  }
}
