import '@/service/web/oldBrowsers'
import '@/ui/look.css'
import { createApp } from 'vue'
import { createRouter, createWebHashHistory } from 'vue-router'
import { requireSettings } from '@/service/network/requireSettings'
import { installKit } from '@/ui/installKit'
import AiChatApp from './AiChatApp.vue'
import ProofreadingView from './view/ProofreadingView.vue'

requireSettings()

const router = createRouter({
  history: createWebHashHistory(),
  routes: [
    {
      path: '/lumex/ai-chat',
      name: 'proofreading',
      component: ProofreadingView,
      meta: { title: '智能审校', platform: 'vizudive-pc' },
    },
  ],
})
router.beforeEach(({ meta }) => {
  if (meta.title) document.title = `${String(meta.title)} - AI智能助手`
})

/** Inside the reader's drawer it has the colours that the book is read in, also when the reader changes them. */
function followTheme() {
  try {
    const themed = window.frameElement?.closest('.read-theme')
    if (!themed) return
    const take = () => (document.documentElement.className = themed.className)
    const watcher = new MutationObserver(take)
    watcher.observe(themed, { attributeFilter: ['class'] })
    addEventListener('pagehide', () => watcher.disconnect())
    take()
  } catch {
    // another site's page is around it
  }
}
followTheme()

createApp(AiChatApp).use({ install: installKit }).use(router).mount('#app')
