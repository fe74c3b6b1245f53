/** Puts the formula or code sample that is being written in an editor's dialog into its text, before its paper goes. */
export function finishDialog() {
  const field = document.querySelector<HTMLTextAreaElement>('.tox-dialog textarea')
  if (!field?.value.trim()) return
  const button = '.tox-dialog__footer .tox-button:not(.tox-button--secondary)'
  field.closest('.tox-dialog')!.querySelector<HTMLElement>(button)!.click()
}
