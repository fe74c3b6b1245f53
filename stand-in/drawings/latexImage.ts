// @ts-expect-error the package has no types
import MathJax from 'mathjax'

const load = () =>
  MathJax.init({
    loader: { load: ['input/tex', 'output/svg', '[tex]/mhchem'] },
    tex: { packages: { '[+]': ['mhchem'] } },
    svg: { fontCache: 'local' },
  })
let ready: Promise<unknown> | undefined

/** The picture for an address that ends in "svg.image?" and `query`. */
export async function latexImage(query: string): Promise<string> {
  await (ready ??= load())
  const text = unescape(query) // it has %XX and %uXXXX, where decodeURIComponent fails
  const isInline = text.startsWith('\\inline ')
  const node = await MathJax.tex2svgPromise(isInline ? text.slice(8) : text, { display: !isInline })
  const { adaptor } = MathJax.startup
  return adaptor.serializeXML(adaptor.tags(node, 'svg')[0])
}
