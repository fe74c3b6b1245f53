/* global document, location, window */
export const find = id => document.getElementById(id)

const reader = window.opener ?? (window.parent === window ? null : window.parent)

/** Records a run of a task ("run") or its work ("submit") and tells the reader. Gives the platform's refusal, if any. */
export async function report(what, taskId) {
  const answer = await fetch(`/code/${what}?taskId=${taskId}`, { method: 'POST' })
  if (!answer.ok) return (await answer.json()).errorMessage
  const message = { message: what === 'run' ? 'taskComplete' : 'taskSubmit', data: { taskId } }
  reader?.postMessage(message, '*')
  window.mobileApp?.postMessage({ detail: message }) // above the phone app
}

/** Adds the button that hands in an experiment: the reader counts the task as done. */
export function offerHandIn() {
  const taskId = new URLSearchParams(location.search).get('taskId')
  if (!taskId || !reader) return
  const button = document.createElement('button')
  Object.assign(button, { className: 'main', textContent: '提交实验' })
  button.onclick = async () => {
    const refusal = await report('submit', taskId)
    Object.assign(button, { disabled: true, textContent: refusal ?? '已提交' })
  }
  document.body.append(button)
}
