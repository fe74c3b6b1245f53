/** The colours that readers mark text with. Ids are what the server stores. */
export const HIGHLIGHT_COLORS = [
  { id: 3, name: '黄色', colorVal: '#F1CE91', classVal: 'yellow-color-highlight' },
  { id: 4, name: '粉色', colorVal: '#F0949D', classVal: 'pink-color-highlight' },
  { id: 6, name: '蓝色', colorVal: '#80B3F8', classVal: 'blue-color-highlight' },
]

/** How a mark is drawn: as a background or as a line below the text. */
export const HIGHLIGHT_LINES = [
  { id: 0, name: '底色', lineVal: 'bg', lineClassVal: 'bg-line-highlight' },
  { id: 1, name: '直线', lineVal: 'solid', lineClassVal: 'solid-line-highlight' },
  { id: 2, name: '双线', lineVal: 'double', lineClassVal: 'double-line-highlight' },
  { id: 4, name: '波浪线', lineVal: 'wavy', lineClassVal: 'wavy-line-highlight' },
]

/** How an underline's stored `lineType` is drawn: old ones say "default". */
export const getLineClass = (lineType: string) => (lineType === 'default' ? 'solid-line-highlight' : lineType)

/** The marks of notes (1) and discussions (2) on the text. */
export const MARK_STYLES = [
  { id: 1, colorVal: '#2e9da466', classVal: 'note-color-highlight', lineClassVal: 'dashed-line-highlight' },
  {
    id: 2,
    colorVal: '#6849AB66',
    classVal: 'discuss-color-highlight',
    lineClassVal: 'dashed-line-highlight',
  },
]
