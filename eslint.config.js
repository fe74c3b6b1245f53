import { dirname, join, relative, sep } from 'node:path'
import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import globals from 'globals'
import ts from 'typescript-eslint'

const typed = { projectService: true, tsconfigRootDir: import.meta.dirname, extraFileExtensions: ['.vue'] }
const src = join(import.meta.dirname, 'src')

/** The areas of `src/`, floor by floor: an area imports doors of lower floors, and none of its own floor. */
const FLOORS = [
  ['service'],
  ['ui'],
  ['sign-in', 'media', 'editor'],
  ['notices', 'mindmap', 'tasks'],
  ['bookstore', 'article', 'exams'],
  ['classroom'],
  ['classes', 'personal', 'reader', 'review'],
  ['shell'],
]
/** An application of its own: it takes what is shared, and nobody imports it. */
const APART = 'ai-chat'
/** Shared by all: every file below may be imported. The other areas' doors lie directly in their folders. */
const SHARED = ['service', 'ui']

const floorOf = area => FLOORS.findIndex(areas => areas.includes(area))

/** Whether a file of one area may import what lies at `path` (folders and name) in another. */
function mayImport(own, [area, ...path]) {
  if (own === area) return true
  if (SHARED.includes(area)) return own === APART || floorOf(own) > floorOf(area)
  return path.length === 1 && floorOf(area) >= 0 && floorOf(own) > floorOf(area)
}

const borders = {
  create(context) {
    const [own, ...rest] = relative(src, context.filename).split(sep)
    if (!rest.length) return {}
    const check = ({ source }) => {
      const path = source.value ?? ''
      if (!/^(@\/|\.)/.test(path)) return
      const target = path.startsWith('@/') ? join(src, path.slice(2)) : join(dirname(context.filename), path)
      const place = relative(src, target).split(sep)
      if (place[0] === '..' || mayImport(own, place)) return
      context.report({ node: source, message: `${own}/ may not import this from ${place[0]}/.` })
    }
    return { ImportDeclaration: check, ImportExpression: check }
  },
}

const passedOn = {
  selector: 'ExportAllDeclaration, ExportNamedDeclaration[source]',
  message: 'Import things from the file that defines them.',
}
/** What no build makes readable for older browsers, and `oldBrowsers.ts` doesn't fill in. */
const tooNew = {
  selector: [
    'Literal[regex.pattern=/\\(\\?<[!=]/]',
    'MemberExpression[object.name="URL"][property.name=/^(canParse|parse)$/]',
    'MemberExpression[object.name="AbortSignal"]',
    'MemberExpression[property.name=/^(throwIfAborted|findLast|findLastIndex|toSorted|toReversed|toSpliced)$/]',
    'CallExpression[callee.name="structuredClone"]',
  ].join(),
  message: 'Older phones fail on it.',
}

export default defineConfig(
  globalIgnores(['dist/', 'public/']),
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  {
    files: ['**/*.{ts,vue}'],
    languageOptions: { parserOptions: { ...typed, parser: ts.parser } },
    rules: {
      'no-undef': 'off', // vue-tsc checks names
      'vue/one-component-per-file': 'off', // tests define small ones
      'vue/multi-word-component-names': 'off', // screens are named like their routes: Read, Index, Setting
      '@typescript-eslint/consistent-type-imports': 'error',
      '@typescript-eslint/no-floating-promises': 'error',
      'no-restricted-syntax': ['error', passedOn],
    },
  },
  {
    files: ['src/**'],
    ignores: ['**/*.test.ts'],
    rules: { 'no-restricted-syntax': ['error', passedOn, tooNew] },
  },
  { files: ['src/**'], plugins: { own: { rules: { borders } } }, rules: { 'own/borders': 'error' } },
  { files: ['**/*.{js,mjs}'], languageOptions: { globals: globals.node } },
  { files: ['stand-in/pages/**'], languageOptions: { globals: globals.browser } },
  prettier,
)
