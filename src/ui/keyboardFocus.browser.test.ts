import { mount } from '@vue/test-utils'
import { QBtn, QCheckbox, QTab, QTabs } from 'quasar'
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h } from 'vue'

test('who goes by keyboard sees where they are, also on what the kit draws', async () => {
  const parts = () => [
    h(QBtn, { label: '提交' }),
    h(QCheckbox, { modelValue: false }),
    h(QTabs, { modelValue: 'all' }, () => h(QTab, { name: 'all', label: '全部' })),
  ]
  mount(parts, { attachTo: document.body })
  for (const part of ['q-btn', 'q-checkbox', 'q-tab']) {
    await userEvent.tab()
    const focused = document.activeElement!
    expect([focused.classList[0], getComputedStyle(focused).outlineStyle]).toEqual([part, 'solid'])
  }
})
