/*
 * Mounts InlineHtml with names in which a "<" is a sign, a tag or both, and compares the words
 * that are left. The markup is read too, since an attribute would not show in the text.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { InlineHtml } from './InlineHtml'

test.each([
  ['循环写 i<n 还是 i<=n？', '循环写 i<n 还是 i<=n？'],
  ['若a<b 且 c>=d，则取b', '若a<b 且 c>=d，则取b'],
  ['#include <stdio.h> 与 vector<int>', '#include <stdio.h> 与 vector<int>'],
  ['<p class="a"style="margin: 0">求 i&lt;n</p><o:p></o:p><font color="red">时<br/></font>', '求 i<n时'],
  ['<img src="x" onerror="alert(1)">图<svg width="1"><path d="M0 0"/></svg>', '图'],
])('the name %s keeps its signs, and shows no tags', (html, words) => {
  const name = mount(InlineHtml, { props: { html } })
  expect(name.text()).toBe(words)
  expect(name.html()).not.toContain('onerror')
})
