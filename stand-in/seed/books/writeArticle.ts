import type { ContentsHeading } from '../../../src/service/api/books.ts'
import type { TaskAttributes } from '../../../src/service/api/taskRecords.ts'
import { escapeXml, hash } from '../../drawings/svg.ts'
import { inlineHtml } from './inlineHtml.ts'
import { makeResource } from './makeResource.ts'

/** What one block of a source becomes. */
interface Element {
  tag: string
  content: string
  attributes?: string
  /** What it embeds: a video, a sound, a file, a simulation … */
  resource?: TaskAttributes
}

/** The address in a picture's brackets: a whole one, or what drawings/ shall draw, such as "stack: A B | A". */
const toPictureAddress = (spec: string) =>
  /^(\/|https?:)/.test(spec) ? spec : `/files/figure/${encodeURIComponent(spec)}.svg`

export const readPicture = (line: string) => {
  const [, caption = '', spec = ''] = /^!\[(.*)\]\((.+)\)$/.exec(line) ?? []
  return {
    caption: inlineHtml(caption),
    image: `<img src="${toPictureAddress(spec)}" alt="${escapeXml(caption)}">`,
  }
}

const code = ([first = '', ...lines]: string[]): Element => {
  const [language, ...classes] = first.slice(3).split(' ')
  return {
    tag: 'pre',
    attributes: `class="${[`language-${language}`, 'line-numbers new-textbook', ...classes].join(' ')}"`,
    content: `<code>${escapeXml(lines.slice(0, -1).join('\n'))}</code>`,
  }
}

const formula = (lines: string[]): Element => ({
  tag: 'p',
  attributes: 'class="formula"',
  content: `<span class="math-tex math-block">\\[${escapeXml(lines.join('\n').slice(2, -2).trim())}\\]</span>`,
})

const figures = (lines: string[]): Element => ({
  tag: 'div',
  attributes: 'class="figure-container"',
  content: lines
    .map(readPicture)
    .map(({ caption, image }) => `<figure>${image}<figcaption>${caption}</figcaption></figure>`)
    .join(''),
})

const gallery = ([, ...lines]: string[]): Element => {
  const slides = lines.map(readPicture)
  const spans = (name: string, contents: string[]) =>
    contents.map(content => `<span class="${name}">${content}</span>`).join('')
  return {
    tag: 'p',
    content:
      `<span class="ebook-card mceNonEditable" data-ebook-type="gallery">` +
      `<span class="gallery-${hash(lines.join())} swiper-container">` +
      `<span class="swiper-wrapper">${spans(
        'swiper-slide',
        slides.map(({ image }) => image),
      )}</span>` +
      `<span class="swiper-pagination"></span><span class="swiper-button-prev"></span><span class="swiper-button-next"></span></span>` +
      `<span class="gallery-names">${spans(
        'gallery-name',
        slides.map(({ caption }) => caption),
      )}</span></span>`,
  }
}

const toParagraphs = (texts: string[]) =>
  texts
    .filter(Boolean)
    .map(text => `<p class="p">${inlineHtml(text)}</p>`)
    .join('')

const boxKinds: Record<string, string> = { 提示: 'tip', 说明: 'explain', 注意: 'notice', 警告: 'warn' }
const box = (lines: string[]): Element => {
  const [title = '', ...rest] = lines.map(line => line.replace(/^> ?/, ''))
  const kind = boxKinds[title.slice(0, 2)]
  if (!kind) return { tag: 'blockquote', content: toParagraphs([title, ...rest]) }
  const icon = `<span class="tip-icon"><img src="/files/tip/${kind}.svg" alt=""></span>`
  return {
    tag: 'div',
    attributes: `class="ebook-tip ${kind}"`,
    content: `<header>${icon}${inlineHtml(title)}</header>${toParagraphs(rest)}`,
  }
}

const list = (lines: string[]): Element => ({
  tag: lines[0]!.startsWith('-') ? 'ul' : 'ol',
  content: lines.map(line => `<li>${inlineHtml(line.replace(/^\S+ /, ''))}</li>`).join(''),
})

/** A table with blanks is a work order, which students fill in and hand in as a whole. */
const table = ([head = '', , ...rows]: string[], key: number): Element => {
  const toRow = (row: string, tag: string) => {
    const cells = row.split('|').slice(1, -1)
    const toCell = (text: string) => {
      const [, field] = /^\{\?(\w+)\}$/.exec(text) ?? []
      return field ? `<${tag} data-field-id="${field}"></${tag}>` : `<${tag}>${inlineHtml(text)}</${tag}>`
    }
    return `<tr>${cells.map(cell => toCell(cell.trim())).join('')}</tr>`
  }
  const body = rows.map(row => toRow(row, 'td')).join('')
  const attributes = body.includes('data-field-id') ? `data-ebook-type="ticket" data-ticket-id="${key}"` : ''
  return { tag: 'table', attributes, content: `<thead>${toRow(head, 'th')}</thead><tbody>${body}</tbody>` }
}

