/** Lets the keyboard reach and press an element that publishers made for the mouse. */
export function actAsButton(element: HTMLElement) {
  element.setAttribute('role', 'button')
  element.tabIndex = 0
  element.addEventListener('keydown', event => {
    if (event.key === 'Enter' && event.target === element) element.click()
  })
}
