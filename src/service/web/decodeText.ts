/** Words that may stand percent-encoded in an address; any other text as it is. */
export function decodeText(text = '') {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
