/** Marker icons; a node has one of each group at most. */
export interface IconGroup {
  name: string
  type: string
  /** `icon` is SVG markup or the address of a picture. */
  list: { name: string; icon: string }[]
}

const pictures = import.meta.glob<string>('./marks/*.png', {
  eager: true,
  query: '?inline',
  import: 'default',
})
const listPictures = (group: string) =>
  Object.entries(pictures)
    .filter(([path]) => path.startsWith(`./marks/${group}-`))
    .map(([path, icon]) => ({ name: String(Number(/(\d+)\.png$/.exec(path)![1])), icon }))

/** The editor's own icons, beside those of the engine. They lie in the page, so that exports have them too. */
export const nodeIconList: IconGroup[] = [
  { name: '多彩标记图标', type: 'sign2', list: listPictures('sign2') },
  { name: '学习图标', type: 'study', list: listPictures('study') },
]
