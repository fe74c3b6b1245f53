/*
 * Drives the rich text editor in a real browser and compares the HTML that it gives back.
 * `openEditor` mounts it and waits until it is ready; the tests then act through keys, clicks and
 * scripted paste or drop events. The text lives in an iframe, which `read` looks into, while
 * dialogs and notices stand in the outer page. Square brackets in a sample mark the selection,
 * which `chooseBracketed` sets before something is pasted or typed. What the editor does later is
 * awaited by polling; a plain `expect` after an action demands that the effect is there at once.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { h, type VNode } from 'vue'
import '../../tests/setup/pageLibraries'
import { hasUnsavedText } from '@/service/network/networkReload'
import { settings } from '@/service/settings'
import { useGlobalStore } from '@/service/state/globalStore'
import { hold, onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import { typesetMath } from '@/ui/typesetMath'
import { finishDialog } from './finishDialog'
import RichTextEditor from './RichTextEditor.vue'

/**
 * Looked up at each call, because a frame that is moved or built anew gets another document and a
 * kept reference would point to the old one.
 */
const read = () => document.querySelector('iframe')!.contentDocument!
const button = (name: string) => page.getByRole('button', { name, exact: true })

interface Exposed {
  getContent: () => string
  setContent: (html: string) => boolean
  getUploadedFiles: () => { fileName: string }[]
  /**
   * A ref that is still wrapped: `openEditor` takes the raw `exposed` object, where Vue doesn't
   * unwrap refs, hence `.value` in the tests.
   */
  isUploading: { value: boolean }
}

/**
 * `props` are spread last, so a test can override the defaults, as the one about links does with
 * `examMode: false`.
 */
async function openEditor(modelValue = '', props = {}) {
  const onChange = vi.fn()
  const { app } = await openScreen(RichTextEditor, {
    as: 'lin',
    width: 1000,
    props: {
      uploadUrl: `${settings.fileServerOrigin}/server/upload`,
      examMode: true,
      modelValue,
      onChange,
      ...props,
    },
  })
  // The text can't be reached before the skeleton is gone. The limit is far above the poll's
  // default, since the editor is loaded on demand.
  await expect.poll(() => document.querySelector('.editor-skeleton'), { timeout: 20_000 }).toBeNull()
  const editor = app.findComponent(RichTextEditor).vm.$.exposed as unknown as Exposed
  return { editor, onChange, app }
}

/** Chooses what stands between the brackets in the text, and takes those out. */
function chooseBracketed() {
  const { body } = read()
  // The brackets are handled in order, and `[` is deleted before `]` is looked for, so both
  // offsets fit the final text. In `一[]二` the first pass finds offset 1 and leaves `一]二`; the
  // second finds 1 again, which makes a caret between the two letters.
  const [start, end] = ['[', ']'].map(bracket => {
    const texts = read().createTreeWalker(body, NodeFilter.SHOW_TEXT, node =>
      node.textContent!.includes(bracket) ? NodeFilter.FILTER_ACCEPT : NodeFilter.FILTER_SKIP,
    )
    const text = texts.nextNode() as Text
    const offset = text.data.indexOf(bracket)
    text.deleteData(offset, 1)
    return [text, offset] as const
  }) as [[Text, number], [Text, number]]
  body.focus()
  read()
    .getSelection()!
    .setBaseAndExtent(...start, ...end)
}

/** What the user pastes, or drops, at the end of the text. */
function bring(type: 'paste' | 'drop', data: { text?: string; html?: string; file?: File }) {
  const { body } = read()
  body.focus()
  const clipboardData = new DataTransfer()
  if (data.text) clipboardData.setData('text/plain', data.text)
  if (data.html) clipboardData.setData('text/html', data.html)
  if (data.file) clipboardData.items.add(data.file)
  // Without `cancelable`, `preventDefault` would do nothing, and neither the editor nor the paste
  // lock could take the event over.
  const init = { bubbles: true, cancelable: true }
  // A scripted event makes the browser insert nothing by itself, so what arrives in the text was
  // put there by the editor. The text needs at least one element to dispatch on. Where a paste
  // lands depends on the selection, not on this target, which the tests with brackets rely on.
  body.lastElementChild!.dispatchEvent(
    type === 'paste'
      ? new ClipboardEvent('paste', { ...init, clipboardData })
      : new DragEvent('drop', { ...init, dataTransfer: clipboardData }),
  )
}

