import type { TaskAttributes } from '../../../src/service/api/taskRecords.ts'
import { escapeXml } from '../../drawings/svg.ts'

const getExtension = (address: string) => /\.\w+(?=#|$)/.exec(address)?.[0]
const toName = (name: string) => `<span class="card-name">${escapeXml(name)}</span>`

/** What "@kind name | rest" embeds, and what its card shows until the client puts a task card there. */
const kinds: Record<string, (name: string, rest: string) => { resource: TaskAttributes; card: string }> = {
  // @video name | address of the film | address of its cover
  video(name, rest) {
    const [url = '', cover] = rest.split(' | ')
    const poster = cover ? ` poster="${cover}"` : ''
    const player = `<video src="${url}"${poster} preload="none"></video>`
    return {
      resource: { type: 'video', ext: getExtension(url), url, cover },
      card: `<span class="video-wrap">${player}</span>${toName(name)}`,
    }
  },
  // @audio name | notes to be played, as in drawings/playNotes.ts
  audio: (name, notes) => ({
    resource: { type: 'audio', ext: '.wav', url: `/files/sound/${encodeURIComponent(notes)}.wav` },
    card:
      `<span class="audio-disk"></span>${toName(name)}` +
      `<span class="audio-control"><img class="play" src="./static/img/icon_readArea_audio.svg" alt="播放"></span>`,
  }),
  // @file name | address
  file: (name, url) => ({
    resource: { type: 'file', ext: getExtension(url), url },
    card: toName(name),
  }),
  // @reading name | id of an article that is recommended
  reading: (name, url) => ({ resource: { type: 'reading', url }, card: toName(name) }),
  // @code name: an exercise of the code-practice site
  code: name => ({ resource: { type: 'code' }, card: toName(name) }),
  // @simulation name | address of its page | address of its cover | its id on another platform
  simulation(name, rest) {
    const [url = '', cover, thirdid] = rest.split(' | ')
    return { resource: { type: 'code', subtype: 'code_h5', url, cover, thirdid }, card: toName(name) }
  },
  // @paper name: homework of the book
  paper: name => ({ resource: { type: 'paper' }, card: toName(name) }),
}

export function makeResource(line: string, resourceid: number) {
  const [, kind = '', name = '', rest = ''] = /^@(\w+) ([^|]+?)(?: \| (.+))?$/.exec(line) ?? []
  const { resource, card } = kinds[kind]!(name, rest)
  const attributes: TaskAttributes = { ...resource, name, resourceid }
  const data = Object.entries(attributes)
    .filter(([, value]) => value !== undefined)
    .map(([field, value]) => `data-ebook-${field}="${escapeXml(String(value))}"`)
  return {
    resource: attributes,
    content: `<span class="ebook-card mceNonEditable" ${data.join(' ')}>${card}</span>`,
  }
}
