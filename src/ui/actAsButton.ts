/** The keys that press a button. */
export const isPress = ({ key }: KeyboardEvent) => key === 'Enter' || key === ' '

/** Lets the keyboard reach and press an element that publishers made for the mouse. */
export function actAsButton(element: HTMLElement) {
  element.setAttribute('role', 'button')
  element.tabIndex = 0
  element.addEventListener('keydown', event => {
    if (!isPress(event) || event.target !== element) return
    event.preventDefault() // the space bar would scroll
    element.click()
  })
}