test('what was stored comes back as it was, and opening it changes nothing', async () => {
  // Holds what an editor is apt to rewrite: a formula, the line break and indent of code, an
  // element unknown to HTML, an empty paragraph, and a style in a table cell.
  const stored = [
    '<p>速度 <span class="math-tex math-inline" data-latex="$\\frac{a}{b}$">$\\frac{a}{b}$</span> 与 x²</p>',
    '<pre class="language-python"><code>if a &lt; b:\n    print(1)</code></pre>',
    '<p><ebook-note level="2" data-kind="tip">提示</ebook-note></p>',
    '<p></p>',
    '<table><tbody><tr><td style="color: red;">甲</td><td>乙</td></tr></tbody></table>',
  ].join('')
  const { editor, onChange } = await openEditor(stored)
  // Compared only once the formula is drawn, so the test also shows that the drawn markup stays
  // out of the content.
  await expect.poll(() => read().querySelector('mjx-container')).toBeTruthy()
  expect(editor.getContent()).toBe(stored)
  expect(onChange).not.toHaveBeenCalled()
})

test('a browser may tell once more that the frame has loaded; one that was moved begins anew with its text', async () => {
  const { editor } = await openEditor('<p>答</p>')
  const { body } = read()
  document.querySelector('iframe')!.dispatchEvent(new Event('load'))
  // A needless restart would come late and leaves nothing to poll for, so a fixed wait gives it
  // time to show.
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(read().body).toBe(body)
  const frame = document.querySelector('iframe')!
  // Appending a frame to the parent it already has takes it out for a moment, and the browser then
  // throws its document away and loads a new one.
  frame.parentElement!.append(frame)
  await expect.poll(() => read()?.body.textContent).toBe('答')
  expect(editor.getContent()).toBe('<p>答</p>')
})

test('who comes from below finds an editor, too', async () => {
  const Drawer = () =>
    h(
      'div',
      {
        style: 'height: 300px; overflow: auto',
        // Vue calls this when the children are mounted too, so there is height to scroll: up to
        // 250 pixels of the content then lie above the visible 300.
        onVnodeMounted: ({ el }: VNode) => ((el as Element).scrollTop = 250),
      },
      h(RichTextEditor, { uploadUrl: '' }),
    )
  await openScreen(Drawer, { as: 'lin', width: 1000 })
  await expect.poll(() => document.querySelector('.editor-skeleton'), { timeout: 20_000 }).toBeNull()
})

test('active content that came with an answer or is pasted does not run', async () => {
  // The picture's address leads to no image, so its handler would run without a click. From within
  // the frame `parent` is the outer window, which is why the mark is looked for on `window` below.
  const harm = '<img src="x" onerror="parent.harmed = true"><a href="javascript:parent.harmed = true">甲</a>'
  const { editor } = await openEditor(`<p>一</p>${harm}`)
  bring('paste', { html: `<p>二${harm}</p>` })
  await expect.poll(editor.getContent).toContain('二')
  expect(editor.getContent()).not.toMatch(/onerror|javascript:/)
  expect('harmed' in window).toBe(false)
})

// The columns are the text with its selection, the pasted HTML and the result, in which `ok` shows
// where the caret was left. In the first row 二 and 三 are replaced, and a single pasted paragraph
// joins the line: `一甲ok四`. Two paragraphs pasted at a caret split the line instead, as in the
// third row. The four shapes of code share one result: a plain `pre` that keeps line break and
// indent, with a new paragraph behind it.
test.each([
  ['<p>一[二</p><p>三]四</p>', '<p class="MsoNormal" style="margin: 0">甲</p>', '<p>一甲ok四</p>'],
  ['<p>[一</p><p>二]</p>', '<p>甲</p><p>乙</p>', '<p>甲</p><p>乙ok</p>'],
  ['<p>一[]二</p>', '<p>甲</p><p>乙</p>', '<p>一</p><p>甲</p><p>乙ok</p><p>二</p>'],
  [
    '<ul><li>一[]</li></ul>',
    '<p style="color: red">甲</p>',
    '<ul><li>一<span style="color: rgb(255, 0, 0);">甲ok</span></li></ul>',
  ],
  [
    '<ol><li>一[]二</li></ol>',
    '<ul><li>甲</li><li>乙</li></ul>',
    '<ol><li>一</li><li>甲</li><li>乙ok</li><li>二</li></ol>',
  ],
  // code as sites have it that number its lines, with what is around it and alone, or that put a button above it
  ...[
    '<pre><code><ol><li><b>if</b> x:</li><li>  y()</li></ol></code></pre>',
    '<ol style="white-space: pre"><li>if x:</li><li>  y()</li></ol>',
    '<pre><div><button>复制</button></div><div><code>if x:\n  y()</code></div></pre>',
    '<pre><div>if x:</div><div>  y()</div></pre>',
  ].map(html => ['<p>一[]</p>', html, '<p>一</p><pre>if x:\n  y()</pre><p>ok</p>']),
])(
  'pasted into %s, %s stands where it was wanted, and one writes on behind it',
  async (modelValue, html, result) => {
    const { editor } = await openEditor(modelValue)
    chooseBracketed()
    bring('paste', { html })
    await userEvent.keyboard('ok')
    expect(editor.getContent()).toBe(result)
    // Two undos take back the typing and the paste. The brackets return as well, because
    // `chooseBracketed` deletes them in the DOM, past the editor's history, whose first state
    // still has them.
    await userEvent.keyboard('{Control>}zz{/Control}')
    await expect.poll(editor.getContent).toBe(modelValue)
  },
)

