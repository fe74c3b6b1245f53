/*
 * Checks in a real browser, where text has a measurable width, that a long name keeps its ending
 * visible.
 */
import { expect, test } from 'vitest'
import { openScreen } from '../../../tests/setup/openScreen'
import DocumentCard from './DocumentCard.vue'

test('drafts whose long names differ in their last words can be told apart on a phone', async () => {
  await openScreen(DocumentCard, { props: { name: `${'城市交通流量预测'.repeat(4)}终稿.docx` } })
  const name = document.querySelector('.document-card b')!
  const end = document.createRange()
  // Measures the name's last child alone: it must hold the ending and not reach past the name's
  // right edge.
  end.selectNodeContents(name.lastChild!)
  expect(end.toString()).toContain('终稿.docx')
  expect(end.getBoundingClientRect().right).toBeLessThanOrEqual(name.getBoundingClientRect().right)
})
