/*
 * Pins down how keepSigns tells less-than signs in plain words from those that begin HTML. Words
 * get each sign escaped, HTML comes back unchanged, and in a mixture only the stray signs are
 * escaped. The last test guards the running time on long hostile input.
 */
import { expect, test } from 'vitest'
import { keepSigns } from './tags'

// Tags that are only mentioned, left unclosed or quoted inside an attribute count as words, and so
// do comparisons whose variable is named like a tag.
test.each([
  '若 a<b && c>d，则 vector<int> 与 <img> 的区别？',
  '#include <stdio.h>：for (i=0;i<n;i++) p->next = <?php echo 1 ?>',
  '单独的 <a>、</p> 和 <!-- 注释',
  '<uses-permission android:name="android.permission.INTERNET"/>',
  '<a title="<b>粗</b>">',
  '若 i<row and j<col and a>b，或 j<col - 1 && a[j]>b，或 j<col && s[j]=="x" && t>1',
  "100<area AND name='北京' AND rank>3",
])('%s is words', text => expect(keepSigns(text)).toBe(text.replaceAll('<', '&lt;')))

// Sloppy markup must survive untouched: missing end tags, doubled quotes, attributes without a
// space between them, and the conditional sections of word processors.
test.each([
  '<P class=MsoNormal noWrap>一</P><ul><li>二<li>三</li></ul>',
  '一<br>二</br>三<hr/><img src="a.png" alt="a<b>c"><!-- 四 -->',
  '<span class="a"style="font-family:"宋体"">引号里的引号</span>',
  '<p :class="{ a: i > 0 }"><i @click="a" [disabled]="" #b="">一</i></p><p 宋体""="">二</p>',
  '<img src="a.png"" alt="图"><img alt src="b.png"><input disabled type="checkbox">',
  '<math><msup><mrow/><mn>2</mn></msup><mspace width="1em"/></math>',
  '<![if !supportLists]>·<![endif]><o:p></o:p><?xml:namespace prefix = o />',
])('%s is HTML', html => expect(keepSigns(html)).toBe(html))

test('in HTML, too, there are signs', () => {
  // The "p" after "i<" is a tag's name, yet what follows reads as a comparison, so that sign is
  // escaped while the paragraph around it stays.
  expect(keepSigns('<p>若 i<p && q>0 或 i<p and q>0</p>')).toBe('<p>若 i&lt;p && q>0 或 i&lt;p and q>0</p>')
  // a browser would take the words for the rest of the address
  expect(keepSigns('<p>错在 <a href="b>乙</a> 哪里</p>')).toBe('<p>错在 &lt;a href="b>乙</a> 哪里</p>')
})

test('no text takes long, whatever somebody has written', () => {
  const parts = [
    'i<n ',
    '<a ',
    '<a b',
    '<!--',
    '<![if',
    '<a x="',
    `<a x="<a y='`,
    '<a x="">',
    '<a',
    ' x',
    '""',
  ]
  const startedAt = performance.now()
  // Each input has about 200,000 characters; repeat drops the fraction, so a part of six
  // characters comes 33,333 times. The unfinished tag in front leaves an attribute value open.
  for (const part of parts) keepSigns(`<a x=${part.repeat(200_000 / part.length)}`)
  expect(performance.now() - startedAt).toBeLessThan(5000) // one look through the rest for each sign takes minutes
})
