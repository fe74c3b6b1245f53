const readBlock = (text: string, name: string) =>
  new RegExp(`\\[${name}\\](.*?)\\[/${name}\\]`, 'is').exec(text)?.[1]!.trim() ?? ''

/** The question that has a selected passage explained. */
export const buildLookup = (selectedText: string, context: string) =>
  `[selected_text]\n${selectedText}\n[/selected_text]\n[context]\n${context}\n[/context]\n`

export const isLookup = (question: string) =>
  /^#reader_lookup|\[selected_text\].*\[\/selected_text\]/is.test(question.trim())

/** What such a question is about, for showing it. */
export function readLookup(question: string) {
  const selectedText = readBlock(question, 'selected_text')
  if (!selectedText) return undefined
  return { selectedText, context: readBlock(question, 'context'), query: readBlock(question, 'query') }
}
