import { beforeEach, expect, test } from 'vitest'
import { fitFrame } from './fitFrame'

let frame: HTMLIFrameElement
beforeEach(() => {
  frame = document.createElement('iframe')
  frame.style.border = '0'
  fitFrame(frame)
  document.body.append(frame)
  return () => frame.remove()
})
const drawing = (height: string) => `<body style="margin: 0"><div style="height: ${height}">图</div>`

test('a simulation’s frame grows with its page', async () => {
  frame.srcdoc = drawing('700px')
  await expect.poll(() => frame.clientHeight).toBe(700)
  frame.contentDocument!.querySelector('div')!.style.height = '900px'
  await expect.poll(() => frame.clientHeight).toBe(900)
})

test('one that fills its window and needs a little more doesn’t grow for ever', async () => {
  frame.srcdoc = drawing('calc(100vh + 10px)')
  await expect.poll(() => frame.clientHeight).toBe(200)
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(frame.clientHeight).toBe(200)
})
