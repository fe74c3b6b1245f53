import { platformFlags } from '../native/platformFlags'

const stageMs = 300
let firstStage: ReturnType<typeof setTimeout>
let secondStage: ReturnType<typeof setTimeout>

/** Focus handler of text fields: keeps the field visible above the keyboard of iOS, which may not scroll by itself. */
export function scrollInputIntoView({ target }: Event) {
  if (!platformFlags.isIos) return
  const page = document.scrollingElement ?? document.documentElement
  const field = target as HTMLElement
  const scrolledBefore = page.scrollTop

  clearTimeout(firstStage)
  firstStage = setTimeout(() => {
    if (page.scrollTop > scrolledBefore) return // the system has done it
    field.scrollIntoView({ behavior: 'smooth', block: 'nearest' })
    clearTimeout(secondStage)
    secondStage = setTimeout(() => {
      const { top, height } = field.getBoundingClientRect()
      const visibleHeight = window.visualViewport?.height ?? window.innerHeight
      page.scrollTop = scrolledBefore + top - visibleHeight / 2 + height / 2
    }, stageMs)
  }, stageMs)
}