test('pasted words leave the look of their page behind, and copies within the editor keep all', async () => {
  const { editor } = await openEditor('<p>一</p><p>[]二</p>')
  chooseBracketed()
  // Hides the outer `read` within this test. It empties the editor before each sample and reads
  // the content without waiting, so a paste has to be finished when its event returns.
  const read = (html: string) => {
    editor.setContent('')
    bring('paste', { html })
    return editor.getContent()
  }
  // what a reader has marked in the book, in black on white
  expect(
    read(
      '<p data-id="7" style="text-indent: 2em; background: white; color: black">甲<i data-highlight-id="3" style="text-decoration: underline">乙</i></p>',
    ),
  ).toBe('<p data-id="7">甲乙</p>')
  // code from a dark program: its indent is held by a style, its blue is too dark for one theme or too light for another
  expect(
    read('<div style="font-size: 14px; white-space: pre"><span style="color: navy">  if</span></div>'),
  ).toMatch(
    /^<div style="font-size: 14px;"><span style="color: rgb\(107, 107, 255\);">\u00a0 if<\/span><\/div>$/,
  )
  // ten to the third, and water: some programs raise and lower letters by their style alone
  expect(
    read(
      '<p>10<span style="font-size: 0.6em; vertical-align: super">3</span> H<span style="vertical-align: sub">2</span>O</p>',
    ),
  ).toBe('<p>10<sup>3</sup> H<sub>2</sub>O</p>')
  // a word processor's list, whose sign is a letter of a font that only it has
  expect(read('<p><span style="font-family: Wingdings">l </span>甲 l</p>')).toBe('<p>● 甲 l</p>')
  // The comment in front marks a copy made by the editor itself. With it alignment and even black
  // stay, while the sample in black on white above lost its colours.
  const own = '<p style="text-align: center; color: #000000;">甲</p>'
  expect(read(`<!-- x-hugerte/html -->${own}`)).toBe(own)
})

test('a formula is written in a dialog, drawn, changed by a tap on it, and undone', async () => {
  const { editor } = await openEditor('<p>因为</p>')
  await button('MathJax').click()
  // The preview is drawn in a shadow root, which `document.querySelector` doesn't look into.
  const preview = () => document.querySelector('.formula-preview')!.shadowRoot!
  await page.getByRole('textbox', { name: 'LaTex' }).fill('\\frac{1}{2}')
  await expect.poll(() => preview().querySelector('mjx-line')).toBeTruthy()
  // The line of a fraction is a border. Styles of the outer page don't reach into a shadow root,
  // so a solid one shows that the formula's styles are present there.
  expect(getComputedStyle(preview().querySelector('mjx-line')!).borderTopStyle).toBe('solid')
  await page.getByRole('textbox', { name: 'LaTex' }).fill('x^2')
  // Picks the kind that stands within the line, which is stored between single dollars.
  await page.getByText('行内公式').click()
  await button('OK').click()
  const formula = '<span class="math-tex math-inline" data-latex="$x^2$">$x^2$</span>'
  await expect.poll(editor.getContent).toContain(formula)
  await expect.poll(() => read().querySelector('mjx-container')).toBeTruthy()

  // The tap hits the drawn formula, not its source, and the dialog still has to come up with the
  // TeX, without its dollars.
  read().querySelector<HTMLElement>('mjx-container')!.click()
  const field = page.getByRole('textbox', { name: 'LaTex' })
  await expect.element(field).toHaveValue('x^2')
  await field.fill('\\ce{H2O}')
  await button('OK').click()
  await expect.poll(editor.getContent).toContain('data-latex="$\\ce{H2O}$"')
  // The undo keys belong to the text, so the focus has to return to the frame first. One undo
  // brings the former formula back instead of removing it.
  read().body.focus()
  await userEvent.keyboard('{Control>}z{/Control}')
  await expect.poll(editor.getContent).toContain(formula)
})

