declare module 'video.js/core.es.js' {
  import type videojs from 'video.js'

  /** The package's types leave out what a player consists of. */
  interface Parts {
    controlBar: { progressControl: { disable(): void } }
  }
  const core: ((...args: Parameters<typeof videojs>) => ReturnType<typeof videojs> & Parts) & typeof videojs
  export default core
}
