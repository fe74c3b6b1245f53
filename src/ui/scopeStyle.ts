/** Between selectors, not between what stands in their brackets. */
const COMMA = /,(?![^([]*[)\]])/

/** Rules that hold within the elements that `scope` selects, and nowhere else. What can't be told apart is left out. */
export function scopeStyle(css: string, scope: string) {
  const page = document.implementation.createHTMLDocument()
  const style = page.head.appendChild(page.createElement('style'))
  style.textContent = css
  const write = (rules: Iterable<CSSRule>): string =>
    Array.from(rules, rule => {
      if (rule instanceof CSSStyleRule) {
        const selectors = rule.selectorText.split(COMMA).map(selector => `${scope} ${selector}`)
        return `${selectors.join()} { ${rule.style.cssText} }`
      }
      if (rule instanceof CSSMediaRule) return `@media ${rule.media.mediaText} { ${write(rule.cssRules)} }`
      return rule instanceof CSSKeyframesRule || rule instanceof CSSFontFaceRule ? rule.cssText : ''
    }).join('\n')
  return write(style.sheet!.cssRules)
}