test('formulas pasted from a page on which they are read stay formulas, within the line or below it', async () => {
  const { editor } = await openEditor('<p>因为</p>')
  const source = document.createElement('p')
  source.innerHTML =
    '设<span class="math-tex">\\(\\frac{a}{b}\\)</span>，<span class="math-tex" data-latex="$$x^2$$">$$x^2$$</span>'
  document.body.append(source)
  // What `typesetMath` returns is called when the test is over.
  onTestFinished(typesetMath(source.querySelectorAll('.math-tex')))
  // Only after both are drawn does `innerHTML` hold the drawn markup that a reader would copy;
  // earlier it would still be the plain source.
  await expect.poll(() => source.querySelectorAll('mjx-math')).toHaveLength(2)
  // A third formula that is still waiting to be drawn. It has nothing but its text to go by, and
  // in the result it keeps its own delimiters and gets neither `math-inline` nor `math-block`.
  const waiting = '，<span class="math-tex mathjax-pending">\\(n\\)</span>'
  bring('paste', { html: source.innerHTML + waiting })
  await expect
    .poll(editor.getContent)
    .toContain(
      '设<span class="math-tex math-inline" data-latex="$\\frac{a}{b}$">$\\frac{a}{b}$</span>，' +
        '<span class="math-tex math-block" data-latex="$$x^2$$">$$x^2$$</span>，' +
        '<span class="math-tex" data-latex="\\(n\\)">\\(n\\)</span>',
    )
})

// The columns are the MathML, the letters of the visible rendering and the expected TeX. The
// letters show what would arrive if the wrong half were taken: a square would become `n2`, and n
// over 2 would become `2n`. In the third row the invisible sign for applying a function vanishes
// and `log` becomes an operator name; in the fourth the empty closing fence becomes `\right.`.
test.each([
  ['<msup><mi>n</mi><mn>2</mn></msup>', 'n2', '{n}^{2}'],
  ['<mfrac><mi>n</mi><mn>2</mn></mfrac>', '2n', '\\frac{n}{2}'],
  [
    '<munderover><mo>∑</mo><mi>i</mi><mi>n</mi></munderover><mi>log</mi><mo>\u2061</mo><mi>i</mi>',
    'nilogi',
    '\\mathop{∑}\\limits_{i}^{n} \\operatorname{log} i',
  ],
  [
    '<mrow><mo fence="true">{</mo><mtable><mtr><mtd>1</mtd><mtd><mtext>真</mtext></mtd></mtr></mtable><mo fence="true"></mo></mrow>',
    '1真',
    '\\left\\{ \\begin{matrix}1 & \\text{真}\\end{matrix} \\right.',
  ],
])('a formula copied on another site stays one: %s', async (math, letters, tex) => {
  const { editor } = await openEditor('<p></p>')
  // KaTeX sets the MathML and a rendering hidden from screen readers side by side. Both are in the
  // copied HTML, but the formula may arrive only once.
  const copied = `<span class="katex"><span><math>${math}</math></span><span aria-hidden="true">${letters}</span></span>`
  bring('paste', { html: `<p>设${copied}。</p>` })
  // The content is parsed and its text compared, so that escapes such as the one for the `&` of a
  // matrix don't matter.
  await expect
    .poll(() => new DOMParser().parseFromString(editor.getContent(), 'text/html').body.textContent)
    .toBe(`设\\(${tex}\\)。`)
})

test('a picture that could not be stored leaves the text again, and one notice says why', async () => {
  const { editor } = await openEditor('<p>图</p>')
  const picture = new File([new Uint8Array(100)], '图.png', { type: 'image/png' })
  // The failure holds for one request: the same picture, pasted again below, is stored.
  await onServer(server => server.fail('/server/upload', 500))
  bring('paste', { file: picture })
  await expect.element(page.getByText('图片上传失败: 上传失败: 500', { exact: true })).toBeVisible()
  await expect.poll(editor.getContent).not.toContain('<img')
  bring('paste', { file: picture })
  await expect.poll(editor.getContent).toMatch(/<img src="uploads\/\w+\.png"/)
})

test('pictures are added one after another in sight, and the text goes on behind them', async () => {
  // Thirty paragraphs push the end of the text out of sight, so the editor has to scroll. The
  // address given for pictures is that of an existing icon, which loads and has a real height.
  const { editor } = await openEditor('<p>图</p>'.repeat(30), { getImageUrl: () => '/icons/128.png' })
  read().body.focus()
  read().getSelection()!.selectAllChildren(read().body.lastElementChild!)
  // The caret goes behind the last letter, where the first picture is to be inserted.
  read().getSelection()!.collapseToEnd()
  const getBottom = () => [...read().images].at(-1)!.getBoundingClientRect().bottom
  const choosePicture = async () => {
    await button('插入/编辑图片').click()
    const chooser = () => document.querySelector<HTMLInputElement>('.tox-dialog input[type=file]')
    await expect.poll(chooser).toBeTruthy()
    return userEvent.upload(chooser()!, new File([new Uint8Array(100)], '图.png', { type: 'image/png' }))
  }
  const countPictures = () => editor.getContent().match(/<img/g)?.length
  await choosePicture()
  await expect.poll(countPictures).toBe(1)
  // Waits until the icon is loaded. Before that the picture has no real height, and the check of
  // its lower edge could pass too early.
  await expect.poll(() => read().images[0]!.height).toBe(128)
  await expect.poll(getBottom).toBeLessThanOrEqual(read().documentElement.clientHeight)
  await choosePicture()
  await expect.poll(countPictures).toBe(2)
  await userEvent.keyboard('ok')
  // Two pictures directly followed by `ok` show that the caret moved behind each one when it was
  // inserted.
  await expect.poll(editor.getContent).toMatch(/(<img[^>]*>){2}ok/)

  await onServer(server => server.fail('/server/upload', 500))
  await choosePicture()
  await expect.element(page.getByText('图片上传失败: 上传失败: 500', { exact: true })).toBeVisible()
  // After the failure the dialog is still open for another try, and no second one was laid over
  // it.
  expect(document.querySelectorAll('.tox-dialog')).toHaveLength(1)
})

