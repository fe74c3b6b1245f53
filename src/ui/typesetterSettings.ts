import { settings } from '@/service/settings'

const libs = `${settings.cdnOrigin}/libs`
export const typesetterScript = `${libs}/mathjax/tex-mml-chtml.js`

/** What the formula typesetter reads from the window when it loads, and then makes its own. */
export const buildTypesetterSettings = () => ({
  loader: {
    load: ['[tex]/html', 'ui/safe'],
    paths: {
      mathjax: `${libs}/mathjax`,
      fonts: `${libs}/font`,
      'mathjax-newcm': `${libs}/font/newcm`,
      'mathjax-mhchem-extension': `${libs}/font/mhchem`,
    },
  },
  startup: { typeset: false }, // articles typeset theirs in chunks: a page with many formulas would freeze
  tex: {
    packages: { '[+]': ['html'] },
    ignoreDuplicateLabels: true, // a text that is opened again has the same ones
    inlineMath: [
      ['\\(', '\\)'],
      ['$', '$'],
    ],
    displayMath: [
      ['\\[', '\\]'],
      ['$$', '$$'],
    ],
  },
  // Latin letters of Chinese fonts are tall: matching them makes formulas too large for the characters
  output: { displayOverflow: 'scroll', linebreaks: { inline: false }, matchFontHeight: false, scale: 1.1 },
  chtml: { fontURL: `${libs}/font/newcm/chtml/woff2` },
  options: {
    ignoreHtmlClass: '.*',
    processHtmlClass: 'math-tex',
    enableMenu: false,
    safeOptions: { allow: { classes: 'all' } },
    // without `enrich` it is eight times as fast
    menuOptions: { settings: { enrich: false, speech: false, braille: false, assistiveMml: false } },
  },
})
