// Prints the textbooks' handouts anew from their Markdown files: npx tsx stand-in/drawings/printDocuments.ts
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import MarkdownIt from 'markdown-it'
import { chromium } from 'playwright'
import { findChromium } from '../../scripts/findChromium.mjs'

const FOLDER = join(import.meta.dirname, '../files/doc')
const style = `
  body { font: 14px/1.8 'Noto Sans CJK SC', sans-serif; color: #242a31 }
  h1 { color: #0048bc; font-size: 24px }
  h2 { font-size: 17px; margin-top: 24px }
  table { width: 100%; border-collapse: collapse }
  th, td { padding: 6px 10px; border: 1px solid #d5dde6; text-align: left }
  th { background: #eef3fb }`

const browser = await chromium.launch({ executablePath: findChromium() })
/**
 * One page serves for all documents, since `setContent` replaces what it held before.
 */
const page = await browser.newPage()
// Each name stands for a Markdown file that must exist in the folder; the PDF beside it is
// overwritten.
for (const name of ['complexity', 'lesson-plan']) {
  const text = readFileSync(join(FOLDER, `${name}.md`), 'utf8')
  // With its default settings MarkdownIt escapes HTML in the text, so only Markdown shapes the
  // page.
  await page.setContent(`<html lang="zh-CN"><style>${style}</style>${new MarkdownIt().render(text)}`)
  const margin = { top: '18mm', bottom: '18mm', left: '16mm', right: '16mm' }
  await page.pdf({ path: join(FOLDER, `${name}.pdf`), format: 'A4', margin })
}
// A browser left open would keep the script from ending.
await browser.close()