test('the dialog for pictures takes what all browsers show, and says so to others', async () => {
  const { editor } = await openEditor('<p>图</p>')
  await button('插入/编辑图片').click()
  // The focus is checked again after each refusal, so that the next file can be chosen from the
  // keyboard.
  await expect.element(button('浏览图像')).toHaveFocus()
  const chooser = document.querySelector<HTMLInputElement>('.tox-dialog input[type=file]')!
  // The type says PNG, but the name has no ending, and the file is refused.
  await userEvent.upload(chooser, new File(['1'], 'IMG_1', { type: 'image/png' }))
  await expect.element(page.getByText('文字中只能插入 JPG、PNG、GIF、WebP 等格式的图片')).toBeVisible()
  await expect.element(button('浏览图像')).toHaveFocus()
  // Six million bytes are above 5 MB whether a megabyte is counted as 1,000,000 or as 1,048,576
  // bytes.
  await userEvent.upload(chooser, new File([new Uint8Array(6e6)], '大图.png', { type: 'image/png' }))
  await expect.element(page.getByText('图片大小不能超过5MB')).toBeVisible()
  await expect.element(button('浏览图像')).toHaveFocus()
  await userEvent.upload(chooser, new File(['<svg/>'], '图.svg', { type: 'image/svg+xml' }))
  await expect.poll(editor.getContent).toContain('.svg')

  await button('插入/编辑图片').click()
  await expect.element(button('浏览图像')).toHaveFocus()
  // Nothing has been chosen in this dialog, so Escape closes it without a question.
  await userEvent.keyboard('{Escape}')
  await expect.poll(() => document.querySelector('.tox-dialog')).toBeNull()
})

// In the first row the outer dollars are taken off, though others stand within `\text`, and one
// formula is drawn. The second row also starts and ends with a dollar, but these belong to two
// formulas: it is shown unchanged, and the preview draws two.
test.each([
  ['$\\text{当 $x<0$}$', '\\text{当 $x<0$}', 1],
  ['$x$ 与 $y$', '$x$ 与 $y$', 2],
])('the formula %j is opened as %j, and is the same after it was confirmed', async (latex, shown, count) => {
  const { editor } = await openEditor(
    `<p>设 <span class="math-tex math-inline">${latex.replace('<', '&lt;')}</span></p>`,
  )
  // Taken from the editor rather than from the sample, since the editor may add to a formula what
  // the sample lacks, such as `data-latex`.
  const before = editor.getContent()
  read().querySelector<HTMLElement>('.math-tex')!.click()
  await expect.element(page.getByRole('textbox', { name: 'LaTex' })).toHaveValue(shown)
  const preview = document.querySelector('.formula-preview')!.shadowRoot!
  await expect.poll(() => preview.querySelectorAll('mjx-container')).toHaveLength(count)
  await button('OK').click()
  await expect.poll(() => document.querySelector('.tox-dialog')).toBeNull()
  expect(editor.getContent()).toBe(before)
})

test('below a table that ends the text one can go on writing', async () => {
  const table = '<table><tbody><tr><td>甲</td><td>乙</td></tr></tbody></table>'
  const { editor } = await openEditor(table)
  const frame = page.elementLocator(document.querySelector('iframe')!)
  // The point lies below the table, where the text has no element yet. The click has to make a
  // paragraph there, or the letters would end up in a cell.
  await frame.click({ position: { x: 20, y: 200 } })
  await userEvent.keyboard('ok')
  await expect.poll(editor.getContent).toBe(`${table}<p>ok</p>`)
})

test.each([
  ['a code sample', '<pre class="language-python"><code>print(1)</code></pre>'],
  ['a table', '<table><tbody><tr><td>甲</td></tr></tbody></table>'],
])('a text that ends with %s is replaced as a whole', async (_, end) => {
  const { editor, onChange } = await openEditor(`<p>答</p>${end}`)
  read().body.focus()
  // Nothing of the code sample or table may survive as an empty shell around the new letters.
  await userEvent.keyboard('{Control>}a{/Control}ok')
  await expect.poll(editor.getContent).toBe('<p>ok</p>')
  await userEvent.keyboard('{Control>}z{/Control}')
  await expect.poll(editor.getContent).toContain('答')
  // Forgets the calls made so far, so that the check below is about the deletion alone.
  onChange.mockClear()
  await userEvent.keyboard('{Control>}a{/Control}{Delete}')
  // An emptied text is the empty string, not an empty paragraph, so a caller can tell that there
  // is no answer.
  await expect.poll(editor.getContent).toBe('')
  expect(onChange).toHaveBeenCalled()
  await userEvent.keyboard('{Control>}z{/Control}')
  await expect.poll(editor.getContent).toContain('答')
})

