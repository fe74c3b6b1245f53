import type { RawEditorOptions } from 'hugerte'
import colourCode from '@/ui/colourCode.css?inline'
import richContent from '@/ui/richContent.css?inline'

const LANGUAGES = {
  'HTML/XML': 'markup',
  JavaScript: 'javascript',
  CSS: 'css',
  PHP: 'php',
  Ruby: 'ruby',
  Python: 'python',
  Java: 'java',
  C: 'c',
  'C#': 'csharp',
  'C++': 'cpp',
  Go: 'go',
  TypeScript: 'typescript',
  SQL: 'sql',
  'Bash/Shell': 'bash',
}
const SUPERSCRIPTS = '⁰¹²³⁴⁵⁶⁷⁸⁹'
const SUBSCRIPTS = '₀₁₂₃₄₅₆₇₈₉'
const nameDigits = (digits: string, name: string) =>
  [...digits].map((digit, value): [number, string] => [digit.codePointAt(0)!, `${name}${value}`])

const normalMode: RawEditorOptions = {
  plugins: 'lists link image table wordcount texFormula',
  toolbar:
    'undo redo blocks bold italic underline strikethrough forecolor backcolor alignleft aligncenter alignright bullist numlist link image table',
}
const examMode: RawEditorOptions = {
  plugins: 'image table wordcount formatpainter charmap codesample texFormula',
  toolbar:
    'removeformat formatpainter blocks fontsize bold italic underline superscript subscript forecolor indent alignleft aligncenter alignright image table charmap codesample ebookfileupload texFormula',
}

/** The page's variables that the text in the editing frame takes: it knows neither them nor the reading theme. */
const VARIABLES = [
  ...['--ink', '--ink-2', '--ink-3', '--edge', '--well', '--brand', '--raised'],
  ...['--font', '--font-code', 'color-scheme'],
  ...['--note-ink', '--q-positive', '--q-warning', '--q-negative'],
]

/** Answers from elsewhere may be black on white. Where they are read, `RichText` sees to it. */
const ON_DARK_GROUND = `
[style*='background'] { background-color: transparent !important; }
${['black', '#000', 'rgb(0, 0, 0)', 'windowtext'].map(black => `[style*='${black}']`).join()} { color: inherit !important; }
img { filter: brightness(0.86); background: #fff; }`

function copyLook(page: Element) {
  const style = getComputedStyle(page)
  return `:root { ${VARIABLES.map(name => `${name}: ${style.getPropertyValue(name)};`).join(' ')} }
body { margin: 12px 16px; background: var(--raised); color: var(--ink); font: 16px/1.7 var(--font); }
.math-tex { cursor: pointer; }
${style.colorScheme === 'dark' ? ON_DARK_GROUND : ''}`
}

/** The editor's settings, but for what an editor does with its own pictures and content. */
export function buildEditorOptions(place: Element, isExam: boolean, height: number): RawEditorOptions {
  return {
    ...(isExam ? examMode : normalMode),
    height,
    min_height: 300,
    resize: true,
    suffix: '.min',
    skin: 'hugerte-5',
    language: 'zh_CN',
    menubar: false,
    // over a phone's few lines it would hide the row in which one writes; the menu for tables has all that it offers
    ...(place.clientWidth < 600 && { table_toolbar: '' }),
    toolbar_mode: 'wrap',
    mobile: { toolbar_mode: 'wrap', resize: true }, // touch screens would get others
    statusbar: true,
    elementpath: false,
    branding: false,
    promotion: false,

    body_class: 'rich-editor-content is-rich-editor',
    content_css: false, // it would know no themes
    content_style: richContent + colourCode + copyLook(place),
    block_formats: '段落=p; 标题1=h1; 标题2=h2; 标题3=h3; 标题4=h4',
    font_size_formats: '12px 14px 16px 18px 20px 24px 28px 32px 36px 48px',
    codesample_languages: Object.entries(LANGUAGES).map(([text, value]) => ({ text, value })),
    charmap_append: [...nameDigits(SUPERSCRIPTS, '上标'), ...nameDigits(SUBSCRIPTS, '下标')],

    paste_as_text: false,
    paste_merge_formats: false,
    paste_remove_styles_if_webkit: false,
    paste_webkit_styles: 'color font-size',
    smart_paste: false,

    // what is stored comes back as it was
    convert_urls: false,
    relative_urls: false,
    remove_script_host: false,
    schema: 'html5',
    valid_elements: '*[*]',
    verify_html: false,
    indent: false,
    entity_encoding: 'raw',
  }
}
