import { readFileSync, statSync } from 'node:fs'
import { fileURLToPath, URL } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import { defineConfig, type Plugin } from 'vite'
import { groupModules } from './scripts/groupModules.ts'
import { inlineParts } from './scripts/inlineParts.ts'
import { leanKit } from './scripts/leanKit.ts'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** Both entry pages are index.html. */
const entryPages: Plugin = {
  name: 'entry-pages',
  transformIndexHtml: {
    order: 'pre',
    handler: (html, { path }) =>
      inlineParts(
        /^\/(m\/)?index\.html$/.test(path) // the page that runs the tests in the browser comes here too
          ? readFileSync(at('./index.html'), 'utf8')
          : html,
      ),
  },
}

/**
 * The application's style sheet follows the body's element: a browser draws what stands before it without waiting. Those of
 * screens and dialogs, which load later, have to come after it as ever, for the last of two equal rules wins.
 */
const lateStyles: Plugin = {
  name: 'late-styles',
  transform(code, id) {
    if (!id.includes('vite/preload-helper')) return
    const changed = code.replace('document.head.appendChild(link)', 'document.body.appendChild(link)')
    if (changed === code) this.error('Late style sheets would come before the one that they build on')
    return { code: changed, map: null }
  },
  transformIndexHtml: {
    order: 'post',
    handler(html) {
      const links = /^ *<link rel="stylesheet".*\n/gm
      return html.replace(links, '').replace(/(?=^ *<\/body>)/m, (html.match(links) ?? []).join(''))
    },
  },
}

/** Parts of libraries that the start-up script does without, and what stands for them. */
const replacements: [library: string, path: string, by: string][] = [
  ['quasar', './component/DialogPluginComponent.js', './src/ui/lateDialog.ts'],
  ['quasar', '../../../lang/en-US.js', './node_modules/quasar/lang/zh-CN.js'],
  ['quasar', '../../../icon-set/material-icons.js', './src/ui/kitIcons.ts'],
  ['axios', './fetch.js', './src/service/http/withoutFetch.ts'],
  ['axios', './helpers/HttpStatusCode.js', './node_modules/axios/lib/helpers/null.js'],
]
const lighterLibraries: Plugin = {
  name: 'lighter-libraries',
  apply: 'build',
  enforce: 'pre',
  config: () => ({ define: { __VUE_OPTIONS_API__: 'false' } }), // all components have a `setup` instead
  resolveId(path, user = '') {
    const found = replacements.find(one => one[1] === path && user.includes(`/node_modules/${one[0]}/`))
    return found ? at(found[2]) : null
  },
}

/** What `npm start` serves beside the application. */
const platform = { target: process.env.PLATFORM ?? 'http://localhost:3100', ws: true }

/** Whether the platform has a page or file of another service at this address. */
function isPlatformPage(address = '') {
  const path = at(`./stand-in/pages${new URL(address, 'http://localhost').pathname}`)
  return [path, `${path}/index.html`].some(file => statSync(file, { throwIfNoEntry: false })?.isFile())
}

const files = groupModules({
  start: [at('./src/shell/boot/main.ts')],
  home: [at('./src/bookstore/home/SlideShow.vue')],
  book: [
    './src/reader/frame/Reader.vue',
    './src/reader/frame/BottomMenu.vue',
    './src/reader/read/Read.vue',
    './src/article/AddBookmark.vue',
    './src/tasks/exercises/useExercises.ts',
    './src/tasks/textCards/useTextCards.ts',
  ].map(at),
  paper: ['./src/tasks/dialog/OpenTask.vue', './src/exams/ReaderPaperDialog.vue'].map(at),
  apart: ['./src/editor/pages/formulaPage.ts', './src/editor/pages/uploadPage.ts'].map(at),
})

export default defineConfig({
  appType: 'mpa', // the route lives in the hash: an unknown address is a 404, not the start page
  base: './', // the same build works at a site's root and inside the phone app
  resolve: { alias: { '@': at('./src') } },
  css: { postcss: { plugins: [leanKit] } },
  plugins: [
    vue({ template: { transformAssetUrls } }),
    quasar({ autoImportComponentCase: 'pascal' }),
    entryPages,
    lateStyles,
    lighterLibraries,
  ],
  server: {
    cors: false, // the platform says which sites may call it
    proxy: {
      '^/(api|api-v2|v1|server|object-store|signalr|code)/': platform,
      '^/(files|[Oo]riginal|screenshow|large\\w+)/': platform,
      '^/(auth\\?|captcha/|weixin/|settings.js)': platform,
      '^/': { ...platform, ws: false, bypass: ({ url }) => (isPlatformPage(url) ? undefined : url) },
    },
  },
  build: {
    license: { fileName: 'licenses.md' },
    target: ['chrome87', 'safari14'],
    rolldownOptions: {
      treeshake: { manualPureFunctions: ['registerPlugin'] }, // of the phone's plug-ins only those in use
      preserveEntrySignatures: false,
      output: {
        codeSplitting: {
          groups: [{ name: files, debugName: 'by first use', includeDependenciesRecursively: false }],
        },
      },
      input: {
        desktop: at('./index.html'),
        mobile: at('./m/index.html'),
        upload: at('./editor/plugins/ebookfileupload/index.html'),
        formula: at('./editor/plugins/ebookformula/index.html'),
      },
    },
  },
})
