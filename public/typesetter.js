{
  const libs = '/libs' // with its host, if that is another one
  window.MathJax = {
    loader: {
      load: ['[tex]/html', 'ui/safe'],
      paths: {
        mathjax: `${libs}/mathjax`, fonts: `${libs}/font`,
        'mathjax-newcm': `${libs}/font/newcm`, 'mathjax-mhchem-extension': `${libs}/font/mhchem`,
      },
    },
    startup: { typeset: false }, // articles call typesetPromise; the editor's own settings leave this out
    tex: {
      packages: { '[+]': ['html'] },
      inlineMath: [['\\(', '\\)'], ['$', '$']], displayMath: [['\\[', '\\]'], ['$$', '$$']],
    },
    output: { displayOverflow: 'scroll', linebreaks: { inline: false } },
    chtml: { fontURL: `${libs}/font/newcm/chtml/woff2` },
    options: {
      ignoreHtmlClass: '.*', processHtmlClass: 'math-tex', enableMenu: false,
      safeOptions: { allow: { classes: 'all' } },
      menuOptions: { settings: { enrich: false, speech: false, braille: false, assistiveMml: false } },
    },
  }
}