/** As an input method does: the letters stand in the text until a word is chosen. */
async function compose(word: string) {
  for (const text of ['n', 'ni']) {
    const end = text.length
    // 229 is the key code that browsers report for a key which an input method has taken.
    await cdp().send('Input.dispatchKeyEvent', { type: 'rawKeyDown', windowsVirtualKeyCode: 229 })
    // Each call replaces the letters of the one before, so `ni` takes the place of `n`, with the
    // caret at its end.
    await cdp().send('Input.imeSetComposition', { text, selectionStart: end, selectionEnd: end })
  }
  // The chosen word replaces the letters that are still being composed: 你 is left, without `ni`.
  await cdp().send('Input.insertText', { text: word })
}

test('Chinese words can be written behind a pasted phrase, table or code, and below code that ends with a line break', async () => {
  const { editor } = await openEditor('<p>答</p><pre class="language-python"><code>print(1)\n</code></pre>')
  const frame = page.elementLocator(document.querySelector('iframe')!)
  // Clicks to the right of the first line's words, which puts the caret at its end.
  await frame.click({ position: { x: 200, y: 28 } })
  bring('paste', { html: '<b>案</b>' })
  await expect.poll(editor.getContent).toContain('案')
  await compose('你')
  // The word goes on within the pasted bold phrase, as its place inside the `b` shows.
  await expect.poll(editor.getContent).toContain('<p>答<b>案你</b></p>')
  await frame.click({ position: { x: 20, y: 200 } })
  await compose('好')
  await expect.poll(editor.getContent).toContain('<p>好</p>')
  // The second block is pasted where the first round left the caret. Behind either one the word
  // has to land in a paragraph of its own, not in the cell or the code.
  for (const block of ['<table><tbody><tr><td>甲</td></tr></tbody></table>', '<pre>x = 1</pre>']) {
    bring('paste', { html: block })
    await expect.poll(editor.getContent).toContain(block)
    await compose('吗')
    await expect.poll(editor.getContent).toContain(`${block}<p>吗</p>`)
  }
})

test('Escape that takes back the letters of a Chinese word leaves the dialog open in which they stood', async () => {
  await openEditor('', { examMode: false })
  await button('插入/编辑链接').click()
  const words = page.getByRole('textbox', { name: '要显示的文本' })
  await words.click()
  await compose('你好')
  // Starts a new word behind the finished 你好, so that there are letters for Escape to take back.
  await cdp().send('Input.imeSetComposition', { text: 'm', selectionStart: 1, selectionEnd: 1 })
  // With an input method at work, the press arrives as code 229 and the letters vanish; the key is
  // called Escape only when it is released. That release must not close the dialog.
  await cdp().send('Input.dispatchKeyEvent', { type: 'rawKeyDown', windowsVirtualKeyCode: 229 })
  await cdp().send('Input.imeSetComposition', { text: '', selectionStart: 0, selectionEnd: 0 })
  await cdp().send('Input.dispatchKeyEvent', { type: 'keyUp', key: 'Escape', windowsVirtualKeyCode: 27 })
  await expect.element(words).toHaveValue('你好')
  // Now nothing is being composed, and the same key closes the dialog.
  await userEvent.keyboard('{Escape}')
  await expect.element(words).not.toBeInTheDocument()
})

test.each([
  ['{Enter}', '</p><p>'],
  ['{Shift>}{Enter}{/Shift}', '<br>'],
])('a line that is broken before a formula by %s goes on there', async (keys, between) => {
  const formula = '<span class="math-tex math-inline" data-latex="$x$">$x$</span>'
  const { editor } = await openEditor(`<p>设[]${formula}</p>`)
  // The caret stands directly before the formula, so after the break the new line begins with an
  // element instead of text. The word has to go in front of it: Enter gives `<p>设</p><p>数` and
  // then the formula.
  chooseBracketed()
  await userEvent.keyboard(keys)
  await compose('数')
  await expect.poll(editor.getContent).toBe(`<p>设${between}数${formula}</p>`)
})

