import { fileURLToPath, URL } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import { defineConfig } from 'vite'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig({
  appType: 'mpa', // the route lives in the hash: an unknown address is a 404, not the start page
  base: './', // the same build works at "/", under a sub-folder and inside the phone app
  resolve: { alias: { '@': at('./src') } },
  plugins: [vue({ template: { transformAssetUrls } }), quasar({ autoImportComponentCase: 'pascal' })],
  // what `npm start` serves
  server: {
    proxy: {
      '^/(api|api-v2|captcha|files|server|signalr|weixin)/|^/(auth\\?|settings.js|libs/captcha.js)': {
        target: process.env.PLATFORM ?? 'http://localhost:3100',
        ws: true,
      },
    },
  },
  build: {
    target: ['chrome87', 'safari14'],
    rolldownOptions: {
      input: { desktop: at('./index.html'), mobile: at('./m/index.html') },
    },
  },
})
