const addresses = import.meta.glob<string>('./images/*.png', {
  query: '?url&no-inline', // inlined, all of them would come with the first
  import: 'default',
  eager: true,
})

/** Address of a shared picture, "" when there is none of this name. `scripts/drawPictures.mjs` draws them. */
export const getPicture = (name = '') => addresses[`./images/${name}.png`] ?? ''
