import DOMPurify from 'dompurify'
import MarkdownIt from 'markdown-it'
import cjkFriendly from 'markdown-it-cjk-friendly'
import { copyText } from '@/service/web/copyText'
import { keepSigns } from '@/service/web/tags'
import { colourCode } from './colourCode'
import { confine } from './purify'
import './renderMarkdown.css'

const markdown = new MarkdownIt({ html: true, breaks: true, linkify: true }).use(cjkFriendly)
const { escapeHtml } = markdown.utils

type Rule = Parameters<typeof markdown.inline.ruler.push>[1]
/** For what goes on as it was written, though markdown would read it otherwise. */
const keepAs =
  (type: 'text' | 'html_inline', pattern: RegExp): Rule =>
  (state, isSilent) => {
    const [found] = pattern.exec(state.src.slice(state.pos)) ?? []
    if (!found) return false
    if (!isSilent) state.push(type, '', 0).content = found
    state.pos += found.length
    return true
  }
/** TeX in its brackets is for the typesetter: no backslash, star or underscore of it means anything here. */
const keepTex = keepAs('text', /^\\(?:\(.+?\\\)|\[.+?\\\])/s)
markdown.inline.ruler.before(
  'escape',
  'tex',
  (state, isSilent) => !!state.env.hasTex && keepTex(state, isSilent),
)
// browsers show a picture whose tag has a quote too many
markdown.inline.ruler.after('html_inline', 'picture', keepAs('html_inline', /^<img\s[^<>]*>/i))

/** Where somebody speaks of "<img>" and "vector<int>" without marking them as code, they are words all the same. */
markdown.core.ruler.push('signs', ({ tokens, env }) => {
  const html = tokens.flatMap(one => [one, ...(one.children ?? [])]).filter(one => /^html_/.test(one.type))
  const written = html.map(({ content }) => content).join('\0') // no text has this sign here
  // an anchor that ends in its own tag goes on to the next link for the browser
  const kept = keepSigns(written.replace(/(<a\s[^<>]*["'\s])\/>/gi, '$1></a>')).split('\0')
  html.forEach((one, index) => {
    const isParagraph = one.type === 'html_block' && /^\s*&lt;/.test(kept[index]!)
    one.content = isParagraph ? `<p>${markdown.renderInline(one.content.trim(), env)}</p>` : kept[index]!
  })
})

markdown.renderer.rules.fence = (tokens, index) => {
  const { info, content } = tokens[index]!
  const language = info.trim().split(/\s+/)[0]!
  return `<div class="md-code"><details open>
<summary>${escapeHtml(language || 'text')}</summary>
<pre><code>${colourCode(content, language) ?? escapeHtml(content)}</code></pre>
</details><button type="button" data-md="copy">复制</button></div>`
}

const purifier = DOMPurify(window) // hooks hold for a whole instance, so this one is our own
purifier.addHook('afterSanitizeAttributes', element => {
  if (element.tagName !== 'A') return
  element.setAttribute('target', '_blank')
  element.setAttribute('rel', 'noopener noreferrer')
})

confine(purifier)

/**
 * Markdown as HTML without what could run; with `hasTex`, formulas stay as they are written. Whatever shows it listens for
 * clicks with `copyTappedCode`.
 */
export const renderMarkdown = (text: string, options: { hasTex?: boolean } = {}) =>
  purifier.sanitize(markdown.render(text, options), {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form'],
  })

/** For clicks in rendered markdown: the button above a piece of code copies it. */
export function copyTappedCode({ target }: Event) {
  const button = (target as Element).closest('[data-md="copy"]')
  const code = button?.closest('.md-code')?.querySelector('code')
  if (code) void copyText(code.textContent)
}
