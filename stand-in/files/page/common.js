/* global document, location, window */
export const find = id => document.getElementById(id)

/** Adds the button that hands in an experiment: the reader counts the task as done. */
export function offerHandIn() {
  const taskId = new URLSearchParams(location.search).get('taskId')
  const reader = window.opener ?? (window.parent === window ? null : window.parent)
  if (!taskId || !reader) return
  const button = document.createElement('button')
  Object.assign(button, { className: 'main', textContent: '提交实验' })
  button.onclick = () => {
    reader.postMessage({ message: 'taskSubmit', data: { taskId } }, '*')
    Object.assign(button, { disabled: true, textContent: '已提交' })
  }
  document.body.append(button)
}