/** How the blocks of a source begin, and what they become. Empty lines stand between blocks. */
const forms: [beginning: RegExp, write: (lines: string[], key: number) => Element][] = [
  // ## Heading
  [
    /^#+ /,
    ([line = '']) => ({ tag: `h${line.indexOf(' ')}`, content: inlineHtml(line.replace(/^#+ /, '')) }),
  ],
  // ```c … ``` a code sample
  [/^```/, code],
  // $$ … $$ a formula of its own
  [/^\$\$/, formula],
  // ![caption](stack: A B | A) one or more figures side by side; stand-in/drawings/figures has their kinds
  [/^!\[/, figures],
  // @gallery, then pictures, to leaf through
  [/^@gallery/, gallery],
  // @fold label, then lines that stay hidden until it is tapped
  [
    /^@fold /,
    ([line = '', ...hidden]) => ({
      tag: 'div',
      attributes: 'class="content-collapse-container"',
      content:
        `<div class="cc-label">${inlineHtml(line.slice(6))}</div><div class="content-collapse" style="display: none">` +
        `${toParagraphs(hidden)}<div class="cc-collapse">收起</div></div>`,
    }),
  ],
  // @page 78: here ends page 78 of the printed book
  [
    /^@page /,
    ([line = '']) => ({
      tag: 'div',
      attributes: `class="ebook-page" data-page="${line.slice(6)}"`,
      content: '<span class="ebook-page-num"></span>',
    }),
  ],
  // @video name | address, and what else makeResource.ts knows
  [/^@/, ([line = ''], key) => ({ tag: 'p', ...makeResource(line, key) })],
  // > 提示 (or 说明, 注意, 警告), then the box's lines; without such a title a quotation
  [/^>/, box],
  // - item, or 1. item
  [/^(- |\d+\. )/, list],
  // 表1-1 title, with a full-width blank
  [
    /^表\d+-\d+\u3000/,
    ([line = '']) => ({ tag: 'p', attributes: 'class="table-title"', content: inlineHtml(line) }),
  ],
  // | head | … |, a line of dashes, then rows
  [/^\|/, table],
  // anything else is a paragraph; its blanks and choices are saved together
  [
    /^/,
    (lines, key) => ({
      tag: 'p',
      attributes: lines.some(line => line.includes('{?')) ? `data-fill-id="${key}"` : '',
      content: inlineHtml(lines.join('')),
    }),
  ],
]

/** Empty lines end a block, but not inside a code sample. */
const splitBlocks = (source: string) =>
  source
    .split(/^(```[^]*?^```.*)$/m)
    .flatMap(part => (part.startsWith('```') ? part : part.split(/\n\s*\n/)))
    .map(block => block.trim())
    .filter(Boolean)

/**
 * An article's source in the platform's HTML. A block's id follows from its text, so that notes on the others keep
 * their place when one is added; "{#name}" at its end gives it an id to refer to. HTML is taken as it is.
 */
export function writeArticle(articleId: number, source: string) {
  const ids = new Set<string>()
  const blocks: { id: string; html: string }[] = []
  const headings: ContentsHeading[] = []
  const resources: { blockId: string; attributes: TaskAttributes }[] = []
  for (const block of splitBlocks(source)) {
    const [, ownId] = /\{#(\w+)\}$/.exec(block) ?? []
    // each chapter has a heading of the same words, and the catalogue of a book names headings by their ids
    let id = ownId ?? `b${hash(block.startsWith('## ') ? `${articleId}${block}` : block).toString(36)}`
    while (ids.has(id)) id += 'x'
    ids.add(id)
    const marked = `id="${id}" data-block-id="${id}"`
    if (block.startsWith('<')) {
      const [, innerId] = /data-block-id="(\w+)"/.exec(block) ?? []
      blocks.push(
        innerId ? { id: innerId, html: block } : { id, html: block.replace(/^<\w+/, `$& ${marked}`) },
      )
      continue
    }
    const lines = block.replace(/ *\{#\w+\}$/, '').split('\n')
    const [, write] = forms.find(([beginning]) => beginning.test(block))!
    const { tag, attributes, content, resource } = write(lines, hash(`${articleId}${block}`))
    blocks.push({ id, html: `<${[tag, marked, attributes].filter(Boolean).join(' ')}>${content}</${tag}>` })
    if (resource) resources.push({ blockId: id, attributes: resource })
    if (/^h[123]$/.test(tag)) {
      // the catalogue shows a section's title among the headings of its chapter
      const level = Number(tag[1]) + (articleId % 10 ? 1 : 0)
      const text = lines[0]!.replace(/^#+ /, '').replace(/\$(.+?)\$/g, '\\($1\\)')
      headings.push({ id, tagName: `H${level}`, text, rank: headings.length + 1 })
    }
  }
  return { name: headings[0]!.text, blocks, headings, resources }
}
export type ArticleText = ReturnType<typeof writeArticle>
