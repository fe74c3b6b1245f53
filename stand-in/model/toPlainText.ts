const signs: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"' }

/** What a reader sees of an article's or a question's HTML: the explanations of words are hidden. */
export const toPlainText = (html: string) =>
  html
    .replace(/<span class="mark-popup">.*?<\/span>(?=<span class="mark-text">)/g, '')
    .replace(/<[^>]*>/g, '')
    .replace(/&(lt|gt|amp|quot);/g, (_, name: string) => signs[name]!)
