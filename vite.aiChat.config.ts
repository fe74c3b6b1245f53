/*
 * Builds the assistant's two pages from `ai-chat` into `dist/ai-chat`, sharing `src` through the
 * `@` alias. The output lies outside the root, where Vite empties a folder only when `emptyOutDir`
 * is set explicitly.
 */
import { fileURLToPath, URL } from 'node:url'
import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { inlineParts } from './scripts/inlineParts.ts'
import { leanKit } from './scripts/leanKit.ts'

/**
 * Resolves against this file's folder, not the working directory or Vite's `root`: `./src` is the
 * `src` beside this config, not `ai-chat/src`.
 */
const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** The AI assistant is built apart: phones fetch exactly the files that its manifest lists. */
export default defineConfig({
  root: at('./ai-chat'),
  base: './',
  publicDir: false,
  resolve: { alias: { '@': at('./src') } },
  css: { postcss: { plugins: [leanKit] } },
  plugins: [
    vue({ template: { transformAssetUrls } }),
    quasar({ autoImportComponentCase: 'pascal' }),
    { name: 'inline-parts', transformIndexHtml: { order: 'pre', handler: inlineParts } },
  ],
  build: {
    target: ['chrome87', 'safari14'],
    outDir: at('./dist/ai-chat'),
    emptyOutDir: true,
    manifest: 'manifest.json',
    license: { fileName: 'licenses.md' },
    rolldownOptions: { input: { index: at('./ai-chat/index.html'), example: at('./ai-chat/example.html') } },
  },
})
