/*
 * Runs three made-up parts through loadTextParts and useTextParts, to check that an error in one
 * is reported while the others still hear of the text.
 */
import { expect, test, vi } from 'vitest'
import { areaPorts } from '@/service/areaPorts'
import type { TextPart } from '@/service/book/textPart'
import { loadTextParts, useTextParts } from './textParts'

test('a part that breaks keeps the text from nobody else', async () => {
  const reported = vi.fn()
  vi.stubGlobal('reportError', reported)
  const heard: string[] = []
  const makePart = (name: string): TextPart => ({
    elements: `.${name}`,
    load: async () => ({
      default: ({ articleId }) => ({
        onText() {
          if (name === 'broken') throw new Error(name)
          heard.push(`${name} ${articleId}`)
        },
      }),
    }),
  })
  // The broken part stands in the middle, so that "cards" is heard only if the loop goes on after
  // the error.
  areaPorts.textParts = ['blanks', 'broken', 'cards'].map(makePart)
  await loadTextParts()
  const parts = useTextParts({ bookId: 12, articleId: 1231 })
  // No part here has an onRequest, so this call must pass without an error; the single report
  // comes from onText.
  parts.onRequest()
  parts.onText(document.body, new AbortController().signal)
  expect(heard).toEqual(['blanks 1231', 'cards 1231'])
  expect(reported).toHaveBeenCalledOnce()
})
