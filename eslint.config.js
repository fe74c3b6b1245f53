import { dirname, join, relative, sep } from 'node:path'
import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import globals from 'globals'
import ts from 'typescript-eslint'

const typed = { projectService: true, tsconfigRootDir: import.meta.dirname, extraFileExtensions: ['.vue'] }
const src = join(import.meta.dirname, 'src')
const shared = ['service', 'ui']

/** Other areas import only what lies directly in `src/<area>/`; `service/` and `ui/` import no area. */
const borders = {
  create(context) {
    const [own] = relative(src, context.filename).split(sep)
    const check = ({ source }) => {
      const path = source.value ?? ''
      if (!/^(@\/|\.)/.test(path)) return
      const target = path.startsWith('@/') ? join(src, path.slice(2)) : join(dirname(context.filename), path)
      const [area, ...inside] = relative(src, target).split(sep)
      if ([own, '..', ...shared].includes(area) || (inside.length < 2 && !shared.includes(own))) return
      context.report({ node: source, message: `${own}/ may not import this from ${area}/.` })
    }
    return { ImportDeclaration: check, ImportExpression: check }
  },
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
      'no-restricted-syntax': [
        'error',
        {
          selector: 'ExportAllDeclaration, ExportNamedDeclaration[source]',
          message: 'Import things from the file that defines them.',
        },
      ],
    },
  },
  { files: ['src/**'], plugins: { own: { rules: { borders } } }, rules: { 'own/borders': 'error' } },
  { files: ['**/*.{js,mjs}'], languageOptions: { globals: globals.node } },
  { files: ['stand-in/pages/**'], languageOptions: { globals: globals.browser } },
  prettier,
)
