/** A file's content as Base64 text. */
export const toBase64 = (content: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    // A data URL has its Base64 text after the comma; the type before it is dropped.
    reader.onload = () => resolve(String(reader.result).split(',')[1] ?? '')
    reader.onerror = () => reject(reader.error!)
    reader.readAsDataURL(content)
  })

export function base64ToBlob(text: string, type: string) {
  // atob gives one character per byte, so each character code is that byte.
  const bytes = Uint8Array.from(atob(text), letter => letter.charCodeAt(0))
  return new Blob([bytes], { type })
}
