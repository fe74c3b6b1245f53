/** Hands the user content that the page already has, as a download. */
export function saveBlob(content: Blob, fileName: string) {
  const href = URL.createObjectURL(content)
  Object.assign(document.createElement('a'), { href, download: fileName }).click()
  URL.revokeObjectURL(href)
}
