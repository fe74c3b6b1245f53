/** The page that `editors.ts` measures: a paper with written questions, as the application shows it. */
import '../src/ui/look.css'
import { createApp, h } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import RichTextEditor from '../src/editor/RichTextEditor.vue'
import '../src/shell/boot/pageLibraries.ts'
import { pinia } from '../src/service/state/pinia.ts'
import { installKit } from '../src/ui/installKit.ts'

/** Calls `onReady` with a question's number when one can write its answer. */
export function showPaper(questionCount: number, onReady: (question: number) => void) {
  const showQuestion = (question: number) =>
    h('section', [
      h('h3', `${question + 1}. 说明二叉树的三种遍历。`),
      h(RichTextEditor, {
        uploadUrl: '',
        examMode: true,
        modelValue: '<p>先序：根、左、右。</p>',
        onReady: () => onReady(question),
      }),
    ])
  const app = createApp({ render: () => Array.from({ length: questionCount }, (_, n) => showQuestion(n)) })
  installKit(app)
  const routes = [{ path: '/', component: {} }]
  app.use(pinia).use(createRouter({ history: createMemoryHistory(), routes }))
  app.mount(document.body.appendChild(document.createElement('main')))
}
