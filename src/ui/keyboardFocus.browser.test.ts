/*
 * Checks in a real browser where the keyboard focus goes, since computed styles and focus handling
 * are what is at stake. One test walks over the kit's controls with the tab key; the other two
 * open and close dialogs in quick succession and look at which element holds the focus afterwards.
 */
import { mount } from '@vue/test-utils'
import { QBtn, QCheckbox, QDialog, QTab, QTabs } from 'quasar'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'

test('who goes by keyboard sees where they are, also on what the kit draws', async () => {
  const parts = () => [
    h(QBtn, { label: '提交' }),
    h(QCheckbox, { modelValue: false }),
    h(QTabs, { modelValue: 'all' }, () => h(QTab, { name: 'all', label: '全部' })),
  ]
  // Elements outside the document can't take the focus, so the parts are attached to the page.
  mount(parts, { attachTo: document.body })
  for (const part of ['q-btn', 'q-checkbox', 'q-tab']) {
    await userEvent.tab()
    const focused = document.activeElement!
    // The class tells which control has been reached, so a tab stop that is skipped or added fails
    // as well as a missing outline.
    expect([focused.classList[0], getComputedStyle(focused).outlineStyle]).toEqual([part, 'solid'])
  }
})

test('a dialog that comes back while it closes doesn’t quarrel about the focus with one that has opened since', async () => {
  const [isFirstOpen, isSecondOpen, transitionDuration] = [ref(true), ref(false), ref(0)]
  const Page = defineComponent(() => () => [
    h(QDialog, { modelValue: isFirstOpen.value, transitionDuration: transitionDuration.value }, () =>
      h('div', h(QBtn, { label: '去完成' })),
    ),
    h(QDialog, { modelValue: isSecondOpen.value }, () => h('div', h(QBtn, { label: '提交' }))),
  ])
  mount(Page, { attachTo: document.body })
  await userEvent.tab()
  expect(document.activeElement!.textContent).toBe('去完成')
  // A minute of transition keeps the first dialog in the middle of closing while the second opens.
  transitionDuration.value = 60_000
  isFirstOpen.value = false
  isSecondOpen.value = true
  // Holds once the first modal dialog in the page is the second one, so the closing one no longer
  // counts as modal.
  await expect.poll(() => document.querySelector('.q-dialog--modal')?.textContent).toBe('提交')
  transitionDuration.value = 0
  isFirstOpen.value = true
  await expect.poll(() => document.querySelectorAll('.q-dialog--modal').length).toBe(2)
  await new Promise(resolve => setTimeout(resolve, 50)) // until it is there it doesn't mind
  // Each dialog's button gets the focus in turn, which gives both dialogs cause to claim it.
  document.querySelectorAll('button').forEach(button => button.focus())
  await expect.poll(() => document.activeElement!.textContent).toBe('去完成') // the page would hang
})

test('a dialog that opens right after another has closed begins at its top, not at its first field', async () => {
  const [waiting, judged] = [ref(['甲', '乙']), ref('')]
  const judge = (name: string) => {
    waiting.value = waiting.value.filter(one => one !== name) // its button goes, and the focus with it
    judged.value = name
  }
  // The key makes a new dialog for each name instead of reusing the former one.
  const Page = defineComponent(() => () => [
    h(
      'main',
      waiting.value.map(name => h('button', { key: name, onClick: () => judge(name) }, name)),
    ),
    judged.value && h(QDialog, { key: judged.value, modelValue: true }, () => h('div', h('textarea'))),
  ])
  mount(Page, { attachTo: document.body })
  for (const name of ['甲', '乙']) {
    await page.getByRole('button', { name }).click()
    // The focus must be on the dialog's own frame, although a text area inside could take it.
    await expect.poll(() => document.activeElement!.className).toContain('q-dialog__inner')
    judged.value = ''
    // The second round clicks as soon as the first dialog has left the page, which is the sequence
    // under test.
    await expect.poll(() => document.querySelector('.q-dialog')).toBeNull()
  }
})
