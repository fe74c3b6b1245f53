import Prism from 'prismjs'
import 'prismjs/components/prism-bash'
import 'prismjs/components/prism-c'
import 'prismjs/components/prism-cpp'
import 'prismjs/components/prism-csharp'
import 'prismjs/components/prism-go'
import 'prismjs/components/prism-java'
import 'prismjs/components/prism-markup-templating'
import 'prismjs/components/prism-php'
import 'prismjs/components/prism-python'
import 'prismjs/components/prism-ruby'
import 'prismjs/components/prism-sql'
import 'prismjs/components/prism-typescript'
import './colourCode.css'

Prism.manual = true // else it soon colours whatever code is on the page

/** Code as HTML, with a `span` of class "token" for each word or sign that has a meaning. Undefined: unknown language. */
export function colourCode(code: string, language: string) {
  const grammar: unknown = Prism.languages[language] // helper functions live there too
  return typeof grammar === 'object' ? Prism.highlight(code, grammar as Prism.Grammar, language) : undefined
}
