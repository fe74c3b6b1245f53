// Draws the shared pictures into src/ui/pictures/images: node scripts/drawPictures.mjs
import { readFileSync } from 'node:fs'
import { chromium } from 'playwright'
import { findChromium } from './findChromium.mjs'

/** The kinds of tasks and files: name, drawing, and the kind that lends its colours. */
const kinds = `
text r-text text, video r-video video, audio r-audio video, code l-code_program code_program, code_h5 l-code_h5 code_h5,
code_artifact l-code_artifact code_artifact, post r-post post, work r-work work, exam r-exam exam, html f-html file,
jpg img file, ppt f-ppt ppt, doc f-doc doc, xls f-xls xls, pdf f-pdf pdf, zip f-zip zip, txt f-txt txt, md f-md txt,
eps f-eps file, light-disk disk video`
  .trim()
  .split(/,\s+/)
  .map(line => line.split(' '))

/**
 * Takes its colour from the box around it, through currentColor. The symbol is looked up by id in
 * the same document, so the icon sheet has to be on the page. `style` stands last and can override
 * the defaults.
 */
const icon = (name, size, style = '') =>
  `<svg width="${size}" height="${size}" style="fill: none; stroke: currentColor; stroke-width: 1.75; stroke-linecap: round; stroke-linejoin: round; ${style}"><use href="#icon-${name}"/></svg>`
/**
 * The id becomes the file's name, and width and height the picture's size. `style` follows the
 * defaults, which is how "remote" sets rows of its own.
 */
const box = (name, width, height, style, content = '') =>
  `<div id="${name}" style="display: grid; place-items: center; width: ${width}px; height: ${height}px; ${style}">${content}</div>`
const screen = content =>
  `<svg viewBox="0 0 240 160" width="240" height="160" fill="none" stroke="#9db2c6" stroke-width="3" stroke-linejoin="round" stroke-linecap="round"><rect x="30" y="14" width="180" height="108" rx="10" fill="#f2f6fa"/><path d="M120 122v20m-34 4h68"/>${content}</svg>`
/**
 * With radii 70 apart and strokes 28 wide, 42 stays free between rings. Centred at 560, 300, the
 * largest reaches 770 and 510, so the edges of the 640 by 360 cover cut it off.
 */
const rings = [70, 140, 210]
  .map(r => `<circle cx="560" cy="300" r="${r}" stroke="#fff" stroke-opacity=".12" stroke-width="28"/>`)
  .join('')
const slides = `<rect x="128" y="76" width="224" height="128" rx="10" fill="#fff"/><path d="M152 108h96M152 134h136M152 160h72" stroke="#f2b79f" stroke-width="9"/><circle cx="308" cy="156" r="20" stroke="#dc5017" stroke-width="9"/>`

/**
 * For the kinds, the class is put into the box's opening tag, where `--kind` and `--kind-soft` get
 * their values. "eps f-eps file" becomes eps.png: the drawing f-eps in the colours of `kind-file`.
 */
const pictures = [
  ...kinds.map(([name, drawing, kind]) =>
    box(
      name,
      96,
      96,
      'border-radius: 20px; color: var(--kind); background: var(--kind-soft)',
      icon(drawing, 56),
    ).replace('<div ', `<div class="kind-${kind}" `),
  ),
  box(
    'defaultcover',
    640,
    360,
    'background: #0d5aa8',
    `<svg width="640" height="360" fill="none">${rings}</svg>`,
  ),
  box(
    'PPTthumb',
    480,
    270,
    'background: #fbe4da',
    `<svg width="480" height="270" fill="none" stroke-linecap="round">${slides}</svg>`,
  ),
  box(
    'folder',
    100,
    80,
    '',
    '<svg width="100" height="80"><path d="M6 16a8 8 0 0 1 8-8h22l10 10h40a8 8 0 0 1 8 8v38a8 8 0 0 1-8 8H14a8 8 0 0 1-8-8z" fill="#f0b54a"/><path d="M6 32h88v32a8 8 0 0 1-8 8H14a8 8 0 0 1-8-8z" fill="#ffd27a"/></svg>',
  ),
  box('standby', 240, 160, '', screen('<path d="M106 50v36m28-36v36" stroke-width="8"/>')),
  box(
    'remote',
    96,
    220,
    'grid-template-rows: 1fr 1fr 1fr; border-radius: 48px; color: #fff; background: rgba(20, 30, 42, 0.72)',
    icon('up', 40) + icon('r-more', 34) + icon('down', 40),
  ),
  box('weixin_logo', 64, 64, 'border-radius: 50%; color: #fff; background: #07c160', icon('wechat', 44)),
]

/**
 * Sources are found from the script's address, but the pictures below are written relative to the
 * current folder: run this from the project's root.
 */
const read = path => readFileSync(new URL(`../src/ui/${path}`, import.meta.url), 'utf8')
const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage()
// Icons, colours and boxes have to share one document, or neither the `#icon-` references nor the
// variables resolve. The body's rule comes after the tokens, so that it wins over an equally
// specific one there.
await page.setContent(
  `${read('icons.svg')}<style>${read('tokens.css')} body { background: none }</style>${pictures.join('')}`,
)
// Only direct children that are a div: this passes over the icon sheet, and boxes must not be
// wrapped in anything.
for (const picture of await page.locator('body > div').all()) {
  const path = `src/ui/pictures/images/${await picture.getAttribute('id')}.png`
  // Without `omitBackground` the browser's white would fill the rounded corners and the boxes that
  // have no background.
  await picture.screenshot({ path, omitBackground: true })
}
await browser.close()
