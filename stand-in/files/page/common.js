/* global document, location, window */
export const find = id => document.getElementById(id)

const reader = window.opener ?? (window.parent === window ? null : window.parent)

/**
 * Records a run of a task ("run") or its work ("submit") and tells the reader. Gives the platform's refusal, if any. The
 * page for code sends its program, and where that belongs.
 */
export async function report(what, taskId, code, place = `taskId=${taskId}`) {
  const answer = await fetch(`/code/${what}?${place}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ code }),
  })
  if (!answer.ok) return (await answer.json()).errorMessage
  if (!taskId) return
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
