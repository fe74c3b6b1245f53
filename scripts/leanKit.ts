import type { Plugin, Rule } from 'postcss'

/** Components of the kit, by their classes, that the application has no use for. Whoever takes one up deletes it here. */
const COMPONENTS = `
ajax-bar banner bottom-sheet breadcrumbs btn-dropdown drawer editor expansion-item fab file footer header img knob layout
message option-group page parallax popup-edit range rating responsive scrollarea slide-item splitter stepper table
time timeline toolbar tree uploader video`
/** We have a dark theme and shades of colours of our own (tokens.css), and hardly use the grid. */
const HELPERS = [
  'body--dark|q-dark|[a-z-]+--dark|(text|bg)-(dark|accent)',
  '(text|bg)-[a-z-]+-[0-9]+',
  'shadow-(up-)?[0-9]+|inset-shadow.*',
  '(col|offset|order)-(xs|lg|xl).*|(offset|order)-.*',
]
const unused = new RegExp(
  String.raw`\.(q-(${COMPONENTS.trim().split(/\s+/).join('|')})(?![a-z])|(${HELPERS.join('|')})(?![\w-]))`,
)
/** Whether anybody here may need what a selector styles. */
export const isUsed = (selector: string) => !unused.test(selector.replace(/:not\([^)]*\)/g, ''))

/** Leaves out of the kit's style sheet what nobody here uses: every page waits for the rest. */
export const leanKit: Plugin = {
  postcssPlugin: 'lean-kit',
  Rule(rule: Rule) {
    if (!/[\\/]quasar[\\/]/.test(rule.source?.input.file ?? '')) return
    const used = rule.selectors.filter(isUsed)
    if (!used.length) rule.remove()
    else if (used.length < rule.selectors.length) rule.selectors = used
  },
}
