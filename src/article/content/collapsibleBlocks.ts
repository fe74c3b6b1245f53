import { scroll } from 'quasar'
import { actAsButton } from '@/ui/actAsButton'
import { forEachMatch } from '@/ui/forEachMatch'

/** A label shows and hides the content of its block, and so does the button at the content's end. */
export const bindCollapsibleBlocks = (root: ParentNode) =>
  forEachMatch(root, '.content-collapse-container:not([data-collapse-bound])', block => {
    const [label, content, close] = ['.cc-label', '.content-collapse', '.cc-collapse'].map(selector =>
      block.querySelector<HTMLElement>(selector),
    )
    if (!label || !content || !close) return
    block.dataset.collapseBound = 'true'
    const show = (isOpen: boolean) => {
      content.style.display = isOpen ? 'block' : 'none'
      label.classList.toggle('arrow-up', isOpen)
    }
    show(content.style.display === 'block') // some authors leave it open
    actAsButton(label)
    actAsButton(close)
    label.addEventListener('click', event => {
      event.stopPropagation()
      show(getComputedStyle(content).display === 'none')
    })
    close.addEventListener('click', event => {
      event.stopPropagation()
      const { top } = close.getBoundingClientRect()
      show(false)
      // what comes after the content stays in sight: an opened book turns to what gets the focus
      label.focus({ preventScroll: true })
      const moved = label.getBoundingClientRect().top - top
      scroll.getScrollTarget(label).scrollBy({ top: moved, behavior: 'instant' })
    })
  })
