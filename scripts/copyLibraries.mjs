// After every installation: puts what the pages load by address into public/, where git ignores it.
import { cp, mkdir, readFile, writeFile } from 'node:fs/promises'
import { transform } from 'esbuild'

const copy = (from, to, files) =>
  Promise.all(
    files.map(file => cp(`node_modules/${from}/${file}`, `public/${to}/${file}`, { recursive: true })),
  )
const plugins = ['charmap', 'codesample', 'image', 'link', 'lists', 'table', 'wordcount']

await copy('hugerte', 'editor/hugerte', [
  ...['hugerte.min.js', 'license.txt', 'models/dom/model.min.js', 'themes/silver/theme.min.js'],
  ...['icons/default/icons.min.js', 'skins/ui/hugerte-5'],
  ...plugins.map(name => `plugins/${name}/plugin.min.js`),
])
await copy('mathjax', 'libs/mathjax', ['tex-mml-chtml.js', 'input/tex/extensions', 'ui/safe.js', 'LICENSE'])
await copy('mathlive', 'libs/mathlive', ['fonts'])
await copy('@mathjax/mathjax-newcm-font', 'libs/font/newcm', ['chtml', 'chtml.js'])
await copy('@mathjax/mathjax-mhchem-font-extension', 'libs/font/mhchem', ['chtml', 'chtml.js'])

// for old web views: the same source, lowered
const source = await readFile('node_modules/hugerte/hugerte.js', 'utf8')
const { code } = await transform(source, { target: 'es2015', minify: true })
await writeFile('public/editor/hugerte/hugerte.compat.min.js', code)

// labels pass through this pack: without "OK", the formula dialog's button keeps its name
const texts = await readFile('node_modules/tinymce-i18n/langs6/zh-Hans.js', 'utf8')
const missingTexts = {
  'Block {0}': '段落格式：{0}',
  'Font size {0}': '字号：{0}',
  'Text color {0}': '文字颜色：{0}',
  'Background color {0}': '背景颜色：{0}',
}
const ownTexts = texts
  .replace(
    'tinymce.addI18n("zh-Hans", {',
    `hugerte.addI18n("zh_CN", {${JSON.stringify(missingTexts).slice(1, -1)},`,
  )
  .replace(/^\s*"O[Kk]":.*\n/gm, '')
  .replace('Shitf', 'Shift')
await mkdir('public/editor/hugerte/langs', { recursive: true })
await writeFile('public/editor/hugerte/langs/zh_CN.js', ownTexts)

// the phone's page looks for them there
for (const name of ['editor', 'static']) await cp(`public/${name}`, `public/m/${name}`, { recursive: true })