test('when all is replaced, the new words take the look of the old ones; no shortcut empties the text', async () => {
  const old = '<h2 style="text-align: center;"><a href="https://x.cn" rel="noopener">标题</a></h2><p>正文</p>'
  const { editor } = await openEditor(old)
  read().body.focus()
  await userEvent.keyboard('{Control>}a{/Control}')
  // A shortcut pressed while an input method is on has the code 229 as well. With everything
  // selected, it must not be taken for the first letter of a word that replaces the text.
  const shortcut = new KeyboardEvent('keydown', {
    key: 'Process',
    keyCode: 229,
    ctrlKey: true,
    bubbles: true,
  })
  read().body.dispatchEvent(shortcut)
  expect(editor.getContent()).toBe(old)
  await userEvent.keyboard('ok')
  // The heading and its alignment stay for the new words; the link and the second paragraph go.
  await expect.poll(editor.getContent).toBe('<h2 style="text-align: center;">ok</h2>')
  await userEvent.keyboard('{Control>}z{/Control}')
  await expect.poll(editor.getContent).toBe(old)
})

test('what is written in a dialog isn’t lost without a question; behind a code sample that was just added, and a formula just changed, one writes on', async () => {
  const formula = '<span class="math-tex math-inline" data-latex="$x$">$x$</span>'
  const { editor, onChange } = await openEditor(`<p>${formula}</p>`)
  const frame = page.elementLocator(document.querySelector('iframe')!)
  // This click meets the formula, the only content of the line, and opens its dialog, which the
  // next line confirms unchanged.
  await frame.click({ position: { x: 20, y: 28 } })
  await button('OK').click()
  // `ok` has to land behind the formula without another click. Enter then opens the paragraph in
  // whose place the code sample is put.
  await userEvent.keyboard('ok{Enter}')
  await button('插入/编辑代码示例').click()
  await page.getByRole('textbox').fill('a < b')
  await userEvent.keyboard('{Escape}')
  // The focus is on the answer that keeps the dialog, so the space below presses 否 and leads back
  // to the field.
  await expect.element(button('否')).toHaveFocus()
  await userEvent.keyboard(' ')
  await expect.element(page.getByRole('textbox')).toHaveFocus()
  expect(hasUnsavedText()).toBe(true) // the network's return doesn't take it away either
  await button('保存').click()
  expect(hasUnsavedText()).toBe(false)
  await userEvent.keyboard('ok')
  const sample = '<pre class="language-markup"><code>a &lt; b</code></pre>'
  expect(editor.getContent()).toBe(`<p>${formula}ok</p>${sample}<p>ok</p>`)

  await button('插入/编辑代码示例').click()
  await page.getByRole('textbox').fill('a > b')
  // Nothing is awaited here: the change has to be reported before the call returns, since the
  // editor may be gone right after it.
  finishDialog() // as an exam does whose time is up
  expect(onChange).toHaveBeenLastCalledWith(expect.stringContaining('a &gt; b')) // at once
})

test('under the paste lock only typing gets into the text', async () => {
  const { editor } = await openEditor('<p>我的答案</p>', { disablePaste: true })
  bring('paste', { text: '别人的答案' })
  bring('drop', { text: '别人的答案' })
  // The two attempts follow each other directly, and `lockPaste` gives no second notice within
  // 1000 ms.
  await expect.element(page.getByText('禁止粘贴内容')).toBeVisible()
  read().body.focus()
  await userEvent.keyboard('ok')
  await expect.poll(editor.getContent).toContain('ok')
  expect(editor.getContent()).not.toContain('别人')
})

/**
 * The files differ by name alone, so the ending of the name is what decides whether one is
 * accepted.
 */
const choose = (...names: string[]) =>
  userEvent.upload(
    document.querySelector<HTMLInputElement>('.upload-panel input')!,
    names.map(name => new File(['1,2'], name)),
  )

test('files are attached, refused with a reason, and taken off again', async () => {
  const { editor } = await openEditor()
  await button('文件上传').click()
  await choose('程序.exe')
  await button('开始上传').click()
  await expect.element(page.getByText('不支持 exe 格式文件，请压缩成zip后上传！')).toBeVisible()

  // One request fails, which is that of 甲. 乙 still goes through, so a failure doesn't stop the
  // files behind it.
  await onServer(server => server.fail('/server/upload', 403))
  await choose('甲.csv', '乙.csv')
  await button('开始上传').click()
  await expect.element(page.getByText('文件 "甲.csv" 上传失败: 上传失败: 403')).toBeVisible()
  await expect.poll(() => editor.getUploadedFiles().map(({ fileName }) => fileName)).toEqual(['乙.csv'])
  expect(editor.isUploading.value).toBe(false)

  await button('关闭').first().click()
  await page.getByRole('button', { name: '删除乙.csv' }).last().click()
  await button('确认').click()
  await expect.poll(editor.getUploadedFiles).toEqual([])
})

