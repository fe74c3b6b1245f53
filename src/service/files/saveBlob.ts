/** Safari fetches the content some time after the click. */
const HELD_MS = 60_000

/** Hands the user content that the page already has, as a download. */
export function saveBlob(content: Blob, fileName: string) {
  const href = URL.createObjectURL(content)
  Object.assign(document.createElement('a'), { href, download: fileName }).click()
  setTimeout(() => URL.revokeObjectURL(href), HELD_MS)
}
