import DOMPurify from 'dompurify'
import MarkdownIt from 'markdown-it'
import cjkFriendly from 'markdown-it-cjk-friendly'
import { colourCode } from './colourCode'

const markdown = new MarkdownIt({ html: true, breaks: true, linkify: true }).use(cjkFriendly)
const { escapeHtml } = markdown.utils
markdown.renderer.rules.fence = (tokens, index) => {
  const { info, content } = tokens[index]!
  const language = info.trim().split(/\s+/)[0]!
  const code = colourCode(content, language) ?? escapeHtml(content)
  return `<div class="md-code"><div class="md-code-head"><span>${escapeHtml(language || 'text')}</span>
<button type="button" data-md="copy">复制</button><button type="button" data-md="fold">收起</button></div>
<pre><code>${code}</code></pre></div>`
}

const purifier = DOMPurify(window) // hooks hold for a whole instance, so this one is our own
purifier.addHook('afterSanitizeAttributes', element => {
  if (element.tagName !== 'A') return
  element.setAttribute('target', '_blank')
  element.setAttribute('rel', 'noopener noreferrer')
})
export const renderMarkdown = (text: string) =>
  purifier.sanitize(markdown.render(text), { USE_PROFILES: { html: true }, FORBID_TAGS: ['style', 'form'] })
