// Draws the mind map's marker icons and its previews of themes and layouts: node scripts/drawMindMapPictures.mjs
/* global window, document -- in the functions that run in the page */
import { mkdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { build } from 'esbuild'
import { chromium } from 'playwright'
import { findChromium } from './findChromium.mjs'

/**
 * Resolved from the script's own address, so the current folder doesn't matter. The bundle below
 * resolves its imports from here, too.
 */
const data = fileURLToPath(new URL('../src/mindmap/data', import.meta.url))
// With `recursive`, folders that already exist are no error. Nothing is emptied: a picture whose
// name is no longer drawn stays.
for (const folder of ['marks', 'themes', 'layouts']) mkdirSync(`${data}/${folder}`, { recursive: true })

const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage({ viewport: { width: 800, height: 600 } })

// marker icons: white signs on colours, and signs for what one does with a passage
const colours = ['#e5484d', '#f0803c', '#e2a400', '#4d9f45', '#139a8f', '#0d74ce', '#6e56cf', '#d23e8c']
const signs = {
  flag: '<path d="M48 104V38m0 0c16-9 28 9 46 0v34c-18 9-30-9-46 0"/>',
  star: '<path d="m70 36 10.5 21.5 23.5 3.300-17 16.500 4.200 23.400L70 89.500 48.800 100.700 53 77.300 36 60.800l23.500-3.300z"/>',
}
/**
 * The order counts: an entry's place gives both its number and its colour, so "important" is
 * study-01 in the first colour. An entry put in between renumbers those after it, and there are
 * eight colours to take from.
 */
const study = {
  important: '<path d="M70 38v38M70 98v.5"/>',
  question: '<path d="M55 56a15 15 0 1 1 22 13c-5 3-7 6-7 11M70 99v.5"/>',
  idea: '<path d="M58 86c-8-6-13-13-13-22a25 25 0 0 1 50 0c0 9-5 16-13 22zM60 100h20"/>',
  understood: '<path d="m44 72 18 18 36-40"/>',
  exam: '<path d="M50 40h40v60H50zM60 56h20M60 70h20M60 84h10"/>',
  wrong: '<path d="m48 48 44 44m0-44L48 92"/>',
}
/**
 * The id becomes the file's name. The sign inherits the white stroke, which the plate has to
 * switch off for itself. On a plate 120 wide, a corner of 60 makes a circle, and 32 a rounded
 * square.
 */
const draw = (id, colour, sign, corner) =>
  `<svg id="${id}" width="140" height="140" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"><rect x="10" y="10" width="120" height="120" rx="${corner}" fill="${colour}" stroke="none"/>${sign}</svg>`
const number = index => String(index + 1).padStart(2, '0')
/**
 * Each sign goes through all the colours before the next one starts: flags are sign2-01 to
 * sign2-08, stars sign2-09 to sign2-16.
 */
const marks = [
  ...Object.values(signs)
    .flatMap(sign => colours.map(colour => [colour, sign]))
    .map(([colour, sign], index) => draw(`sign2-${number(index)}`, colour, sign, 60)),
  ...Object.values(study).map((sign, index) => draw(`study-${number(index)}`, colours[index], sign, 32)),
]
await page.setContent(`<style>body { margin: 0; background: none }</style>${marks.join('')}`)
for (const mark of await page.locator('svg').all()) {
  const path = `${data}/marks/${await mark.getAttribute('id')}.png`
  await mark.screenshot({ path, omitBackground: true })
}

// one small map in every theme and layout
const { outputFiles } = await build({
  stdin: {
    contents: `
      import MindMap from 'simple-mind-map'
      import themes from 'simple-mind-map-plugin-themes'
      import { layoutList } from 'simple-mind-map/src/constants/constant.js'
      const list = [...themes.lightList, ...themes.darkList]
      for (const { value, theme } of list) MindMap.defineTheme(value, theme)
      Object.assign(window, { MindMap, themes: ['default', ...list.map(({ value }) => value)], layouts: layoutList.map(({ value }) => value) })`,
    resolveDir: data,
  },
  bundle: true,
  write: false,
  format: 'iife',
  define: { global: 'window', 'process.env.NODE_ENV': '"production"' },
})
await page.setContent(
  '<style>body { margin: 0 } #map { width: 360px; height: 210px }</style><div id="map"></div>',
)
await page.addScriptTag({ content: outputFiles[0].text })
const { themes, layouts } = await page.evaluate(() => ({ themes: window.themes, layouts: window.layouts }))
/**
 * Draws one map inside the page and resolves when it can be photographed. `options` is handed over
 * as an argument, because the inner function runs in the browser and can't see this script's
 * variables.
 */
const show = options =>
  page.evaluate(
    choice =>
      new Promise(resolve => {
        // Every map uses the same element, so the one before has to go first. The first call finds
        // none.
        window.engine?.destroy()
        const node = (text, ...children) => ({ data: { text }, children })
        // A layout shows in how levels branch, so it gets three of them: a centre, three branches
        // and three leaves. Themes get a centre and four chapters.
        const small = choice.layout
          ? node('中心', node('分支', node('要点'), node('要点')), node('分支', node('要点')), node('分支'))
          : node('思维导图', node('第一章'), node('第二章'), node('第三章'), node('第四章'))
        const el = document.getElementById('map')
        // `choice` comes last, so its layout replaces "mindMap", while a theme is drawn in that
        // one.
        window.engine = new window.MindMap({
          el,
          data: small,
          layout: 'mindMap',
          fit: true,
          fitPadding: 16,
          isShowCreateChildBtnIcon: false,
          ...choice,
        })
        // Waits another 120 ms after the tree is rendered. Should the event come again, resolving
        // twice does nothing.
        window.engine.on('node_tree_render_end', () => setTimeout(resolve, 120))
      }),
    options,
  )
const map = page.locator('#map')
for (const theme of themes) {
  await show({ theme })
  await map.screenshot({ path: `${data}/themes/${theme}.jpg`, quality: 72 })
}
for (const layout of layouts) {
  await show({ layout })
  await map.screenshot({ path: `${data}/layouts/${layout}.png` })
}
await browser.close()
