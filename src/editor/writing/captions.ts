import type { Editor } from 'hugerte'

const isMeaningful = (text: string | null | undefined): text is string =>
  !!text?.trim() && !/^\d+$/.test(text.trim())

/** The last piece of an address, if that names anything. */
function readName(address: string) {
  const name = address.split(/[?#]/)[0]!.split('/').pop()!
  return name !== address && name.length < 100 ? name : ''
}

/** Pictures that come with an empty caption get their title or the name of their file when they are selected. */
export function fillCaptions(editor: Editor) {
  /** Titles by address: the dialog for pictures drops them. */
  const titles = new Map<string, string>()

  editor.on('SetContent', () => {
    for (const image of editor.getBody().querySelectorAll('img')) {
      const title = image.title || image.alt
      if (isMeaningful(title)) titles.set(image.src, title)
    }
  })
  editor.on('NodeChange', ({ element }) => {
    const image = element.nodeName === 'IMG' ? (element as HTMLImageElement) : undefined
    const caption = image?.closest('figure')?.querySelector('figcaption')
    if (!image || !caption || !/^(caption|\d*)$/i.test(caption.textContent.trim())) return
    const own = image.title || image.alt
    const text =
      titles.get(image.src) ?? (isMeaningful(own) ? own : readName(image.getAttribute('src') ?? ''))
    if (!isMeaningful(text) || text.length >= 200) return
    caption.textContent = text
    image.title ||= text
  })
}
