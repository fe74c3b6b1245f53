import 'quasar/dist/quasar.css'
import '@/ui/tokens.css'
import { createApp } from 'vue'
import { createRouter, createWebHashHistory } from 'vue-router'
import { pinia } from '@/service/state/pinia'
import { installKit } from '@/ui/installKit'
import App from '../layout/App.vue'
import { routes } from '../router/routes'

const app = createApp(App)
installKit(app)
app.use(pinia)
app.use(createRouter({ history: createWebHashHistory(), routes }))
app.mount('#q-app')
