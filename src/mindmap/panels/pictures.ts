/**
 * Has Vite gather the preview pictures' addresses and keys them by bare file name:
 * '../data/themes/a.jpg' is found under 'a'.
 */
const byName = (files: Record<string, string>) =>
  Object.fromEntries(
    Object.entries(files).map(([path, address]) => [/([^/]+)\.\w+$/.exec(path)![1]!, address]),
  )

/** Addresses of the previews, by theme and by layout. */
export const themePictures = byName(
  import.meta.glob('../data/themes/*.jpg', { eager: true, query: '?url', import: 'default' }),
)
export const layoutPictures = byName(
  import.meta.glob('../data/layouts/*.png', { eager: true, query: '?url', import: 'default' }),
)
