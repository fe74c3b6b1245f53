/*
 * Checks that preparePictures reserves the scaled height of a picture before its file has arrived.
 */
import { expect, onTestFinished, test } from 'vitest'
import './article.css'
import { preparePictures } from './media'

test('a picture too wide for the screen holds the place that it will take while it is still loading', () => {
  const root = document.createElement('div')
  root.className = 'editor-content-body'
  root.style.width = '300px'
  root.innerHTML = '<div><img src="/slow.png" style="width: 600px; height: 400px"></div>'
  document.body.append(root)
  onTestFinished(() => root.remove())
  preparePictures(root)
  // The width is halved from 600px to 300px, so the height goes from 400px to 200px.
  expect(root.querySelector('img')!.offsetHeight).toBe(200)
})
