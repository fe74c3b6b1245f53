import type { Editor } from 'hugerte'
import { Notify } from 'quasar'
import { isPicture, refuseOthers } from './pictures'
import { areFilesMeant, readPasted } from './readPasted'

/** Only the files among what is pasted: the library takes words first. */
function keepFiles(files: File[]) {
  const data = new DataTransfer()
  for (const file of files) data.items.add(file)
  return data
}

/** What comes into the text by pasting and dropping. What can't come is never left out without a word. */
export function receivePasted(editor: Editor, hasUploads: boolean) {
  editor.on('paste drop', event => {
    const name = event.type === 'paste' ? 'clipboardData' : 'dataTransfer'
    const data = (event as unknown as Record<string, DataTransfer | null>)[name]
    if (!areFilesMeant(data)) return
    const files = [...data!.files]
    if (!files.every(isPicture)) refuseOthers(hasUploads)
    if (files.some(isPicture)) Object.assign(event, { [name]: keepFiles(files) })
    else event.preventDefault()
  })

  editor.on('PastePreProcess', event => {
    if (event.internal) return
    const { html, isPictureLost } = readPasted(event.content)
    event.content = html
    if (isPictureLost) Notify.create({ type: 'warning', message: '图片没有粘贴进来，请逐张复制或添加' })
  })
}
