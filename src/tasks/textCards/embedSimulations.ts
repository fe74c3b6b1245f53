import type { TaskDetails } from '@/service/api/taskRecords'
import { settings } from '@/service/settings'
import { bus } from '@/service/state/bus'
import { isWebUrl } from '@/service/web/addresses'
import { encodeKey } from '@/service/web/encodeKey'
import { actAsButton } from '@/ui/actAsButton'
import { forEachMatch } from '@/ui/forEachMatch'
import { getResourceId } from '../getTaskKey'
import { getTaskUrl } from '../getTaskUrl'
import { fitFrame } from './fitFrame'
import './simulations.css'

const create = <Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  className: string,
  more: Partial<HTMLElementTagNameMap[Tag]> = {},
) => Object.assign(document.createElement(tag), { className, ...more })

function findCover(card: HTMLElement, item?: TaskDetails) {
  const key = item?.coverKey
  if (!key) return item?.attributes?.cover || card.dataset.ebookCover
  return /^https?:/.test(key) ? key : `${settings.fileServerOrigin}/Original/${encodeKey(key)}`
}

/** Shows a picture that opens the simulation, in place of one that runs. */
function showCover(card: HTMLElement, address: string, name: string) {
  let picture = card.querySelector<HTMLImageElement>('.third-party-ar-cover')
  if (!picture) {
    picture = create('img', 'third-party-ar-cover')
    const cover = create('div', 'vr_iframe third-party-ar-cover-wrapper')
    cover.append(picture)
    actAsButton(cover)
    card.querySelector('.vr_iframe')?.remove()
    card.append(cover)
  }
  Object.assign(picture, { src: address, alt: name })
}

function embed(card: HTMLElement, item?: TaskDetails) {
  // a click on the card reads them, too
  card.dataset.ebookUrl ||= (item && getTaskUrl(item)) ?? ''
  card.dataset.ebookName ||= item?.name || '虚拟仿真'
  const { ebookUrl: url, ebookName } = card.dataset
  const name = item?.name || ebookName
  const cover = findCover(card, item)
  if (!card.querySelector('iframe, .vr_iframe')) {
    if (!url || !isWebUrl(url)) return
    const enlarge = create('span', 'enlarge', { textContent: '打开' }) // larger, as a click on the name does
    actAsButton(enlarge)
    card.replaceChildren(create('span', 'card-name', { textContent: name }), enlarge)
    if (!cover) {
      const frame = create('iframe', 'vr_iframe', { loading: 'lazy', allowFullscreen: true, title: name })
      fitFrame(frame)
      frame.src = url
      card.append(frame)
    }
  }
  card.dataset.ebookModel = 'true'
  if (cover) showCover(card, cover, name)

  const opener = card.querySelector<HTMLElement>('.third-party-ar-cover-wrapper')
  if (!opener) return
  opener.onclick = event => {
    event.stopPropagation() // a click on the rest of the card opens it as well
    if (item) bus.emit('gotoComplete', { type: 'view', taskDetails: item })
  }
}

/**
 * Shows the simulations of an article in its text: running, or as a picture that opens them. To call again when the
 * article's tasks and resources have changed. Those that are tasks get a task card instead.
 */
export function embedSimulations(text: HTMLElement, items: TaskDetails[]) {
  forEachMatch(text, '.ebook-card[data-ebook-type="code"][data-ebook-subtype="code_h5"]', card => {
    const { ebookResourceid, blockId } = card.dataset
    const item = items.find(
      one =>
        (ebookResourceid && String(getResourceId(one)) === ebookResourceid) ||
        (blockId && one.blockId === blockId),
    )
    if (!item?.taskType) embed(card, item)
  })
}