test('an upload goes on when its dialog is closed, and still says what failed', async () => {
  const { editor } = await openEditor()
  const close = async () => {
    await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
    await expect.poll(() => document.querySelector('.upload-panel')).toBeNull()
  }
  await button('文件上传').click()
  // Holds the request back before the upload starts; otherwise it could be over before the dialog
  // is closed.
  const release = await hold('/server/upload')
  await choose('甲.csv', '乙.csv')
  await button('开始上传').click()
  await close()
  await button('文件上传').click()
  // The reopened dialog shows the upload that was already running, at the first of its two files.
  await expect.element(page.getByText('正在处理 (1/2) - 正在上传...')).toBeVisible()
  await close()

  // The request of 甲 is already being held, so the failure meets the next one, that of 乙.
  await onServer(server => server.fail('/server/upload', 403))
  await release()
  await expect.element(page.getByText('文件 "乙.csv" 上传失败: 上传失败: 403')).toBeVisible()
  expect(editor.getUploadedFiles()).toMatchObject([{ fileName: '甲.csv' }])
})

test('an open editor follows the reading theme, with what was written in it', async () => {
  // Hands each change back as the new `modelValue`, as `v-model` would, so the typed letters are
  // there when the editor is built again for the other theme.
  const { app } = await openEditor('<p style="color: black; background: white">一<img src="a.svg"></p>', {
    'onUpdate:modelValue': (modelValue: string) => app.setProps({ modelValue } as object),
  })
  await userEvent.click(page.elementLocator(document.querySelector('iframe')!))
  await userEvent.keyboard('ok')
  useGlobalStore().setResetPageStyle({ activeFont: '', activeTheme: 'dark' })
  // The frame may be missing for a moment during the change, which the `&&` allows for.
  await expect
    .poll(() => document.querySelector('iframe') && getComputedStyle(read().body).colorScheme)
    .toBe('dark')
  await expect.poll(() => read().body.textContent).toBe('一ok')
  const { color, backgroundColor } = getComputedStyle(read().querySelector('p')!)
  // Black on white gives way to the theme: the words have the body's colour, and their background
  // is transparent.
  expect([color, backgroundColor]).toEqual([getComputedStyle(read().body).color, 'rgba(0, 0, 0, 0)'])
  expect(getComputedStyle(read().querySelector('img')!).backgroundColor).toBe('rgb(255, 255, 255)')
})

test('an editor that cannot be loaded says so in its place, and loads at the next try', async () => {
  // Fails the first call only; the second one goes through to the real loader.
  const loader = vi.spyOn(window.editorLoader, 'isReady').mockRejectedValueOnce(new Error('请检查网络'))
  const { app } = await openScreen(RichTextEditor, {
    as: 'lin',
    props: { uploadUrl: '', modelValue: '<p>一</p>' },
  })
  await expect.element(page.getByText('编辑器加载失败: 请检查网络')).toBeVisible()
  // Without a running editor the stored text is still given back, so whoever saves now doesn't
  // overwrite the answer with nothing.
  expect((app.findComponent(RichTextEditor).vm.$.exposed as unknown as Exposed).getContent()).toBe(
    '<p>一</p>',
  )
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect.poll(() => document.querySelector('iframe')?.contentDocument?.body.textContent).toBe('一')
  expect(loader).toHaveBeenCalledTimes(2)
})

test('of what word processors and other sites copy the picture is taken, or a notice says that it is missing', async () => {
  const { editor } = await openEditor('<p>图</p>')
  // The address points into the folder of another program, which a web page can't load. The
  // picture itself comes along as a file.
  const frame = '<p class="MsoNormal"><img width="90" src="file:///C:/Temp/image001.png"></p>'
  const file = new File([new Uint8Array(100)], 'image.png', { type: 'image/png' })
  // With one picture and one file it is clear what belongs together, so the file is uploaded and
  // its address takes the place of the foreign one.
  for (const html of [frame, '<img src="https://docs.cn/7f3.png">']) {
    editor.setContent('<p>图</p>')
    bring('paste', { html, file })
    await expect.poll(editor.getContent).toMatch(/<img src="uploads\/\w+\.png"/)
  }

  editor.setContent('<p>表</p>')
  // Two pictures come with a single file this time. Both are left out and the notice tells the
  // user, while the words and the table stay.
  bring('paste', {
    html: `<p>甲<img src="blob:https://docs.cn/7f3"></p>${frame}<table><tbody><tr><td>乙</td></tr></tbody></table>`,
    file,
  })
  await expect.element(page.getByText('图片没有粘贴进来，请逐张复制或添加')).toBeVisible()
  expect(editor.getContent()).toMatch(/甲.*<td>乙<\/td>/)
  expect(editor.getContent()).not.toContain('<img')

  // A file that is no picture is refused as well, and the notice points to the way by which it can
  // be added.
  bring('drop', { file: new File(['%PDF'], '讲义.pdf', { type: 'application/pdf' }) })
  await expect
    .element(page.getByText('文字中只能插入 JPG、PNG、GIF、WebP 等格式的图片，其他文件请通过“文件上传”添加'))
    .toBeVisible()
})
